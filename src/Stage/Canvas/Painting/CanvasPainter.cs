namespace Stage.Canvas;

/// <summary>Lays the interface over the frame.</summary>
public static class CanvasPainter
{
    private static CanvasLayer? layer;
    private static LayerCompositor? compositor;

    static CanvasPainter() => Gpu.Closing += Release;

    /// <summary>Blends all canvases over what <see cref="Gpu.Framebuffer"/> holds.</summary>
    /// <param name="mayHaveChanged">False promises that the interface is as it was last time.</param>
    public static void Paint(bool mayHaveChanged = true)
    {
        if (CanvasRoot.InOrder().Length == 0)
        {
            return;
        }

        if (layer is null || compositor is null || (layer.Width, layer.Height) != (Screen.Width, Screen.Height))
        {
            Release();
            layer = new CanvasLayer(Screen.Width, Screen.Height);
            compositor = new LayerCompositor(layer);
            mayHaveChanged = true;
        }

        if (mayHaveChanged)
        {
            compositor.Upload(layer.Update());
        }

        compositor.Draw();
    }

    private static void Release()
    {
        compositor?.Dispose();
        layer?.Dispose();
        (compositor, layer) = (null, null);
    }
}
