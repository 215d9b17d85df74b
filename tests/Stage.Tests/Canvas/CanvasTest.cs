using SkiaSharp;

namespace Stage.Tests.Canvas;

/// <summary>Gives a test a canvas on a screen of 800 by 600 pixels, and its picture without a graphics context.</summary>
public abstract class CanvasTest : StageTest
{
    protected static readonly Color Red = new(1, 0, 0);
    protected static readonly Color Blue = new(0, 0, 1);

    protected CanvasTest()
    {
        Screen.Resize(800, 600);
        Root = new SceneObject("Canvas").Add<CanvasRoot>();
    }

    protected CanvasRoot Root { get; }

    private protected CanvasLayer Layer { get; } = new(800, 600);

    public override void Dispose()
    {
        Layer.Dispose();
        base.Dispose();
    }

    protected static void AssertNear(Rect expected, Rect actual) => Assert.True(
        Vector2.Distance(expected.Min, actual.Min) + Vector2.Distance(expected.Max, actual.Max) < 0.01f,
        $"Expected {expected}, found {actual}");

    /// <summary>An object whose lower left corner lies that far from its parent's.</summary>
    protected SceneObject Box(float x, float y, float width, float height, SceneObject? parent = null)
    {
        var box = new SceneObject("Box", parent ?? Root.Owner);
        box.Rect.Place(Vector2.Zero, new Vector2(x, y), new Vector2(width, height));
        return box;
    }

    protected Image Panel(float x, float y, float width, float height, Color color, SceneObject? parent = null) =>
        Box(x, y, width, height, parent).Add(new Image { Color = color });

    /// <summary>Runs a frame and tells how many pixels had to be drawn.</summary>
    protected int Paint()
    {
        RunFrames();
        return Layer.Update().Sum(area => area.Width * area.Height);
    }

    /// <summary>"RRGGBBAA" of the pixel that far from the lower left corner.</summary>
    protected string PixelAt(int x, int y)
    {
        SKColor pixel = Layer.Bitmap.GetPixel(x, Layer.Height - 1 - y);
        return Color.FromBytes(pixel.Red, pixel.Green, pixel.Blue, pixel.Alpha).ToHex();
    }

    /// <summary>The rectangle around all pixels that are not empty.</summary>
    protected Rect Ink()
    {
        SKColor[] pixels = Layer.Bitmap.Pixels;
        Vector2[] inked = [.. Enumerable.Range(0, pixels.Length)
            .Where(index => pixels[index].Alpha > 0)
            .Select(index => new Vector2(index % Layer.Width, Layer.Height - 1 - index / Layer.Width))];
        return Rect.Between(inked.Aggregate(Vector2.Min), inked.Aggregate(Vector2.Max) + Vector2.One);
    }
}
