namespace Orvalis.ContentKit.Shapes;

/// <summary>Small vector helpers of the mesh makers.</summary>
internal static class VectorExtensions
{
    /// <summary>The same on the body's other side.</summary>
    public static Vector3 Mirrored(this Vector3 v) => new(-v.X, v.Y, v.Z);

    /// <summary>Of length 1, even where there was no direction at all.</summary>
    public static Vector3 Unit(this Vector3 v) => v.LengthSquared() > 1e-24f ? v / v.Length() : Vector3.UnitY;

    /// <summary>What is left of a vector without its share along a unit direction.</summary>
    public static Vector3 SquareTo(this Vector3 v, Vector3 direction) => v - direction * Vector3.Dot(v, direction);

    /// <summary>Some unit vector at right angles to a unit direction.</summary>
    public static Vector3 AnySquare(this Vector3 direction) =>
        (MathF.Abs(direction.X) < 0.6f ? Vector3.UnitX : Vector3.UnitZ).SquareTo(direction).Unit();
}
