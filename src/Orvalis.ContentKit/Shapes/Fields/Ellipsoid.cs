using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>The building block of every solid. Its three axes are stored divided by their radii, ready for measuring.</summary>
internal readonly record struct Ellipsoid(Vector3 Centre, Vector3 Radii, Vector3 AxisA, Vector3 AxisB, Vector3 AxisC)
{
    private readonly Vector3 inverseRadii = Vector3.One / Radii;

    public float SmallestRadius => MathF.Min(Radii.X, MathF.Min(Radii.Y, Radii.Z));

    public Bounds Bounds
    {
        get
        {
            Vector3 a = AxisA * Radii.X * Radii.X, b = AxisB * Radii.Y * Radii.Y, c = AxisC * Radii.Z * Radii.Z;
            Vector3 reach = Vector3.SquareRoot(a * a + b * b + c * c);
            return new Bounds(Centre - reach, Centre + reach);
        }
    }

    /// <param name="rotation">Axis times angle, in degrees.</param>
    public static Ellipsoid Create(Vector3 centre, Vector3 radii, Vector3 rotation)
    {
        float angle = rotation.Length();
        Quaternion turn = angle == 0
            ? Quaternion.Identity
            : Quaternion.CreateFromAxisAngle(rotation / angle, float.DegreesToRadians(angle));
        return new Ellipsoid(centre, radii, Vector3.Transform(Vector3.UnitX, turn) / radii.X,
            Vector3.Transform(Vector3.UnitY, turn) / radii.Y, Vector3.Transform(Vector3.UnitZ, turn) / radii.Z);
    }

    public Ellipsoid Mirrored() => new(Centre.Mirrored(), Radii, AxisA.Mirrored(), AxisB.Mirrored(), AxisC.Mirrored());

    /// <summary>0 at the centre, 1 on the surface.</summary>
    public float Level(Vector3 point)
    {
        Vector3 offset = point - Centre;
        return new Vector3(Vector3.Dot(offset, AxisA), Vector3.Dot(offset, AxisB), Vector3.Dot(offset, AxisC)).Length();
    }

    /// <summary>
    /// No point within the ball is nearer to the ellipsoid than this, even by the measure of <see cref="Distance"/>.
    /// </summary>
    public float LeastDistance(Vector3 centre, float radius) => (Level(centre) - 1) * SmallestRadius - radius;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Lanes ToUnitBall(in Lanes points)
    {
        Lanes offset = points - Lanes.All(Centre);
        return new Lanes(offset.Dot(AxisA), offset.Dot(AxisB), offset.Dot(AxisC));
    }

    /// <summary>Exact on the surface, good near it, too small far outside.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Floats Distance(in Lanes points)
    {
        Lanes unit = ToUnitBall(points);
        var slope = new Lanes(unit.X * inverseRadii.X, unit.Y * inverseRadii.Y, unit.Z * inverseRadii.Z);
        Floats square = unit.LengthSquared() + Lanes.All(1e-6f);
        return (square - Vector256.Sqrt(square)) / Vector256.Sqrt(slope.LengthSquared() + Lanes.All(1e-9f));
    }
}
