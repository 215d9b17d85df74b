using System.Runtime.CompilerServices;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// The summed squared distance of a point from a set of planes (Garland and Heckbert). Points are counted from the vertex that
/// owns the quadric, which keeps the figures small enough for single precision.
/// </summary>
/// <param name="Squares">xx, yy and zz of the matrix.</param>
/// <param name="Products">yz, zx and xy of the matrix.</param>
internal readonly record struct Quadric(Vector3 Squares, Vector3 Products, Vector3 Linear, float Constant)
{
    /// <summary>A plane through the owner.</summary>
    public static Quadric OfPlane(Vector3 normal, float weight) => new(normal * normal * weight,
        new Vector3(normal.Y * normal.Z, normal.Z * normal.X, normal.X * normal.Y) * weight, Vector3.Zero, 0);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Quadric operator +(in Quadric a, in Quadric b) =>
        new(a.Squares + b.Squares, a.Products + b.Products, a.Linear + b.Linear, a.Constant + b.Constant);

    /// <summary>The same planes for an owner that has moved; <see cref="Constant"/> is then the error at the new place.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Quadric MovedBy(Vector3 step)
    {
        Vector3 linear = Linear + Times(Squares, Products, step);
        return new Quadric(Squares, Products, linear, Constant + Vector3.Dot(step, Linear + linear));
    }

    /// <summary>
    /// The step to the place of least error. A slight pull to the owner settles it where the planes leave it open.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector3 BestStep()
    {
        Vector3 s = Squares + new Vector3(0.004f * Vector3.Sum(Squares) + 1e-6f), p = Products;
        var cofactorSquares = new Vector3(s.Y * s.Z, s.Z * s.X, s.X * s.Y) - p * p;
        var cofactorProducts = new Vector3(p.Y * p.Z, p.Z * p.X, p.X * p.Y) - s * p;
        float determinant = s.X * cofactorSquares.X + p.Z * cofactorProducts.Z + p.Y * cofactorProducts.Y;
        return Times(cofactorSquares, cofactorProducts, Linear) / -determinant;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector3 Times(Vector3 squares, Vector3 products, Vector3 v) => squares * v + new Vector3(
        products.Z * v.Y + products.Y * v.Z, products.Z * v.X + products.X * v.Z, products.Y * v.X + products.X * v.Y);
}
