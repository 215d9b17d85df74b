namespace Orvalis.App;

/// <summary>The colour table. Interface code holds no colour values: it names a colour and asks here.</summary>
public sealed class ColorManager : Component
{
    public const string TablePath = "universal_assets/colours";
    public const string ErrorID = "error";

    private static readonly Color LastResort = new(0.5f, 0.5f, 0.5f);

    private readonly Dictionary<string, Color> colorsDict = [];

    /// <summary>Made on first use, since any component may ask for a colour at its own creation.</summary>
    public static ColorManager instance
    {
        get => field.OrNull() ?? new SceneObject("ColorManager").Add<ColorManager>();
        private set;
    }

    public List<KestruneColor> colors { get; } = [];

    /// <summary>Whether the text is a table that has the "error" colour, has no broken line and was not cut off.</summary>
    public static bool IsWholeTable(string text)
    {
        List<KestruneColor> entries = [.. ParseTable(text)];
        return text.EndsWith('\n') && entries.Count == Rows(text).Count() && entries.Exists(entry => entry.id == ErrorID);
    }

    /// <summary>Reads a header, then an ID and RRGGBBAA from each line. A broken line is logged and left out.</summary>
    public static IEnumerable<KestruneColor> ParseTable(string text)
    {
        foreach (string line in Rows(text))
        {
            if (line.Split('\t') is [var id, var digits, ..] && Color.TryParse(digits, out Color color))
            {
                yield return new KestruneColor(id, color);
            }
            else
            {
                Log.Warning($"{TablePath}: this line holds no colour: {line}");
            }
        }
    }

    /// <summary>Rebuilds the lookup from <see cref="colors"/>. Of two entries with one ID the first counts.</summary>
    public void Init()
    {
        colorsDict.Clear();
        colors.ForEach(entry => colorsDict.TryAdd(entry.id, entry.color));
    }

    /// <summary>An ID that the table lacks gives the "error" colour.</summary>
    public Color GetColor(string? id)
    {
        if (id is not null && colorsDict.TryGetValue(id, out Color color))
        {
            return color;
        }

        Log.Once(LogLevel.Warning, $"The colour table has no \"{id}\".");
        return colorsDict.GetValueOrDefault(ErrorID, LastResort);
    }

    protected override void OnAttached()
    {
        instance = this;
        colors.AddRange(ParseTable(Resources.LoadText(TablePath) ?? ""));
        Init();
    }

    private static IEnumerable<string> Rows(string text) => text
        .Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
        .Where(line => !line.StartsWith('#'))
        .Skip(1);
}
