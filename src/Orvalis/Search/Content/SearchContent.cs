using System.Globalization;
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>A piece of content that searches can find. Whatever names the same piece is equal.</summary>
public sealed class SearchContent(string type, string system, string id) : IEquatable<SearchContent>
{
    private byte[]? sortKey;

    public string Type => type;

    public string System => system;

    public string ID => id;

    /// <summary>Looked up when it is not given.</summary>
    public string SortName
    {
        get => field ??= KestruneAsset.SortNameOf(type, id) ?? "";
        init;
    }

    /// <summary>For a structure: the ID of the one that it is a part of.</summary>
    public string? WholeID { get; init; }

    /// <summary>Where the sort name stands in the alphabet. Keys are compared many times as quickly as names.</summary>
    /// <param name="alphabet">Always that of the language in which the name is.</param>
    public byte[] SortKeyIn(CompareInfo alphabet) => sortKey ??= alphabet.GetSortKey(SortName).KeyData;

    public bool Equals(SearchContent? other) =>
        other is not null && id == other.ID && type == other.Type && system == other.System;

    public override bool Equals(object? other) => Equals(other as SearchContent);

    // Hardly an ID stands for more than one kind of content.
    public override int GetHashCode() => id.GetHashCode();
}
