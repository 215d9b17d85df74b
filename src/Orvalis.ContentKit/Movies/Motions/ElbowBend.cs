/*
 * Bends the arm by giving each mesh a function from its resting points to their place in a pose.
 * The constructor measures pivot and axis once from the hinge boxes. For then picks a treatment by
 * role, each built on Turned, the rigid turn that does nothing at pose 0; a mesh with none of the
 * roles gets no function.
 */
using Stage;

namespace Orvalis.ContentKit.Movies;

/// <summary>
/// The forearm turns about the line between the collateral ligaments. Flexors shorten and swell; the rest wraps round.
/// </summary>
internal sealed class ElbowBend : Motion
{
    private const float FullBend = 1.65f;

    private readonly Cast cast;
    private readonly Vector3 pivot, axis;
    private readonly HashSet<SceneRow> forearm, wrapping;

    public ElbowBend(Cast cast)
    {
        this.cast = cast;
        (forearm, wrapping) = (cast["forearm"], cast["wrapping"]);
        // Needs two hinge rows. Their order is free: swapping them flips the axis, and the sign
        // below undoes that.
        Vector3[] ends = [.. cast.Roles["hinge"].Select(cast.BoxOf).Select(box => box.Center + Vector3.UnitY * box.Size.Y / 4)];
        (pivot, axis) = ((ends[0] + ends[1]) / 2, (ends[1] - ends[0]).Normalized());

        // A turn about +x brings what hangs below it to the front.
        axis *= Math.Sign(axis.X);
    }

    public override Func<Vector3, Vector3>? For(SceneRow mesh, float pose)
    {
        if (cast.Roles["flexor"].FirstOrDefault(muscle => muscle.Contains(mesh)) is { } flexor)
        {
            return Pulling([.. flexor.SelectMany(cast.PointsOf)], pose);
        }

        // A wrapping point 0.165 above the pivot is half way along the ramp, so it turns by half
        // the forearm's angle.
        return forearm.Contains(mesh) ? point => Turned(point, pose)
            : wrapping.Contains(mesh) ? point => Turned(point, pose * Ramp(pivot.Y + 0.3f, pivot.Y + 0.03f, point.Y))
            : null;
    }

    private Vector3 Turned(Vector3 point, float pose) =>
        pivot + Vector3.Transform(point - pivot, Quaternion.CreateFromAxisAngle(axis, FullBend * pose));

    private Func<Vector3, Vector3> Pulling(Vector3[] muscle, float pose)
    {
        (Vector3 origin, Vector3 insertion) = (muscle.MaxBy(point => point.Y), muscle.MinBy(point => point.Y));
        Vector3 pull = Turned(insertion, pose) - insertion;
        return point =>
        {
            // Along is 0 at the muscle's highest point, which stays, and 1 at its lowest, which
            // rides with the forearm. The swelling peaks at 0.55.
            float along = Maths.InverseLerp(origin.Y, insertion.Y, point.Y), belly =
                Ramp(0.2f, 0.55f, along) * Ramp(0.9f, 0.55f, along);
            Vector3 outwards = point - Vector3.Lerp(origin, insertion, along);
            return point + pull * new Vector3(along * along, Ramp(0.1f, 1, along), along * along * along) + outwards
                * (0.3f * pose * belly);
        };
    }
}
