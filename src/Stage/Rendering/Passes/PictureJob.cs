using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>
/// Draws the plans of some cameras into one picture, at once or a slice at a time. Each camera's solid things, their
/// darkening and its see-through things go into layers of their own, which are then laid over the picture together.
/// </summary>
internal sealed class PictureJob
{
    /// <summary>What a software renderer draws in the time of a frame.</summary>
    public const int TrianglesPerFrame = 150_000;

    /// <summary>Handing over this many triangles at a time lets a software renderer fill them while it sets up the next.</summary>
    private const int TrianglesPerBatch = 15_000;

    private const int TrianglesPerDrawCall = 60;

    /// <summary>However many see-through things lie behind the nearest, together they cover no more than this.</summary>
    private const float MostBehind = 0.5f;

    /// <summary>The same with the nearest, where a draft does not tell it apart.</summary>
    private const float MostInAll = 0.75f;

    private readonly PictureLayers layers;
    private readonly IEnumerator<bool> slices;
    private readonly bool usesCoarseLevels;
    private int sliceSize;
    private int drawnInSlice;

    public PictureJob(PictureLayers layers, List<CameraPlan> plans)
    {
        this.layers = layers;
        Plans = plans;
        slices = Slices().GetEnumerator();
        usesCoarseLevels = layers.Effort.IsHurried && plans.Sum(plan => plan.TriangleCount) > TrianglesPerFrame;
        if (usesCoarseLevels && plans.Exists(plan => plan.Items.Any(item => !LevelOf(item).IsOnGpu || MeshSimplifier.Lacks(item.Mesh))))
        {
            PrepareCoarseLevels();
        }
    }

