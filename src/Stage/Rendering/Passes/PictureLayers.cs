namespace Stage.Rendering;

/// <summary>A picture and the layers that it is put together from. Each takes memory only once it has been asked for.</summary>
internal sealed class PictureLayers(int width, int height, Effort effort) : IDisposable
{
    private readonly List<IDisposable> made = [];
    private DrawTarget? nearest;
    private DrawTarget? behind;
    private DrawTarget? overlay;

    public int Width => width;

    public int Height => height;

    public Effort Effort => effort;

    /// <summary>The result, alpha multiplied in.</summary>
    public DrawTarget Picture => field ??= Target(Colors(1));

    /// <summary>The picture as it was before the last camera's things were laid over it.</summary>
    public DrawTarget Backdrop => field ??= Target(Colors(1));

    public DrawTarget Solid => field ??= Target(Colors(effort.Scale), Depths());

    public DrawTarget Darkening => field ??= Target(Colors(effort.DarkeningScale));

    /// <summary>The see-through surface that is nearest at each pixel.</summary>
    public DrawTarget Nearest => nearest ??= Target(Colors(effort.Scale), Depths());

    /// <summary>All see-through surfaces between the nearest and the solid things.</summary>
    public DrawTarget Behind => behind ??= Target(Colors(effort.Scale), Solid.Depths);

    /// <summary>The colours of <see cref="Nearest"/> with the depths of the solid things.</summary>
    public DrawTarget Overlay => overlay ??= Target(Nearest.Colors, Solid.Depths);

    public Sieve Sieve => field ??= Keep(new Sieve());

    /// <summary>The pixels of a layer that lie over these pixels of the picture.</summary>
    public Rect PartOf(DrawTarget layer, Rect pixels)
    {
        Vector2 scale = layer.Whole.Size / new Vector2(width, height);
        return Rect.Between(Vector2.Round(pixels.Min * scale), Vector2.Round(pixels.Max * scale));
    }

    /// <summary>As <see cref="PartOf"/>, with the margin that sampling between pixels reaches into.</summary>
    public Rect Around(DrawTarget layer, Rect pixels)
    {
        Rect part = PartOf(layer, pixels);
        var margin = new Vector2(2);
        return Rect.Between(Vector2.Max(part.Min - margin, default), Vector2.Min(part.Max + margin, layer.Whole.Max));
    }

    /// <summary>At rest, since their memory would hold up the frame in which something starts to fade.</summary>
    public void MakeFrontLayers() => _ = (Nearest, Behind, Overlay);

    /// <summary>Gives back the layers that only see-through and unlit things need.</summary>
    public void ReleaseFrontLayers()
    {
        IDisposable?[] front = [nearest, nearest?.Colors, nearest?.Depths, behind, behind?.Colors, overlay];
        foreach (IDisposable layer in front.OfType<IDisposable>())
        {
            layer.Dispose();
            made.Remove(layer);
        }

        (nearest, behind, overlay) = (null, null, null);
    }

    public void Dispose() => made.ForEach(layer => layer.Dispose());

    private static int Scaled(int pixels, float scale) => Math.Max(1, (int)MathF.Round(pixels * scale));

    private GpuTexture Colors(float scale) => Keep(GpuTexture.ForColors(Scaled(width, scale), Scaled(height, scale)));

    private GpuTexture Depths() => Keep(GpuTexture.ForDepths(Scaled(width, effort.Scale), Scaled(height, effort.Scale)));

    private DrawTarget Target(GpuTexture colors, GpuTexture? depths = null) => Keep(new DrawTarget(colors, depths));

    private T Keep<T>(T layer)
        where T : IDisposable
    {
        made.Add(layer);
        return layer;
    }
}
