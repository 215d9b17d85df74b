using Stage;

namespace Orvalis.ContentKit.Movies;

/// <summary>
/// Every structure moves straight away from the middle of the whole; those of one piece go together. Below 0 all stay
/// together, and the jaw opens.
/// </summary>
internal sealed class Apart : Motion
{
    private const float Spread = 0.65f, WideOpen = 0.3f;

    private readonly Cast cast;
    private readonly Vector3 middle, hinge;
    private readonly HashSet<SceneRow> jaw;

    public Apart(Cast cast)
    {
        (this.cast, middle, jaw) = (cast, cast.BoxOf("whole").Center, cast["jaw"]);

        // The heads of the mandible are its corner above and behind. It turns about a line a little below, so they glide.
        hinge = jaw.SelectMany(cast.PointsOf).MaxBy(point => point.Y + point.Z) - new Vector3(0, 0.08f, 0.02f);
    }

    public override Func<Vector3, Vector3> For(SceneRow mesh, float pose)
    {
        if (pose < 0 && jaw.Contains(mesh))
        {
            var opening = Quaternion.CreateFromAxisAngle(Vector3.UnitX, WideOpen * pose);
            return point => hinge + opening.Turn(point - hinge);
        }

        HashSet<SceneRow> piece = cast.Roles["piece"].Append(jaw).FirstOrDefault(meshes => meshes.Contains(mesh)) ?? [mesh];
        Vector3 shift = (cast.BoxOf(piece).Center - middle) * (Spread * Math.Max(0, pose));
        return point => point + shift;
    }
}
