namespace Orvalis.Authoring.DevTools;

/// <summary>The order of the current culture; a missing text comes first.</summary>
[Promised]
public sealed class StringSortComparerEditor : IComparer<string?>
{
    public int Compare(string? a, string? b) => StringComparer.CurrentCulture.Compare(a, b);
}

/// <summary>Words with the places where they occur, by the word alone.</summary>
[Promised]
public sealed class WordSortComparerEditor : IComparer<KeyValuePair<string, List<KeyValuePair<int, int>>>>
{
    public int Compare(
        KeyValuePair<string, List<KeyValuePair<int, int>>> a, KeyValuePair<string, List<KeyValuePair<int, int>>> b) =>
        StringComparer.CurrentCulture.Compare(a.Key, b.Key);
}

/// <summary>By name, but with the names that sort before "A", such as "1st rib", at the end.</summary>
public sealed class StructureSortComparerEditor : IComparer<StructureJSON>
{
    public int Compare(StructureJSON? a, StructureJSON? b)
    {
        StringComparer order = StringComparer.CurrentCulture;
        (string? first, string? second) = (a?.fields.name, b?.fields.name);
        int byGroup = (order.Compare(first, "A") < 0).CompareTo(order.Compare(second, "A") < 0);
        return byGroup != 0 ? byGroup : order.Compare(first, second);
    }
}

/// <summary>By sort index, as a number. One that is missing, or no number, counts as 0.</summary>
[Promised]
public sealed class StructureSortAsianComparerEditor : IComparer<StructureJSON>
{
    public int Compare(StructureJSON? a, StructureJSON? b) => IndexOf(a).CompareTo(IndexOf(b));

    private static int IndexOf(StructureJSON? structure) =>
        int.TryParse(structure?.fields.alphabeticalSortIndex, CultureInfo.InvariantCulture, out int index) ? index : 0;
}
