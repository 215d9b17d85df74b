namespace Orvalis.Anatomy;

/// <summary>What the content pack says about the neighbours of structures, which it names in full.</summary>
public sealed class RadiusBlastTables
{
    public const string RingsPath = "tables/radius-rings";
    public const string ListsPath = "tables/radius-lists";
    public const string PartnersPath = "tables/radius-partners";
    public const string CompanionsPath = "tables/isolated-with";
    public const string CoatsPath = "tables/organ-coats";

    /// <summary>The names of the three lists in their table.</summary>
    public const string FirstPress = "first-press", Completion = "completion", SearchException = "search-exception";

    public RadiusBlastTables()
    {
        radiusBlastDict = Rows(RingsPath, columns: 4)
            .OrderBy(row => Numbers.ParseOr(row[2], 0))
            .GroupBy(row => row[1], row => row[3])
            .ToDictionary(group => group.Key, group => group.ToList());

        ILookup<string, string> lists = Rows(ListsPath, columns: 2).ToLookup(row => row[0], row => row[1]);
        radiusBlastFirstClickParentCompletionList = [.. lists[FirstPress]];
        radiusBlastParentCompletionList = [.. lists[Completion]];
        parentSearchExceptionList = [.. lists[SearchException]];

        foreach (string[] row in Rows(PartnersPath, columns: 2))
        {
            Array.ForEach(Names(row[0]), structure => radiusBlastAutoOnDict[structure] = Names(row[1]));
        }

        Companions = Rows(CompanionsPath, columns: 2).ToDictionary(row => row[0], row => Names(row[1]));
        foreach (string[] row in Rows(CoatsPath, columns: 2))
        {
            Array.ForEach(Names(row[0]), coat => Coats[coat] = Names(row[1]));
        }
    }

    /// <summary>The rings of each group, innermost first; a ring is one name or several joined by "|".</summary>
    public Dictionary<string, List<string>> radiusBlastDict { get; }

    /// <summary>Groups that the first press on any of their parts shows whole.</summary>
    public HashSet<string> radiusBlastFirstClickParentCompletionList { get; }

    /// <summary>Groups that are shown whole as soon as a ring reveals one of their parts.</summary>
    public HashSet<string> radiusBlastParentCompletionList { get; }

    /// <summary>The partners of a bone or a ligament, in the order in which they are shown.</summary>
    public Dictionary<string, string[]> radiusBlastAutoOnDict { get; } = [];

    /// <summary>What belongs to a group but is listed elsewhere, so that the group alone would be no whole.</summary>
    public Dictionary<string, string[]> Companions { get; }

    /// <summary>The organs that a capsule or a membrane lies around.</summary>
    public Dictionary<string, string[]> Coats { get; } = [];

    /// <summary>IDs, not names.</summary>
    public HashSet<string> parentSearchExceptionList { get; }

    public static string[] Names(string joined) =>
        joined.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    private static IEnumerable<string[]> Rows(string path, int columns)
    {
        if (Resources.LoadText(path) is not { } text)
        {
            Log.Error($"The table \"{path}\" is missing; fewer neighbours can be shown.");
            return [];
        }

        return text.Split('\n', StringSplitOptions.TrimEntries)
            .Skip(1)
            .Select(line => line.Split('\t'))
            .Where(row => row.Length >= columns);
    }
}
