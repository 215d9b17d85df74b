using SkiaSharp;

namespace Stage.Canvas;

/// <summary>
/// Opens the usual fonts and draws a scrap on another thread while the window opens, so that the first picture need not.
/// </summary>
internal static class CanvasWarmUp
{
    private const int Size = 64;

    private static Task? scrap;

    public static void Begin() => scrap = Task.Run(DrawScrap);

    /// <summary>A program that ends while fonts are being opened would crash on its way out.</summary>
    public static void Finish()
    {
        // Whatever fails here fails again in the first real picture, and is reported there.
        scrap?.ContinueWith(_ => { }, TaskScheduler.Default).Wait();
        scrap = null;
    }

    private static void DrawScrap()
    {
        Housekeeping.LimitCaches();
        TextLayout text = TextLayout.Of("A <b>b</b>", new TextSettings { Width = Size });
        var box = new Box(SKRect.Create(8, 8, 40, 40), 8, SKMatrix.Identity);
        Mark[] marks =
        [
            new ShadowMark(box, SKColors.Black, Drop: 1, Sigma: 1, Spread: 0),
            new FillMark(box, SKColors.White),
            new BorderMark(box, SKColors.Black, Width: 1),
            new TextMark(box, text.Shaped, text.Spans[0], Scale: 0.5f, Color.Black, Color.White, IsHinted: true),
        ];
        using var layer = new CanvasLayer(Size, Size);
        layer.Show([.. marks.Select(mark => new PlacedMark(SKRectI.Create(Size, Size), mark, new ClipArea(null, box)))]);
    }
}
