using SkiaSharp;

namespace Stage.Canvas;

/// <summary>
/// Takes down what a <see cref="Graphic"/> wants drawn, in its local units. Tint, group alpha, masks and the snapping
/// to pixels are added here.
/// </summary>
public sealed class Painter
{
    /// <summary>Up to this many pixels a thing is a line, whose thickness matters more than where its far edge falls.</summary>
    private const float Thin = 4;

    private readonly List<PlacedMark> marks = [];
    private readonly SKRect screen;
    private Matrix3x2 toScreen;
    private Vector2 scale;
    private Color tint;
    private ClipArea? clip;
    private bool snaps;

    private Painter(int width, int height) => screen = SKRect.Create(width, height);

    private bool IsUpright => toScreen is { M11: > 0, M22: > 0 } && MathF.Abs(toScreen.M12) + MathF.Abs(toScreen.M21) < 1e-5f;

    private float PixelsPerUnit => MathF.Min(scale.X, scale.Y);

    public void Fill(Rect area, Color color, CornerRadii radii = default)
    {
        if (Shows(area, color))
        {
            Add(new FillMark(BoxOf(area, radii), (color * tint).ToSkia()));
        }
    }

    public void DrawBorder(Rect area, Color color, float width, CornerRadii radii = default)
    {
        if (width > 0 && Shows(area, color))
        {
            Add(new BorderMark(BoxOf(area, radii), (color * tint).ToSkia(), Thickness(width * PixelsPerUnit)));
        }
    }

    public void DrawShadow(Rect area, CornerRadii radii, Shadow shadow)
    {
        if (Shows(area, shadow.Color))
        {
            float unit = PixelsPerUnit;
            SKColor color = shadow.Color.WithAlpha(shadow.Color.A * tint.A).ToSkia();
            float sigma = shadow.Blur * unit / 2;
            Add(new ShadowMark(BoxOf(area, radii), color, Snap(shadow.Drop * unit), sigma, Snap(shadow.Spread * unit)));
        }
    }

    /// <param name="unitsPerBorderPixel">How large the unstretched border of a sliced sprite comes out.</param>
    public void DrawSprite(Sprite sprite, Rect area, Color color, CornerRadii radii = default, float unitsPerBorderPixel = 1)
    {
        if (!Shows(area, color))
        {
            return;
        }

        if (sprite.Art is not { } art)
        {
            float borderScale = unitsPerBorderPixel * PixelsPerUnit;
            Add(new BitmapMark(BoxOf(area, radii), sprite.Bitmap!, (color * tint).ToSkia(), sprite.Border, borderScale));
            return;
        }

        Box box = BoxOf(area, default, keepsSize: true);
        bool isOnScreen = box.Bounds.IntersectsWith(clip?.Bounds ?? screen);
        Add(snaps && IsUpright && isOnScreen && art.StencilOf(box.Area.Size) is { } stencil
            ? new BitmapMark(box, stencil, (color * tint).ToSkia())
            : new VectorMark(box, art, color, tint));
    }

    /// <param name="topLeft">The upper left corner of the layout's box.</param>
    public void DrawText(TextLayout layout, Vector2 topLeft, Color color)
    {
        if (color.A * tint.A <= 0)
        {
            return;
        }

        bool isPlain = IsUpright && MathF.Abs(scale.X - scale.Y) < 1e-5f;
        SKMatrix matrix = isPlain ? SKMatrix.Identity : MatrixFor(new Vector2(scale.Y));

        // Lines are snapped against the first, so that they do not quiver against each other while the text moves.
        Vector2 first = topLeft + new Vector2(0, -layout.Lines[0].Baseline);
        Vector2 origin = isPlain ? ToPixel(first) : new Vector2(first.X, -first.Y) * scale.Y;
        for (int i = 0; i < layout.Lines.Count; i++)
        {
            TextLine line = layout.Lines[i];
            float x = Snap(origin.X + line.Left * scale.Y);
            float y = Snap(origin.Y) + Snap((line.Baseline - layout.Lines[0].Baseline) * scale.Y);
            var box = new Box(SKRect.Create(x, y, line.Width * scale.Y, 0), default, matrix);
            if (line.Width > 0)
            {
                Add(new TextMark(box, layout.Shaped, layout.Spans[i], layout.Scale * scale.Y, color, tint, snaps && isPlain));
            }
        }
    }

    /// <summary>Cuts what this graphic draws from here on.</summary>
    public void ClipTo(Rect area, CornerRadii radii = default) => clip = new ClipArea(clip, BoxOf(area, radii));

    /// <summary>As <see cref="ClipTo"/>, to so many degrees clockwise from the top.</summary>
    public void ClipToSector(Rect area, float degrees) => clip = new ClipArea(clip, BoxOf(area, default), degrees);

