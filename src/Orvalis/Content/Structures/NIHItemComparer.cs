using System.Globalization;

namespace Orvalis.Content;

/// <summary>Orders diseases by their position when both have one, else by name as the current language sorts.</summary>
public sealed class NIHItemComparer : IComparer<NIHItem>
{
    private readonly CompareInfo names = Languages.CultureOf(LocalizationManager.Language).CompareInfo;

    public int Compare(NIHItem? x, NIHItem? y) =>
        x is { sort: > 0 } && y is { sort: > 0 }
            ? x.sort.CompareTo(y.sort)
            : names.Compare(x?.disease, y?.disease, CompareOptions.None);
}
