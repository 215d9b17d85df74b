namespace Orvalis.ContentKit.Attachments;

/// <summary>The arteries, or the nerves, of a muscle.</summary>
/// <param name="Trunks">The parents of those of its branches that the body lacks. They are never shown as its own.</param>
internal sealed record Supply(SceneRow[] Own, SceneRow[] Trunks)
{
    public static Supply In(TableRow line, string ownColumn, string trunkColumn, string system, Sides sides)
    {
        var supply = new Supply(sides.In(line, ownColumn), sides.In(line, trunkColumn));
        if (supply.Own.Concat(supply.Trunks).FirstOrDefault(row => !row.Systems.Contains(system)) is { } stranger)
        {
            throw line.Error($"\"{stranger.DisplayName}\" is not one of the {ownColumn}");
        }

        return supply.Own.Length + supply.Trunks.Length > 0 ? supply : throw line.Error($"the muscle has no {ownColumn}");
    }

    public static Supply Of(IEnumerable<Supply> parts)
    {
        SceneRow[] own = [.. parts.SelectMany(part => part.Own).Distinct()];
        return new Supply(own, [.. parts.SelectMany(part => part.Trunks).Except(own)]);
    }

    public Supply Opposite(Sides sides) => new([.. Own.Select(sides.Opposite)], [.. Trunks.Select(sides.Opposite)]);

    /// <summary>The key of the text that says what is to be seen.</summary>
    public string PromptFor(string what) => $"supply_{what}_{(Trunks.Length == 0 ? "own" : Own.Length == 0 ? "trunks" : "both")}";
}
