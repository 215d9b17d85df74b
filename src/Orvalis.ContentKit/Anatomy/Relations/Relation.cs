using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>What lies where, as a row of relations.tsv says it; docs/body.md explains how each check reads.</summary>
internal sealed partial class Relation
{
    /// <summary>The checks that can go on from structure to structure: where each lies from the next.</summary>
    private static readonly string[] Orders = ["in front of", "behind", "above", "below", "left of", "right of",
        "lateral to", "medial to", "superficial to", "deep to"];

    private static readonly string[] Others = ["between # and", "through", "inside", "outside", "touches",
        "level with", "level with # to", "longer than", "larger than", "thicker than", "wider than"];

    public Relation(TableRow source)
    {
        (Source, Id, Statement) = (source, source.Required("id"), source.Required("statement"));
        Sex = source.Choice<Sex>("sex");

        List<string[]> things = [];
        string check = ThingPattern().Replace(source.Required("check"), thing =>
        {
            things.Add([.. NamePattern().Matches(thing.Value).Select(name => name.Groups[1].Value)]);
            return "#";
        });
        if (PlacePattern().Match(check) is { Success: true } place)
        {
            (IsNear, MarkPart, Mark) = (place.Groups[1].Value == "near", place.Groups[2].Value, things[^1]);
            things.RemoveAt(things.Count - 1);
            check = check[..place.Index];
        }

        if (LevelPattern().Match(check) is { Success: true } part)
        {
            (Part, check) = (part.Groups[1].Value, check[part.Length..]);
        }

        // "# behind #" and "# between # and #" both leave what stands between the first structure and the last.
        Verb = check is ['#', ' ', .. var middle, ' ', '#'] ? middle : "";
        if (Orders.FirstOrDefault(order => Verb.Split(" # ").All(word => word == order)) is { } chain)
        {
            Verb = chain;
        }
        else if (!Others.Contains(Verb) || (Part.Length > 0 && !Verb.StartsWith("level", StringComparison.Ordinal)))
        {
            throw source.Error($"the check \"{source["check"]}\" is not understood");
        }

        Things = things;
    }

    public TableRow Source { get; }

    public string Id { get; }

    public string Statement { get; }

    public Sex Sex { get; }

    public string Verb { get; }

    public bool IsOrder => Orders.Contains(Verb);

    /// <summary>The names of what the check speaks of, in its order; several that are joined by "+" count as one.</summary>
    public IReadOnlyList<string[]> Things { get; }

    /// <summary>"top", "bottom", "middle" or empty: what of the first structure is compared with a level.</summary>
    public string Part { get; } = "";

    /// <summary>The structure that says where the check is made, if it is not made everywhere.</summary>
    public string[]? Mark { get; }

    /// <summary>Whether all within reach of the mark counts, and not what lies at its height.</summary>
    public bool IsNear { get; }

    /// <inheritdoc cref="Part"/>
    public string MarkPart { get; } = "";

    [GeneratedRegex(@"\[[^]]+\](?: \+ \[[^]]+\])*")]
    private static partial Regex ThingPattern();

    [GeneratedRegex(@"\[([^]]+)\]")]
    private static partial Regex NamePattern();

    [GeneratedRegex(@" (at|near) (?:(top|bottom) of )?#$")]
    private static partial Regex PlacePattern();

    [GeneratedRegex(@"^(top|bottom|middle) of ")]
    private static partial Regex LevelPattern();
}
