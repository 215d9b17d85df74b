using Stage;

namespace Orvalis.ContentKit.Landmarks;

/// <summary>The tables that name and define the landmarks. It also gives each landmark its colour.</summary>
internal sealed class LandmarkTexts
{
    /// <summary>Summed over the channels; the application takes colours within 35 for the same.</summary>
    private const int LeastDifference = 60;

    private const int MostInAView = 40;

    private static readonly Color[] Palette = MakePalette();

    private readonly OrderedDictionary<string, TableRow> rows = [];
    private readonly Dictionary<string, Landmark> used = [];

    public LandmarkTexts(IEnumerable<Table> tables)
    {
        foreach (TableRow row in tables.SelectMany(table => table.Rows).Where(row => !rows.TryAdd(row.Word("landmark"), row)))
        {
            throw row.Error($"\"{row["landmark"]}\" has texts already");
        }
    }

    /// <summary>The landmarks that the lines name, in their order. No two of them have similar colours.</summary>
    public List<Landmark> Of(IEnumerable<TableRow> lines)
    {
        List<TableRow> firsts = [.. lines.DistinctBy(line => line["landmark"])];
        List<Landmark> landmarks = [];
        foreach (TableRow line in firsts)
        {
            string key = line.Word("landmark");
            TableRow texts = rows.GetValueOrDefault(key) ?? throw line.Error($"no table of texts has \"{key}\"");
            Landmark landmark = used.GetValueOrDefault(key) ?? new Landmark(
                key, texts, landmarks.Count < MostInAView ? Palette[landmarks.Count] : throw line.Error("too many for one view"));
            landmarks.Add(used[key] = landmarks.Exists(other => other.Colour == landmark.Colour)
                ? throw line.Error($"\"{key}\" belongs to another bone")
                : landmark);
        }

        return landmarks;
    }

    public void RequireAllUsed()
    {
        if (rows.FirstOrDefault(row => !used.ContainsKey(row.Key)).Value is { } unused)
        {
            throw unused.Error($"\"{unused["landmark"]}\" lies on no bone");
        }
    }

    // Hues follow the golden angle, so that neighbours in a table differ most. All are dark enough to stand out on bone,
    // and multiples of five, to which a tap is rounded.
    private static Color[] MakePalette()
    {
        List<Vector3> keys = [];
        for (int step = 0; keys.Count < MostInAView; step++)
        {
            float hue = (0.58f + step * 0.381966f) % 1 * 6;
            Vector3 pure = Vector3.Clamp(
                new Vector3(MathF.Abs(hue - 3) - 1, 2 - MathF.Abs(hue - 2), 2 - MathF.Abs(hue - 4)), Vector3.Zero, Vector3.One);
            float brightest = (240 - 55 * pure.Y) * (1 - 0.13f * (step % 3)), darkest = 15 + 22 * (step % 4);
            Vector3 key = Vector3.Round((new Vector3(darkest) + pure * (brightest - darkest)) / 5) * 5;
            if (keys.TrueForAll(other => Vector3.Sum(Vector3.Abs(key - other)) >= LeastDifference))
            {
                keys.Add(key);
            }
        }

        return [.. keys.Select(key => Color.FromBytes((int)key.X, (int)key.Y, (int)key.Z))];
    }
}
