/*
 * Keeps a box as its least and greatest corner, and grows it from Empty, whose reversed corners
 * give way to the first point or box added.
 */
namespace Orvalis.ContentKit.Shapes;

/// <summary>A box along the axes.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public static Bounds Empty { get; } = new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

    /// <summary>
    /// Empty has its corners reversed on all axes, so X alone tells; a box around one point has
    /// equal corners and is not empty.
    /// </summary>
    public bool IsEmpty => Min.X > Max.X;

    public Vector3 Center => (Min + Max) / 2;

    public Vector3 Size => IsEmpty ? Vector3.Zero : Max - Min;

    public static Bounds Around(IEnumerable<Bounds> boxes) => boxes.Aggregate(Empty, (all, box) => all.With(box));

    public Bounds With(Vector3 point) => new(Vector3.MinNative(Min, point), Vector3.MaxNative(Max, point));

    public Bounds With(Bounds other) => new(Vector3.MinNative(Min, other.Min), Vector3.MaxNative(Max, other.Max));

    public Bounds Grown(float margin) => new(Min - new Vector3(margin), Max + new Vector3(margin));

    public float DistanceSquared(Vector3 point) =>
        (point - Vector3.MinNative(Vector3.MaxNative(point, Min), Max)).LengthSquared();
}
