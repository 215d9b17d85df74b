using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>
/// Draws one camera's solid things, their darkening and its see-through things into layers of their own, and lays
/// those over the picture.
/// </summary>
internal sealed class CameraPainter(PictureLayers layers, CameraPlan plan, Allowance allowance)
{
    /// <summary>
    /// Handing over this many triangles at a time lets a software renderer fill them while it sets up the next.
    /// </summary>
    private const int TrianglesPerBatch = 15_000;

    /// <summary>
    /// Each handing over has its price, and only the last ones must be small. While more than this is left, the driver's own,
    /// whenever its memory is full, is cheaper.
    /// </summary>
    private const int LongestRest = 4 * TrianglesPerBatch;

    /// <summary>However many see-through things lie behind the nearest, together they cover no more than this.</summary>
    private const float MostBehind = 0.5f;

    /// <summary>The same with the nearest, where a draft does not tell it apart.</summary>
    private const float MostInAll = 0.75f;

    private const float NearlySolid = 0.6f;

    /// <summary>With one, only the triangles that pass it are drawn; for a patch, those that passed it before.</summary>
    public Sieve? Sieve { get; init; }

    /// <summary>With one, the layers hold the plan before it, and only what it names is drawn.</summary>
    public Patch? Patch { get; init; }

    private Rect? PatchedPart => Patch is null ? null : layers.PartOf(layers.Solid, Patch.Area);

    private bool IsDarkened => layers.Effort.DarkeningPairs > 0 && plan.Setup.DarkeningReach > 0;

    // Finding it means drawing everything see-through twice. A draft does that only where the order would be missed,
    // in things that are nearly solid, and only while they are few.
    private bool FindsNearest => layers.Effort.IsHurried
        ? plan.MostOpacity > NearlySolid
            && plan.SeeThrough.Sum(item => TriangleCountOf(item)) < PictureJob.TrianglesPerFrame / 3
        : plan.SeeThrough.Count > 0;

    /// <summary>
    /// Every yield is a place to pause. Whatever follows one sets up its target anew, since others draw in between.
    /// </summary>
    public IEnumerable<bool> DrawLayers()
    {
        if (Patch is null)
        {
            Sieve?.Run(plan, layers.PartOf(layers.Solid, plan.Setup.Lens.Area).Size);
        }

        Func<IEnumerable<bool>>[] steps = [DrawSolid, DrawNearest, DrawBehind, DrawUnlit, Darken];
        return steps.SelectMany(step => step());
    }

    public void Compose()
    {
        (string Name, DrawTarget? Layer)[] inputs =
        [
            ("solid", layers.Solid),
            ("darkening", IsDarkened ? layers.Darkening : null),
            ("nearest", FindsNearest || plan.Unlit.Count > 0 ? layers.Nearest : null),
            ("behind", plan.SeeThrough.Count > 0 ? layers.Behind : null),
        ];
        inputs = Array.FindAll(inputs, input => input.Layer is not null);

        layers.Picture.Begin(layers.Picture.Whole, Patch?.Affected ?? plan.Covered);
        Gpu.GL.Enable(EnableCap.Blend);
        string switches = string.Join(' ', inputs.Select(input => input.Name.ToUpperInvariant()));
        var program =
            GpuProgram.Get("screen.vert", "compose.frag", layers.Effort.Scale == 1 ? $"{switches} SAME_SIZE" : switches);
        program.Use();
        program.Set("blend", new Vector4(DarkeningPass.Smoothing(layers), FindsNearest ? MostBehind : MostInAll, 0));
        for (int unit = 0; unit < inputs.Length; unit++)
        {
            program.SetTexture(inputs[unit].Name, unit, inputs[unit].Layer!.Colors.Id);
        }

        GpuState.CoverViewport();
    }

    private IEnumerable<bool> DrawSolid()
    {
        bool keepsDepths = Patch is { ChangesDepths: false };
        if (!keepsDepths)
        {
            layers.Solid.Clear(Vector4.Zero, withDepths: true, PatchedPart);
        }

        IEnumerable<DrawItem> items = keepsDepths ? Patch!.Recoloured : Gathered(plan.Solid);
        return Paint(items, layers.Solid, SurfaceFeatures.Lit | SurfaceFeatures.Solid);
    }

