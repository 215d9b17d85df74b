using System.Text.RegularExpressions;

namespace Orvalis.Bench.Cross;

/// <summary>Something that does not agree, and the steps that led to it.</summary>
public sealed partial record CrossFault(string Text, IReadOnlyList<string> Steps)
{
    public const string Separator = " > ";

    /// <summary>The same for all faults of one kind, whichever structure or view they were met with.</summary>
    public string Kind => Details().Replace(Text, "…");

    public string Story => string.Join(Separator, Steps);

    [GeneratedRegex("\"[^\"]*\"|[0-9]+")]
    private static partial Regex Details();
}
