namespace Orvalis.ContentKit.Tables;

/// <summary>One line of body.tsv, read and checked. Only the figures of its own kind of shape are filled.</summary>
internal sealed class ShapeRow
{
    private const string Data = "data";

    public ShapeRow(TableRow source)
    {
        Source = source;
        Id = source.Required("id");
        Kind = source.Choice<ShapeKind>("shape");
        Sex = source.Choice<Sex>("sex");
        string side = source.OneOf("side", "mid", "left", "right", "pair", "both");
        (IsPair, IsOnBothSides) = (side == "pair", side == "both");
        Cell = Positive("cell", Kind == ShapeKind.Mass ? 2.5f : null);
        Tolerance = Positive("tolerance", 0.5f);
        Blend = Kind is ShapeKind.Solid or ShapeKind.Mass or ShapeKind.Skin ? Positive("blend") : source.Number("blend", 0);
        Folds = ReadFolds();
        FibreLines = Array.ConvertAll(source.List("fibre"), line => source.ParsePoints(line, "fibre"));
        Tendons = Array.ConvertAll(source.List("tendon", ' '), ReadSpan);
        Require(FibreLines.All(line => line.Length >= 2 && line.Length == FibreLines[0].Length),
            "the lines in \"fibre\" need the same number of points, at least 2");
        Require(FibreLines.Length > 0 || Kind == ShapeKind.Sheet || System != "muscular",
            "a muscle needs a line of pull in \"fibre\"");
        ReadData();
    }

    public TableRow Source { get; }

    public string Id { get; }

    public string Name => Source["name"];

    public string System => Source["system"];

    public ShapeKind Kind { get; }

    public Sex Sex { get; }

    /// <summary>Stored for the left side; the scene shows its mirror image as the right one.</summary>
    public bool IsPair { get; }

    /// <summary>One structure whose figures all stand mirrored in it as well.</summary>
    public bool IsOnBothSides { get; }

    public float Blend { get; }

    public float Cell { get; }

    public float Tolerance { get; }

    public Folds? Folds { get; }

    /// <summary>One line of pull from origin to insertion, or several side by side for a muscle that fans out.</summary>
    public Vector3[][] FibreLines { get; }

    /// <summary>The white stretches along the fibres, from 0 to 1.</summary>
    public (float From, float To)[] Tendons { get; }

    public EllipsoidList? Ellipsoids { get; private set; }

    public Vector3[] Seeds { get; private set; } = [];

    /// <summary>Nets, their rows from origin to insertion, and their points with the thickness in W.</summary>
    public Vector4[][][] Nets { get; private set; } = [];

    public TubePoint[][] Strings { get; private set; } = [];

    /// <summary>For a part, the mass that it is a share of.</summary>
    public ShapeRow? Mass { get; set; }

    /// <summary>For a solid or mass without figures of its own, the shapes that it starts from.</summary>
    public ShapeUse[] Origins { get; set; } = [];

    /// <summary>The shapes whose meshes must be made before this one's.</summary>
    public IEnumerable<ShapeRow> Needs =>
        Origins.Concat(Strokes.SelectMany(stroke => stroke.Tools)).Select(use => use.Shape).Concat(Mass?.Needs ?? []);

    public List<ShapeRow> Parts { get; } = [];

    /// <summary>What sculpt.tsv does to the shape, in order.</summary>
    public List<Stroke> Strokes { get; } = [];

    public IEnumerable<Stroke> StrokesOf(StrokeKind kind) => Strokes.Where(stroke => stroke.Kind == kind);

    private void ReadData()
    {
        if (Kind is ShapeKind.Solid or ShapeKind.Mass && Source["of"].Length > 0)
        {
            Require(Source[Data].Length == 0, "a solid has either figures in \"data\" or shapes in \"of\"");
            return;
        }

        string data = Source.Required(Data);
        switch (Kind)
        {
            case ShapeKind.Part:
                Seeds = Source.ParsePoints(data, Data);
                break;
            case ShapeKind.Sheet:
                Nets = Array.ConvertAll(data.Split("||"), ReadNet);
                break;
            case ShapeKind.Tube:
                Require(Cell >= 3, "a tube needs at least 3 sides in \"cell\"");
                Strings = Array.ConvertAll(data.Split('|'), ReadString);
                break;
            default:
                EllipsoidList stored = EllipsoidList.Parse(Source, Data);
                Ellipsoids = IsOnBothSides ? stored.OnBothSides() : stored;
                break;
        }
    }

    private Vector4[][] ReadNet(string text)
    {
        Vector4[][] net = Array.ConvertAll(text.Split('|'),
            row => Array.ConvertAll(row.Split(';'), point => new Vector4(Source.ParseNumbers(point, Data, 4))));
        Require(net.Length >= 2 && net[0].Length >= 2, "a net needs at least 2 rows of 2 points");
        Require(net.All(row => row.Length == net[0].Length), "the rows of a net must have the same number of points");
        return net;
    }

    private TubePoint[] ReadString(string text)
    {
        TubePoint[] points = Array.ConvertAll(text.Split(';'), point => TubePoint.From(Source.ParseNumbers(point, Data, 4, 8)));
        Require(points.Any(point => point.Centre != points[0].Centre), "a string needs at least 2 different points");
        Require(points.All(point => point.Radii is { X: >= 0, Y: >= 0 }), "a radius is below 0");
        return points;
    }

    private Folds? ReadFolds()
    {
        if (Source["folds"].Length == 0)
        {
            return null;
        }

        float[] n = Source.ParseNumbers(Source["folds"], "folds", 5);
        var folds = new Folds(n[0], n[1], new Vector2(n[2], n[3]), n[4]);
        Require(folds.Period > 0, "folds need a period");
        return folds;
    }

    private (float From, float To) ReadSpan(string text)
    {
        float[] ends = Source.ParseNumbers(text.Replace('-', ' '), "tendon", 2);
        Require(ends[0] < ends[1], $"the tendon \"{text}\" ends before it begins");
        return (ends[0] / 100, ends[1] / 100);
    }

    private float Positive(string column, float? whenEmpty = null) =>
        Source.Number(column, whenEmpty) is > 0 and var number ? number : throw Source.Error($"\"{column}\" must be above 0");

    private void Require(bool holds, string otherwise)
    {
        if (!holds)
        {
            throw Source.Error(otherwise);
        }
    }
}
