namespace Orvalis.ContentKit.Movies;

/// <summary>Every structure moves straight away from the middle of the whole. Those of one piece go together.</summary>
internal sealed class Apart(Cast cast) : Motion
{
    private const float Spread = 0.65f;

    private readonly Vector3 middle = cast.BoxOf("whole").Center;

    public override Func<Vector3, Vector3> For(SceneRow mesh, float pose)
    {
        HashSet<SceneRow> piece = cast.Roles["piece"].FirstOrDefault(meshes => meshes.Contains(mesh)) ?? [mesh];
        Vector3 shift = (cast.BoxOf(piece).Center - middle) * (Spread * pose);
        return point => point + shift;
    }
}
