using SkiaSharp;

namespace Stage.Canvas;

/// <summary>What masks and fills leave of the screen: a box, or a sector of it, within an outer area.</summary>
internal sealed record ClipArea
{
    private readonly ClipArea? outer;
    private readonly Box box;
    private readonly float? sweep;

    /// <param name="sweep">Degrees clockwise from the top.</param>
    public ClipArea(ClipArea? outer, Box box, float? sweep = null)
    {
        this.outer = outer;
        this.box = box;
        this.sweep = sweep;
        SKRect inside = sweep is null ? box.Inside : SKRect.Empty;
        Bounds = outer is null ? box.Bounds : SKRect.Intersect(outer.Bounds, box.Bounds);
        Inside = outer is null ? inside : SKRect.Intersect(outer.Inside, inside);
    }

    public SKRect Bounds { get; }

    /// <summary>What lies wholly in here needs no cutting.</summary>
    public SKRect Inside { get; }

    public void Apply(SKCanvas canvas)
    {
        outer?.Apply(canvas);
        canvas.Concat(box.Matrix);
        if (sweep is { } degrees)
        {
            using SKPath sector = Sector(degrees);
            canvas.ClipPath(sector, antialias: true);
        }
        else
        {
            using SKRoundRect shape = box.ToRoundRect();
            canvas.ClipRoundRect(shape, antialias: true);
        }

        canvas.ResetMatrix();
    }

    private SKPath Sector(float degrees)
    {
        using var path = new SKPathBuilder();
        path.MoveTo(box.Area.MidX, box.Area.MidY);
        path.ArcTo(SKRect.Inflate(box.Area, box.Area.Width, box.Area.Height), -90, degrees, forceMoveTo: false);
        path.Close();
        return path.Detach();
    }
}
