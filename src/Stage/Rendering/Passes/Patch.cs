namespace Stage.Rendering;

/// <summary>
/// The difference between two plans of a camera that has not moved. Redrawing just that keeps the finished picture
/// on the screen while something is selected, faded or hidden.
/// </summary>
internal sealed class Patch
{
    /// <summary>What filling a pixel of the finished picture costs a software renderer, counted in triangles.</summary>
    private const float PerPixel = 0.2f;

    public Patch(CameraPlan before, CameraPlan after)
    {
        (Before, After) = (before, after);
        List<DrawItem> gone = [], come = [], others = [];
        Compare(before.Solid, after.Solid, gone, come);
        Compare(before.SeeThrough, after.SeeThrough, others, others);
        Compare(before.Unlit, after.Unlit, others, others);
        Recoloured = [.. come];
        ChangesDepths = !gone.Select(ShapeOf).SequenceEqual(Recoloured.Select(ShapeOf));
        ChangesFrontLayers = ChangesDepths || others.Count > 0;

        Lens lens = after.Setup.Lens;
        DrawItem[] changed = [.. gone, .. Recoloured, .. others];
        Rect[] parts = Array.ConvertAll(changed, item => lens.Covering(item.Mesh.Bounds.Transformed(item.World)));
        Area = parts.Length == 0 ? default : parts.Aggregate((all, part) => all.Including(part));
        float margin = ChangesDepths ? DarkeningPass.MostReach * lens.Area.Height + 2 : 0;
        Affected = Rect.Between(
            Vector2.Max(Area.Min - new Vector2(MathF.Ceiling(margin)), lens.Area.Min),
            Vector2.Min(Area.Max + new Vector2(MathF.Ceiling(margin)), lens.Area.Max));
        WorldToClip = lens.View * lens.ProjectionOnto(Area.Grown(2));
    }

    public CameraPlan Before { get; }

    public CameraPlan After { get; }

    /// <summary>The pixels in which meshes have changed.</summary>
    public Rect Area { get; }

    /// <summary>The same with the neighbours whose darkening changes.</summary>
    public Rect Affected { get; }

    /// <summary>Whether solid things have come, gone or moved, so that all of them in the area are drawn again.</summary>
    public bool ChangesDepths { get; }

    /// <summary>Whether the see-through and the unlit things in the area are drawn again.</summary>
    public bool ChangesFrontLayers { get; }

    /// <summary>Whether what was drawn before only takes other colours, which does not depend on how it was drawn.</summary>
    public bool OnlyRecolours => !ChangesDepths && !ChangesFrontLayers;

    /// <summary>While the depths stay, these solid things are simply painted over themselves.</summary>
    public DrawItem[] Recoloured { get; }

    private Matrix4x4 WorldToClip { get; }

    /// <summary>
    /// The work that a draft would spare, counted in triangles. Unlit lines and signs are drawn whole there too. Counting stops once
    /// it is beyond <paramref name="limit"/>.
    /// </summary>
    public long Cost(long limit)
    {
        IEnumerable<DrawItem> drawn = ChangesDepths ? After.Solid : Recoloured;
        if (ChangesFrontLayers)
        {
            drawn = drawn.Concat(After.SeeThrough).Concat(After.SeeThrough);
        }

        long cost = (long)(PerPixel * Affected.Width * Affected.Height);
        foreach (DrawItem item in drawn.TakeWhile(_ => cost <= limit))
        {
            cost += PartsOf(item).Sum(part => part.Count + Allowance.PerCall);
        }

        return cost;
    }

    /// <summary>The runs of an item's triangles that may lie in the area.</summary>
    public IEnumerable<(int First, int Count)> PartsOf(DrawItem item)
    {
        var frustum = new Frustum(item.World * WorldToClip);
        return frustum.MaySee(item.Mesh.Bounds) ? item.Mesh.Runs.Within(frustum) : [];
    }

    /// <summary>Both lists are in the order of drawing, which no two things share.</summary>
    private static void Compare(List<DrawItem> before, List<DrawItem> after, List<DrawItem> gone, List<DrawItem> come)
    {
        int old = 0, now = 0;
        while (old < before.Count || now < after.Count)
        {
            int order = old == before.Count ? 1 : now == after.Count ? -1 : before[old].Order.CompareTo(after[now].Order);
            bool isSame = order == 0 && before[old] == after[now];
            if (order <= 0)
            {
                if (!isSame)
                {
                    gone.Add(before[old]);
                }

                old++;
            }

            if (order >= 0)
            {
                if (!isSame)
                {
                    come.Add(after[now]);
                }

                now++;
            }
        }
    }

    private static (Mesh, Matrix4x4, bool, long) ShapeOf(DrawItem item) =>
        (item.Mesh, item.World, item.Shader.ShowsBackFaces, item.Order.Age);
}
