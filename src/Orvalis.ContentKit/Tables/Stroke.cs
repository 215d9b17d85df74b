/*
 * Reads one stroke and checks that its kind suits the shape. Kind comes first, because it decides
 * which cells are read and how: "value" may name shapes, hold a vector or hold a colour, and
 * "data" gives ellipsoids only to the kinds that work within a region. What a kind does not use
 * stays empty or zero. CoverAt needs that region, so it may be called only for strokes that have
 * read ellipsoids.
 */
namespace Orvalis.ContentKit.Tables;

/// <summary>One line of sculpt.tsv as it applies to one shape: hand work on top of the measured figures.</summary>
internal sealed class Stroke
{
    private const float RegionBlend = 0.05f;

    private readonly Field? region;

    public Stroke(TableRow source, ShapeRow shape, BodyTables body)
    {
        Source = source;
        Kind = source.Choice<StrokeKind>("stroke");
        if (!WorksOn(shape.Kind))
        {
            throw source.Error($"\"{source["stroke"]}\" does not work on a {shape.Source["shape"]} such as \"{shape.Id}\"");
        }

        // A "within" stroke has two forms: with "data" it takes ellipsoids, and without it the
        // shapes named in "value".
        bool usesShapes = Kind is StrokeKind.Join or StrokeKind.Yield or StrokeKind.Furrows
            || (Kind == StrokeKind.Within && source["data"].Length == 0);
        bool needsAmount = !usesShapes && Kind is not (StrokeKind.Bare or StrokeKind.Drag or StrokeKind.Within);
        Tools = usesShapes ? ShapeUse.ReadAll(source, "value", body) : [];
        if (usesShapes && Tools.Length == 0)
        {
            throw source.Error("\"value\" must name a shape");
        }

        Amount = source.Number("amount", needsAmount ? null : 0);
        Edge = source.Number("edge", 1);
        // CoverAt divides by the edge, so 0 is refused for all kinds. Swell and grow need an
        // amount too, but theirs may be 0 or negative.
        if (Edge <= 0 || (Amount <= 0 && needsAmount && Kind is not (StrokeKind.Swell or StrokeKind.Grow)))
        {
            throw source.Error("\"amount\" and \"edge\" must be above 0");
        }

        Vector = Kind is StrokeKind.Drag or StrokeKind.Locks
            ? new Vector3(source.ParseNumbers(source["value"], "value", 3))
            : default;
        Colour = Kind == StrokeKind.Paint ? LinearColour.Parse(source, "value") : default;
        // A kind left off this list must have ellipsoids in "data", or the parse fails.
        if (!usesShapes
            && Kind is not (StrokeKind.Waves or StrokeKind.Locks or StrokeKind.Bare or StrokeKind.Grow or StrokeKind.Hollow
                or StrokeKind.Trim or StrokeKind.Prune or StrokeKind.Fill))
        {
            Stored = EllipsoidList.Parse(source, "data");
            Ellipsoids = shape.IsOnBothSides ? Stored.OnBothSides() : Stored;
            region = Ellipsoids.ToField(RegionBlend);
        }
    }

    public TableRow Source { get; }

    public StrokeKind Kind { get; }

    public float Amount { get; }

    public float Edge { get; }

    /// <summary>The way of a drag; for locks their length, rise and stray.</summary>
    public Vector3 Vector { get; }

    public Vector3 Colour { get; }

    /// <summary>The other shapes that the stroke works with.</summary>
    public ShapeUse[] Tools { get; }

    /// <summary>The ellipsoids as written.</summary>
    public EllipsoidList Stored { get; } = new([], []);

    /// <summary>With their mirror images, where the shape stands on both sides.</summary>
    public EllipsoidList Ellipsoids { get; } = new([], []);

    /// <summary>1 inside the stroke's ellipsoids, 0 outside, with a soft edge between.</summary>
    public float CoverAt(Vector3 point)
    {
        // The soft edge is as wide as Edge and centred where the field is 0. With an edge of 2,
        // field values of -1, 0 and 1 give 1, 0.5 and 0; at 0.5 the depth is 0.25, which the
        // smoothing curve lowers to about 0.16.
        float depth = Math.Clamp(0.5f - region!.At(point) / Edge, 0, 1);
        return depth * depth * (3 - 2 * depth);
    }

    /// <summary>
    /// Kinds that are not named here, such as add, join or swell, fall to the last case, which
    /// shuts out parts as well as sheets and tubes.
    /// </summary>
    private bool WorksOn(ShapeKind shape) => Kind switch
    {
        StrokeKind.Paint or StrokeKind.Bare => true,
        StrokeKind.Locks => shape == ShapeKind.Sheet,
        StrokeKind.Waves or StrokeKind.Furrows => shape == ShapeKind.Mass,
        StrokeKind.Carve or StrokeKind.Yield or StrokeKind.Smooth or StrokeKind.Detail or StrokeKind.Magnify
            or StrokeKind.Trim or StrokeKind.Prune or StrokeKind.Fill =>
            shape is not (ShapeKind.Sheet or ShapeKind.Tube),
        _ => shape is ShapeKind.Solid or ShapeKind.Mass or ShapeKind.Skin,
    };
}