    // Sorting whole meshes cannot order organs that enclose one another. So the nearest surface is found for each
    // pixel and blended exactly; what lies behind it is sorted by mesh and shows only faintly.
    private IEnumerable<bool> DrawNearest()
    {
        bool findsNearest = FindsNearest;
        if (Patch is { ChangesFrontLayers: false } || (!findsNearest && plan.Unlit.Count == 0))
        {
            return [];
        }

        bool wasInUse = Patch is { Before: var before } && before.SeeThrough.Count + before.Unlit.Count > 0;
        layers.Nearest.Clear(Vector4.Zero, withDepths: false, wasInUse ? PatchedPart : null);
        if (!findsNearest)
        {
            return [];
        }

        Rect part = PatchedPart ?? layers.Around(layers.Solid, plan.Covered);
        layers.Solid.CopyTo(layers.Nearest.Id, DrawTarget.DepthsAndStencil, part);
        return Paint(Gathered(Enumerable.Reverse(plan.SeeThrough)), layers.Nearest, SurfaceFeatures.Lit);
    }

    private IEnumerable<bool> DrawBehind()
    {
        if (Patch is { ChangesFrontLayers: false } || plan.SeeThrough.Count == 0)
        {
            return [];
        }

        layers.Behind.Clear(Vector4.Zero, withDepths: false, Patch?.Before.SeeThrough.Count > 0 ? PatchedPart : null);
        SurfaceFeatures features = SurfaceFeatures.Lit | (FindsNearest ? SurfaceFeatures.Behind : 0);
        return Paint(plan.SeeThrough, layers.Behind, features, blends: true);
    }

    private IEnumerable<bool> DrawUnlit()
    {
        if (Patch is { ChangesFrontLayers: false } || plan.Unlit.Count == 0)
        {
            return [];
        }

        if (Patch is not null)
        {
            layers.Overlay.Begin(layers.Overlay.Whole, Patch.Before.Unlit.Count > 0 ? PatchedPart : null);
            Gpu.GL.Clear(ClearBufferMask.StencilBufferBit);
        }

        return Paint(plan.Unlit, layers.Overlay, SurfaceFeatures.None, blends: true);
    }

    // It takes as long as a slice of meshes, and so has a slice to itself.
    private IEnumerable<bool> Darken()
    {
        if (IsDarkened && Patch is not { ChangesDepths: false })
        {
            yield return true;
            Rect? part = Patch is null ? null : layers.Around(layers.Darkening, Patch.Affected);
            layers.Darkening.Clear(Vector4.One, withDepths: false, part);
            DarkeningPass.Draw(layers, plan.Setup, Patch?.Affected ?? plan.Covered);
            yield return true;
        }
    }

    private IEnumerable<bool> Paint(IEnumerable<DrawItem> items, DrawTarget layer, SurfaceFeatures features, bool blends = false)
    {
        SurfacePainter? painter = null;
        int inBatch = 0;
        long left = Patch is null && Sieve is null ? items.Sum(item => (long)item.Mesh.TriangleCount) : 0;
        foreach (DrawItem item in items)
        {
            if (allowance.Triangles <= 0)
            {
                painter?.Flush();
                painter = null;
                yield return true;
            }

            painter ??= Begin(layer, features, blends);
            bool isSieved = Sieve?.Has(item) == true;
            (Mesh mesh, MeshRange whole) = isSieved ? Sieve![item] : (item.Mesh, item.Mesh.OnGpu());
            foreach ((int first, int count) in isSieved || Patch is null ? [(0, whole.TriangleCount)] : Patch.PartsOf(item))
            {
                painter.Draw(item, mesh, whole.Slice(first, count));
                allowance.Triangles -= count + Allowance.PerCall;
                inBatch += count;
                left -= count;
            }

            if (inBatch >= TrianglesPerBatch && Math.Min(left, allowance.Triangles) <= LongestRest)
            {
                painter.Flush();
                Gpu.GL.Flush();
                inBatch = 0;
            }
        }

        painter?.Flush();
    }

    private SurfacePainter Begin(DrawTarget layer, SurfaceFeatures features, bool blends)
    {
        GpuTexture? nearestDepths = features.HasFlag(SurfaceFeatures.Behind) ? layers.Nearest.Depths : null;
        layer.Begin(layers.PartOf(layer, plan.Setup.Lens.Area), PatchedPart);
        Gpu.GL.Enable(EnableCap.DepthTest);
        Gpu.GL.DepthMask(!blends);
        GpuState.Switch(EnableCap.Blend, blends);
        return new SurfacePainter(plan.Setup, layers.Effort.Scale, features, nearestDepths);
    }

    private IEnumerable<DrawItem> Gathered(IEnumerable<DrawItem> items) => Sieve is null ? items : Sieve.Gathered(items);

    private int TriangleCountOf(DrawItem item) => Sieve?[item].Range.TriangleCount ?? item.Mesh.TriangleCount;
}
