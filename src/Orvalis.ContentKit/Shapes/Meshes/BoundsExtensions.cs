/*
 * Builds, widens and measures boxes as extensions on Bounds; both Around methods fold With over a
 * sequence, starting at Empty, so a sequence without elements gives Empty back.
 */
namespace Orvalis.ContentKit.Shapes;

/// <summary>What making shapes asks of a box, above all that it can be empty and grow from there.</summary>
public static class BoundsExtensions
{
    extension(Bounds box)
    {
        public static Bounds Empty => new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

        public static Bounds Around(IEnumerable<Bounds> boxes) => boxes.Aggregate(Bounds.Empty, (all, next) => all.With(next));

        public static Bounds Around(IEnumerable<Vector3> points) => points.Aggregate(Bounds.Empty, (all, next) => all.With(next));

        public Bounds With(Vector3 point) => new(Vector3.MinNative(box.Min, point), Vector3.MaxNative(box.Max, point));

        public Bounds With(Bounds other) => new(Vector3.MinNative(box.Min, other.Min), Vector3.MaxNative(box.Max, other.Max));

        public Bounds Grown(float margin) => new(box.Min - new Vector3(margin), box.Max + new Vector3(margin));

        // Boxes that merely touch count too: on one axis, 0 to 1 overlaps 1 to 2. All three axes
        // must agree.
        public bool Overlaps(Bounds other) => Vector3.LessThanOrEqualAll(box.Min, other.Max) && Vector3.LessThanOrEqualAll(other.Min, box.Max);

        // Clamps the point into the box and measures to there, so inside it is 0.
        public float DistanceSquared(Vector3 point) =>
            (point - Vector3.MinNative(Vector3.MaxNative(point, box.Min), box.Max)).LengthSquared();
    }
}