    /// <summary>All that shows on a screen of that size, from back to front.</summary>
    internal static List<PlacedMark> Collect(int width, int height)
    {
        var painter = new Painter(width, height);
        foreach (CanvasRoot canvas in CanvasRoot.InOrder())
        {
            painter.snaps = canvas.SnapsToPixels;
            painter.Visit(canvas.Rect, canvas.Rect.ToScreen, 1, null);
        }

        return painter.marks;
    }

    private void Visit(CanvasRect rect, Matrix3x2 matrix, float alpha, ClipArea? outerClip)
    {
        alpha *= rect.Working<CanvasGroup>()?.Alpha ?? 1;
        if (alpha <= 0 || matrix.GetDeterminant() is 0 or float.NaN)
        {
            return;
        }

        toScreen = matrix;
        scale = new Vector2(float.Hypot(matrix.M11, matrix.M12), float.Hypot(matrix.M21, matrix.M22));
        PaintGraphics(rect.Owner, alpha, outerClip);

        Rect area = rect.LocalRect;
        ClipArea? innerClip = rect.Working<Mask>() is { } mask ? new ClipArea(outerClip, BoxOf(area, mask.Radii)) : outerClip;
        if (innerClip is not null && !innerClip.Bounds.IntersectsWith(screen))
        {
            return;
        }

        for (int i = 0; i < rect.Owner.Children.Count; i++)
        {
            if (rect.ShownChild(i) is { } child)
            {
                Visit(child, child.ToParent(area) * matrix, alpha, innerClip);
            }
        }
    }

    private void PaintGraphics(SceneObject owner, float alpha, ClipArea? outerClip)
    {
        for (int i = 0; i < owner.Components.Count; i++)
        {
            if (owner.Components[i] is not Graphic { Enabled: true } graphic)
            {
                continue;
            }

            clip = outerClip;
            tint = graphic.Tint.WithAlpha(graphic.Tint.A * alpha);
            try
            {
                graphic.PaintWith(this);
            }
            catch (Exception error)
            {
                Log.Once(LogLevel.Error, $"{graphic} could not be drawn: {error.Message}");
            }
        }
    }

    private bool Shows(Rect area, Color color) => area is { Width: > 0, Height: > 0 } && color.A * tint.A > 0;

    private void Add(Mark mark)
    {
        SKRect reach = mark.Reach.Bounds;
        SKRect shown = SKRect.Intersect(reach, clip is null ? screen : SKRect.Intersect(screen, clip.Bounds));
        if (shown is { Width: > 0, Height: > 0 })
        {
            bool isCut = clip is not null && !clip.Inside.Contains(reach);
            marks.Add(new PlacedMark(SKRectI.Ceiling(shown, outwards: true), mark, isCut ? clip : null));
        }
    }

    private Box BoxOf(Rect area, CornerRadii radii, bool keepsSize = false)
    {
        Vector2 size = Vector2.Max(area.Size * scale, Vector2.Zero);
        var corner = new Vector2(area.X, area.Max.Y);
        SKRect pixels = SKRect.Create(corner.X * scale.X, -corner.Y * scale.Y, size.X, size.Y);
        if (IsUpright)
        {
            Vector2 start = ToPixel(corner);
            keepsSize |= radii != default && size.X == size.Y;
            (float left, float right) = SnapSpan(start.X, size.X, keepsSize);
            (float top, float bottom) = SnapSpan(start.Y, size.Y, keepsSize);
            pixels = new SKRect(left, top, right, bottom);
        }

        CornerRadii fitted = radii.Scaled(PixelsPerUnit).FittedTo(pixels.Width, pixels.Height);
        return new Box(pixels, fitted, IsUpright ? SKMatrix.Identity : MatrixFor(scale));
    }

    // Panels snap each edge by itself, so that neighbours meet without a gap. Lines, discs and icons keep their size.
    private (float Start, float End) SnapSpan(float start, float size, bool keepsSize)
    {
        if (!snaps || size == 0 || (!keepsSize && size > Thin))
        {
            return (Snap(start), Snap(start + size));
        }

        float whole = Thickness(size);
        float first = Snap(start + (size - whole) / 2);
        return (first, first + whole);
    }

    // The small bias keeps an edge that lies on a half pixel from flickering with the rounding of the sums before it.
    private float Snap(float pixels) => snaps ? MathF.Floor(pixels + 0.502f) : pixels;

    private float Thickness(float pixels) => snaps ? MathF.Max(1, Snap(pixels)) : pixels;

    private Vector2 ToPixel(Vector2 local)
    {
        Vector2 point = Vector2.Transform(local, toScreen);
        return new Vector2(point.X, screen.Height - point.Y);
    }

    /// <summary>To the screen, from the local space turned y down and enlarged by that much.</summary>
    private SKMatrix MatrixFor(Vector2 enlarged) => new(
        toScreen.M11 / enlarged.X, -toScreen.M21 / enlarged.Y, toScreen.M31,
        -toScreen.M12 / enlarged.X, toScreen.M22 / enlarged.Y, screen.Height - toScreen.M32,
        0, 0, 1);
}
