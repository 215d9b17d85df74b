namespace Orvalis.Content;

/// <summary>Tidies the pieces of a text that was split into lines or words.</summary>
public static class LineHelper
{
    /// <summary>The pieces without spaces and tabs at their ends; those of which nothing is left are dropped.</summary>
    [Promised]
    public static List<string> GetListWithoutEmpties(string[] lines) =>
        [.. lines.Select(line => line.Trim(' ', '\t')).Where(line => line.Length > 0)];
}
