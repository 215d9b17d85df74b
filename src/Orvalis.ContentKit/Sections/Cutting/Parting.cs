namespace Orvalis.ContentKit.Sections;

/// <summary>Parts what a slice is cut around from what lies beside it, where no cleft in the skin does so.</summary>
internal sealed class Parting
{
    /// <summary>Between two bones the limb gets the larger share, since its vessels run on the side of the trunk.</summary>
    private const float Share = 1.3f;

    private readonly Grid grid;
    private readonly float[]? surplus;

    /// <param name="grid">Spans the whole body.</param>
    /// <param name="beside">Without any, all is kept.</param>
    public Parting(Grid grid, IReadOnlyCollection<Vector2> around, IReadOnlyCollection<Vector2> beside)
    {
        float[] DistanceTo(IEnumerable<Vector2> places)
        {
            HashSet<int> marked = [.. places.Select(grid.PixelAt)];
            return grid.DistanceTo(marked.Contains);
        }

        this.grid = grid;
        if (beside.Count > 0)
        {
            (float[] toAround, float[] toBeside) = (DistanceTo(around), DistanceTo(beside));
            surplus = grid.Map(pixel => Share * toBeside[pixel] - toAround[pixel]);
        }
    }

    public bool Keeps(Vector2 place)
    {
        if (surplus is null)
        {
            return true;
        }

        Vector2 from = grid.PlaceOf(grid.PixelAt(place - new Vector2(grid.Step / 2))), share = (place - from) / grid.Step;
        float At(int x, int y) => surplus[grid.PixelAt(from + new Vector2(x, y) * grid.Step)];
        return float.Lerp(float.Lerp(At(0, 0), At(1, 0), share.X), float.Lerp(At(0, 1), At(1, 1), share.X), share.Y) > 0;
    }
}
