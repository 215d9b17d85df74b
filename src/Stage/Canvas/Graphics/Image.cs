namespace Stage.Canvas;

public enum FillMethod
{
    /// <summary>Clockwise from the top.</summary>
    Radial,
    RadialCounterClockwise,
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,
}

/// <summary>
/// A sprite in its colour or, without one, a plain panel. Either may have round corners, a border and a shadow.
/// </summary>
public class Image : Graphic, ILayoutSource
{
    public Sprite? Sprite
    {
        get;
        set => SetLayout(ref field, value);
    }

    /// <summary>Shows a bitmap whole and undistorted. Vector sprites always are.</summary>
    public bool PreservesAspect
    {
        get;
        set => SetLook(ref field, value);
    }

    public CornerRadii Radii
    {
        get;
        set => SetLook(ref field, value);
    }

    /// <summary>The border lies inside the rectangle and is at least one pixel wide.</summary>
    public float BorderWidth
    {
        get;
        set => SetLook(ref field, value);
    }

    public Color BorderColor
    {
        get;
        set => SetLook(ref field, value);
    } = Color.Black;

    /// <summary>Leaves the inside empty and draws the border in <see cref="Graphic.Color"/>.</summary>
    public bool IsOutline
    {
        get;
        set => SetLook(ref field, value);
    }

    /// <summary>It fades with the alpha of <see cref="Graphic.Color"/>.</summary>
    public Shadow Shadow
    {
        get;
        set => SetLook(ref field, value);
    }

    /// <summary>The share that shows, from 0 to 1.</summary>
    public float FillAmount
    {
        get;
        set => SetLook(ref field, Maths.Clamp01(value));
    } = 1;

    public FillMethod FillMethod
    {
        get;
        set => SetLook(ref field, value);
    }

    private float UnitsPerSpritePixel =>
        (Rect.Canvas?.ReferencePixelsPerUnit ?? Sprite.UsualPixelsPerUnit) / (Sprite?.PixelsPerUnit ?? Sprite.UsualPixelsPerUnit);

    public LayoutSize Measure(Axis axis)
    {
        if (Sprite is null)
        {
            return default;
        }

        return new LayoutSize(0, (Sprite.IsSliced ? Sprite.Border.Sum(axis) : Sprite.Size[(int)axis]) * UnitsPerSpritePixel);
    }

    protected override void Paint(Painter painter)
    {
        Rect area = ShownArea();
        if (FillAmount == 0)
        {
            return;
        }

        if (FillAmount < 1)
        {
            ClipToFill(painter, area);
        }

        if (IsOutline)
        {
            painter.DrawBorder(area, Color, BorderWidth, Radii);
            return;
        }

        painter.DrawShadow(area, Radii, Shadow with { Color = Shadow.Color.WithAlpha(Shadow.Color.A * Color.A) });
        if (Sprite is null)
        {
            painter.Fill(area, Color, Radii);
        }
        else
        {
            painter.DrawSprite(Sprite, area, Color, Radii, UnitsPerSpritePixel);
        }

        painter.DrawBorder(area, BorderColor, BorderWidth, Radii);
    }

    private Rect ShownArea()
    {
        Rect area = Rect.LocalRect;
        if (Sprite is null || !(PreservesAspect || Sprite.IsVector))
        {
            return area;
        }

        Vector2 size = Sprite.Size * MathF.Min(area.Width / Sprite.Size.X, area.Height / Sprite.Size.Y);
        return Stage.Rect.Between(area.Center - size / 2, area.Center + size / 2);
    }

    private void ClipToFill(Painter painter, Rect area)
    {
        if (FillMethod is FillMethod.Radial or FillMethod.RadialCounterClockwise)
        {
            painter.ClipToSector(area, FillAmount * (FillMethod == FillMethod.Radial ? 360 : -360));
            return;
        }

        Vector2 part = area.Size * FillAmount;
        painter.ClipTo(FillMethod switch
        {
            FillMethod.FromLeft => area with { Width = part.X },
            FillMethod.FromRight => area with { X = area.Max.X - part.X, Width = part.X },
            FillMethod.FromBottom => area with { Height = part.Y },
            _ => area with { Y = area.Max.Y - part.Y, Height = part.Y },
        });
    }
}
