using Stage;

namespace Orvalis.ContentKit.Movies;

/// <summary>
/// How far the leaflets of a valve hang down, all round its ring. They are short where two of them meet, and must close there too.
/// </summary>
internal sealed class Hem
{
    private const int Sectors = 24;

    private readonly Vector3 centre, across, along;
    private readonly float[] depths;

    public Hem(Vector3 centre, Vector3 down, IEnumerable<Vector3> leaflets)
    {
        this.centre = centre;
        across = Vector3.Cross(down, MathF.Abs(down.X) < 0.7f ? Vector3.UnitX : Vector3.UnitY).Normalized();
        along = Vector3.Cross(down, across);
        depths = new float[Sectors];
        foreach (Vector3 point in leaflets)
        {
            int sector = (int)SectorOf(point) % Sectors;
            depths[sector] = MathF.Max(depths[sector], Vector3.Dot(point - centre, down));
        }

        // Even the shortest piece keeps a part that stays on the ring.
        float least = 0.25f * depths.Max();
        depths = Array.ConvertAll(depths, depth => MathF.Max(depth, least));
    }

    public float DepthAt(Vector3 point)
    {
        float place = SectorOf(point) - 0.5f + Sectors;
        int sector = (int)place;
        return float.Lerp(depths[sector % Sectors], depths[(sector + 1) % Sectors], place - sector);
    }

    private float SectorOf(Vector3 point) =>
        (MathF.Atan2(Vector3.Dot(point - centre, along), Vector3.Dot(point - centre, across)) / MathF.Tau + 0.5f) * Sectors;
}
