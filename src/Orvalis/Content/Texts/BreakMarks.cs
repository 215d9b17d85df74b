namespace Orvalis.Content;

/// <summary>The marks that stand for a line break in a record's text, as translators have spelt them.</summary>
public static class BreakMarks
{
    private static readonly string[] Spellings = ["[br]", "[Br]", "［br］", "［Br］"];

    public static string ToLines(string text) => Spellings.Aggregate(text, (soFar, mark) => soFar.Replace(mark, "\n"));
}
