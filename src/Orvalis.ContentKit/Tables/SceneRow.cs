namespace Orvalis.ContentKit.Tables;

/// <summary>One object of the default scene, as a line of scene.tsv describes it.</summary>
public sealed class SceneRow
{
    private const string MirrorSuffix = ":mirror";

    private readonly List<SceneRow> children = [];

    internal SceneRow(TableRow source, SceneRow? parent)
    {
        Source = source;
        Parent = parent;
        parent?.children.Add(this);
        Name = source.Required("full object name");
        Kind = source.Choice<SceneRowKind>("kind");
        Sex = source.Choice<Sex>("gender");
        Id = Kind is SceneRowKind.Root or SceneRowKind.Helper ? "" : source.Required("ID");
        IsMirrored = source["shape"].EndsWith(MirrorSuffix, StringComparison.Ordinal);
        Shape = IsMirrored ? source["shape"][..^MirrorSuffix.Length] : source["shape"];
        HasRecord = Id.Length > 0;
        foreach (string flag in source.List("flags", ';'))
        {
            ReadFlag(flag);
        }
    }

    /// <summary>The line itself, to report errors with.</summary>
    public TableRow Source { get; }

    public SceneRow? Parent { get; }

    public IReadOnlyList<SceneRow> Children => children;

    /// <summary>The full object name, such as "Femur (thigh), L#male~000854".</summary>
    public string Name { get; }

    /// <summary>The name without carets, tags and ID.</summary>
    public string DisplayName => Name.Split('#')[0].TrimStart('^');

    /// <summary>Empty for the root and for helpers.</summary>
    public string Id { get; }

    public SceneRowKind Kind { get; }

    public Sex Sex { get; }

    /// <summary>The id of a row of body.tsv; empty for an object without a mesh.</summary>
    public string Shape { get; }

    public bool HasShape => Shape.Length > 0;

    public bool IsMirrored { get; }

    /// <summary>The same structure in the other sex, or empty.</summary>
    public string CounterpartId => Source["counterpart ID"];

    /// <summary>What only this sex has, and shows when the other one's structure of that ID did; or empty.</summary>
    public string AppearsWithId { get; private set; } = "";

    /// <summary>The IDs of all that appears with this structure when the body is switched.</summary>
    public List<string> Companions { get; } = [];

    /// <summary>The same structure under a second system, or empty.</summary>
    public string TwinId => Source["twin ID"];

    /// <summary>Of two copies the one that is painted, and cut into slices.</summary>
    public bool IsFirstCopy => TwinId == "" || string.CompareOrdinal(Id, TwinId) < 0;

    public string[] Systems => Source.List("systems");

    public string[] Regions => Source.List("regions");

    /// <summary>Empty, "own", or the name of a list whose members are shown and hidden together.</summary>
    public string VisibilityGroup => Source["visibility group"];

    public string MaterialKind => Source["material kind"];

    public string MaterialName => Source["material name"];

    public bool HasRecord { get; private set; }

    public bool IsUniqueToGender { get; private set; }

    public bool IsTransparent { get; private set; }

    public int Layer { get; private set; }

    /// <summary>Millimetres by which the shape's surface is moved outwards.</summary>
    public float Grow { get; private set; }

    /// <summary>When not empty, the object takes only the share of its shape's surface that is nearest to these points.</summary>
    public IReadOnlyList<Vector3> Seeds { get; private set; } = [];

    /// <summary>When given, the object takes the share of its shape's surface that lies in these ellipsoids.</summary>
    internal EllipsoidList? Room { get; private set; }

    /// <summary>Whether it shares the surface of its shape with other objects.</summary>
    public bool IsRegion => Seeds.Count > 0 || Room is not null;

    /// <summary>This object and all below it, parents first.</summary>
    public IEnumerable<SceneRow> Subtree() => children.SelectMany(child => child.Subtree()).Prepend(this);

    public override string ToString() => Name;

    private void ReadFlag(string flag)
    {
        switch (flag.Split('=', 2))
        {
            case ["no-record"]:
                HasRecord = false;
                break;
            case ["unique"]:
                IsUniqueToGender = true;
                break;
            case ["with", var id]:
                AppearsWithId = id;
                break;
            case ["transparent"]:
                IsTransparent = true;
                break;
            case ["layer", var layer]:
                Layer = (int)Source.ParseNumber(layer, "flags");
                break;
            case ["grow", var millimetres]:
                Grow = Source.ParseNumber(millimetres, "flags");
                break;
            case ["seed", var points]:
                Seeds = Source.ParsePoints(points, "flags", ',');
                break;
            case ["within", var ellipsoids]:
                Room = EllipsoidList.Parse(Source, "flags", ellipsoids, ',');
                break;
            default:
                throw Source.Error($"unknown flag \"{flag}\"");
        }
    }
}