    public List<CameraPlan> Plans { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Whether the job keeps what <see cref="TryRecolour"/> needs.</summary>
    public bool CanRecolour { get; init; }

    public DrawTarget Picture => layers.Picture;

    public void DrawSlice() => Continue(TrianglesPerFrame);

    public void DrawRest()
    {
        while (!IsDone)
        {
            Continue(int.MaxValue);
        }
    }

    /// <summary>Whether these plans give the very picture that this job draws.</summary>
    public bool Shows(List<CameraPlan> plans) => plans.Count == Plans.Count && SameUpTo(plans, plans.Count);

    /// <summary>
    /// Brings the finished picture up to date when only a few solid things of the last camera have changed colour, as in
    /// a selection, by painting them over themselves. Says whether that was so.
    /// </summary>
    public bool TryRecolour(List<CameraPlan> plans)
    {
        if (!IsDone || !CanRecolour || plans.Count != Plans.Count || plans is not [.., { IsEmpty: false } last]
            || !SameUpTo(plans, plans.Count - 1) || last.RecolouredSince(Plans[^1]) is not { } items
            || items.Sum(item => item.Mesh.TriangleCount) > TrianglesPerFrame)
        {
            return false;
        }

        Plans = plans;
        SurfacePainter painter = BeginSolid(last);
        items.ForEach(item => painter.Draw(item, item.Mesh));
        painter.Flush();
        layers.Backdrop.CopyTo(layers.Picture.Id, ClearBufferMask.ColorBufferBit, last.Covered);
        Compose(last);
        return true;
    }

    // For all that is switched on, in view or not: the fewer buffers they end up in, the fewer calls draw them.
    private static void PrepareCoarseLevels()
    {
        Mesh[] meshes = [.. MeshRenderer.Showing(~0).Select(renderer => renderer.Mesh!)];
        MeshSimplifier.SupplyCoarseLevels(meshes);
        GpuMesh.UploadTogether(meshes.Select(mesh => mesh.Coarse ?? mesh).Where(mesh => !mesh.IsOnGpu));
    }

    private bool SameUpTo(List<CameraPlan> plans, int count) =>
        Enumerable.Range(0, count).All(i => plans[i].RecolouredSince(Plans[i]) is []);

    private void Continue(int triangles)
    {
        (sliceSize, drawnInSlice) = (triangles, 0);
        IsDone = !slices.MoveNext();
    }

    // Every yield is a place to pause. Whatever follows one sets up its target anew, since others draw in between.
    private IEnumerable<bool> Slices()
    {
        if (Plans is not [{ Setup: { ClearColor: not null } first }, ..] || first.Lens.Area != layers.Picture.Whole)
        {
            layers.Picture.Clear(Premultiplied(Plans.FirstOrDefault()?.Setup.ClearColor ?? Color.White), withDepths: false);
        }

        return Plans.SelectMany(SlicesOf);
    }

    private IEnumerable<bool> SlicesOf(CameraPlan plan)
    {
        if (plan.Setup.ClearColor is { } color)
        {
            layers.Picture.Clear(Premultiplied(color), withDepths: false, plan.Setup.Lens.Area);
        }

        if (plan.IsEmpty)
        {
            yield break;
        }

        // The darkening looks beyond the things themselves, so no stale depths may be left around them.
        layers.Solid.Clear(Vector4.Zero, withDepths: true);
        foreach (bool pause in Paint(Gathered(plan.Solid), () => BeginSolid(plan)))
        {
            yield return pause;
        }

        foreach (bool pause in SeeThroughSlices(plan))
        {
            yield return pause;
        }

        if (IsDarkened(plan))
        {
            yield return true;
            DarkeningPass.Draw(layers, plan);
            yield return true;
        }

        if (CanRecolour && plan == Plans[^1])
        {
            layers.Picture.CopyTo(layers.Backdrop.Id, ClearBufferMask.ColorBufferBit, plan.Covered);
        }

        Compose(plan);
    }

    // Sorting whole meshes cannot order organs that enclose one another. So the nearest surface is found for each
    // pixel and blended exactly; what lies behind it is sorted by mesh and shows only faintly.
    private IEnumerable<bool> SeeThroughSlices(CameraPlan plan)
    {
        Rect part = layers.Around(layers.Solid, plan.Covered);
        IEnumerable<bool> steps = [];
        if (HasFrontLayer(plan))
        {
            layers.Nearest.Clear(Vector4.Zero, withDepths: false, part);
        }

        bool findsNearest = FindsNearest(plan);
        if (findsNearest)
        {
            layers.Solid.CopyTo(layers.Nearest.Id, ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit, part);
            steps = Paint(Gathered(Enumerable.Reverse(plan.SeeThrough)), () => Begin(layers.Nearest, plan, SurfaceFeatures.Lit));
        }

        if (plan.SeeThrough.Count > 0)
        {
            SurfaceFeatures features = SurfaceFeatures.Lit | (findsNearest ? SurfaceFeatures.Behind : 0);
            layers.Behind.Clear(Vector4.Zero, withDepths: false, part);
            steps = steps.Concat(Paint(plan.SeeThrough, () => BeginBlended(layers.Behind, plan, features)));
        }

        return steps.Concat(Paint(plan.Unlit, () => BeginBlended(layers.Overlay, plan, SurfaceFeatures.None)));
    }

    private IEnumerable<bool> Paint(IEnumerable<DrawItem> items, Func<SurfacePainter> begin)
    {
        SurfacePainter? painter = null;
        int inBatch = 0;
        foreach (DrawItem item in items)
        {
            if (drawnInSlice >= sliceSize)
            {
                painter?.Flush();
                painter = null;
                yield return true;
            }

            Mesh mesh = LevelOf(item);
            (painter ??= begin()).Draw(item, mesh);
            drawnInSlice += mesh.TriangleCount + TrianglesPerDrawCall;
            inBatch += mesh.TriangleCount;
            if (inBatch >= TrianglesPerBatch)
            {
                painter.Flush();
                Gpu.GL.Flush();
                inBatch = 0;
            }
        }

        painter?.Flush();
    }

    // Coarse meshes are so small that the calls cost more than the triangles.
    private IEnumerable<DrawItem> Gathered(IEnumerable<DrawItem> items) =>
        usesCoarseLevels ? items.GroupBy(item => (item.Look, LevelOf(item).Uploaded.Buffers)).SelectMany(alike => alike) : items;

    private Mesh LevelOf(DrawItem item) => usesCoarseLevels ? item.Mesh.Coarse ?? item.Mesh : item.Mesh;

    private bool IsDarkened(CameraPlan plan) => layers.Effort.DarkeningPairs > 0 && plan.Setup.DarkeningReach > 0 && plan.Solid.Count > 0;

    private bool HasFrontLayer(CameraPlan plan) => FindsNearest(plan) || plan.Unlit.Count > 0;

    // Finding it means drawing everything see-through twice. A draft does that only where the order would be missed,
    // in things that are nearly solid, and only while they are few.
    private bool FindsNearest(CameraPlan plan) => layers.Effort.IsHurried
        ? plan.MostOpacity > 0.6f && plan.SeeThrough.Sum(item => LevelOf(item).TriangleCount) < TrianglesPerFrame / 3
        : plan.SeeThrough.Count > 0;

    private SurfacePainter BeginSolid(CameraPlan plan) => Begin(layers.Solid, plan, SurfaceFeatures.Lit | SurfaceFeatures.Solid);

    private SurfacePainter BeginBlended(DrawTarget layer, CameraPlan plan, SurfaceFeatures features)
    {
        SurfacePainter painter = Begin(layer, plan, features);
        Gpu.GL.Enable(EnableCap.Blend);
        Gpu.GL.DepthMask(false);
        return painter;
    }

    private SurfacePainter Begin(DrawTarget layer, CameraPlan plan, SurfaceFeatures features)
    {
        GpuTexture? nearestDepths = features.HasFlag(SurfaceFeatures.Behind) ? layers.Nearest.Depths : null;
        layer.Begin(layers.PartOf(layer, plan.Setup.Lens.Area));
        Gpu.GL.Enable(EnableCap.DepthTest);
        return new SurfacePainter(plan.Setup, layers.Effort.Scale, features, nearestDepths);
    }

    private void Compose(CameraPlan plan)
    {
        (string Name, DrawTarget? Layer)[] inputs =
        [
            ("solid", layers.Solid),
            ("darkening", IsDarkened(plan) ? layers.Darkening : null),
            ("nearest", HasFrontLayer(plan) ? layers.Nearest : null),
            ("behind", plan.SeeThrough.Count > 0 ? layers.Behind : null),
        ];
        inputs = Array.FindAll(inputs, input => input.Layer is not null);

        layers.Picture.Begin(layers.Picture.Whole, plan.Covered);
        Gpu.GL.Enable(EnableCap.Blend);
        string switches = string.Join(' ', inputs.Select(input => input.Name.ToUpperInvariant()));
        var program = GpuProgram.Get("screen.vert", "compose.frag", layers.Effort.Scale == 1 ? $"{switches} SAME_SIZE" : switches);
        program.Use();
        program.Set("blend", new Vector4(DarkeningPass.Smoothing(layers), FindsNearest(plan) ? MostBehind : MostInAll, 0));
        for (int unit = 0; unit < inputs.Length; unit++)
        {
            program.SetTexture(inputs[unit].Name, unit, inputs[unit].Layer!.Colors.Id);
        }

        GpuState.CoverViewport();
    }

    private static Vector4 Premultiplied(Color color) => new Vector4(color.R, color.G, color.B, 1) * color.A;
}
