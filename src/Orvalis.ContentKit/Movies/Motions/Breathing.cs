namespace Orvalis.ContentKit.Movies;

/// <summary>
/// From breathed out to a deep breath in: the ribs swing up and out, the diaphragm descends, the lungs follow both.
/// </summary>
internal sealed class Breathing(Cast cast) : Motion
{
    /// <summary>Four centimetres.</summary>
    private const float Descent = 0.2f;

    private const float Peeling = 0.14f;

    private readonly Bounds cage = cast.BoxOf("cage"), diaphragm = cast.BoxOf("diaphragm"), spine = cast.BoxOf("spine");
    private readonly HashSet<SceneRow> wall = [.. cast["cage"], .. cast["wall"]];
    private readonly HashSet<SceneRow> still = cast["spine"], domes = cast["diaphragm"];

    public override Func<Vector3, Vector3>? For(SceneRow mesh, float pose)
    {
        float descent = wall.Contains(mesh) ? 0 : Descent * pose;

        // The diaphragm peels off the wall as it descends; else it would sink through the lowest ribs.
        float peeling = domes.Contains(mesh) ? Peeling * pose : 0;
        return still.Contains(mesh) ? null : point =>
            Widened(point, pose) - Drawn(point.Y) * (((point - diaphragm.Center) * peeling) with { Y = descent });
    }

    /// <summary>All of it at the domes; nothing at the top of the lungs, or where the diaphragm is fixed.</summary>
    private float Drawn(float y) => Ramp(cage.Max.Y, diaphragm.Max.Y, y) * Ramp(diaphragm.Min.Y, diaphragm.Max.Y - 0.1f, y);

    private Vector3 Widened(Vector3 point, float pose)
    {
        (float aside, float ahead) = (point.X - spine.Center.X, Math.Max(0, spine.Center.Z - point.Z));
        float share = pose * Ramp(cage.Max.Y + 0.6f * cage.Size.Y, cage.Center.Y, point.Y);
        return point + share * new Vector3(0.09f * aside, 0.08f * ahead + 0.06f * Math.Abs(aside), -0.09f * ahead);
    }
}
