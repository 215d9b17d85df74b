namespace Orvalis.Authoring.DevTools;

/// <summary>The text routines of a scanner of script files.</summary>
public static class StringHelper
{
    public const string numericalChars = "0123456789";
    public const string validNameChars = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ_";

    /// <summary>A carriage return is none.</summary>
    private const string Whitespace = " \t\n";

    [Promised]
    public static bool IsLetterChar(char c) => validNameChars.Contains(c);

    [Promised]
    public static bool IsWhitespace(char c) => Whitespace.Contains(c);

    [Promised]
    public static bool ContainsNumberChar(string str) => str.AsSpan().ContainsAny(numericalChars);

    /// <summary>Counts all that Unicode calls white space, and so does <see cref="GetEndingWhitespaceNum"/>.</summary>
    public static int GetStartingWhitespaceNum(string str) => str.Length - str.TrimStart().Length;

    [Promised]
    public static int GetEndingWhitespaceNum(string str) => str.Length - str.TrimEnd().Length;

    public static int GetStartingWhitespaceNumIncludingTabs(string str) => str.Length - str.TrimStart(' ', '\t').Length;

    /// <summary>The word around a place; on white space, or at -1, the one that follows directly.</summary>
    public static string GetWord(string str, int index)
    {
        int start = str.AsSpan(0, index + 1).LastIndexOfAny(Whitespace) + 1;
        int length = str.AsSpan(index + 1).IndexOfAny(Whitespace);
        return str[start..(length < 0 ? str.Length : index + 1 + length)];
    }

    public static char GetNextNonWhitespaceChar(string str, int startIndex) => GetNextNonWhitespaceChar(str, startIndex, out _);

    /// <summary>U+0000, at the index -1, when there is none.</summary>
    public static char GetNextNonWhitespaceChar(string str, int startIndex, out int index)
    {
        int ahead = str.AsSpan(Math.Min(startIndex, str.Length)).IndexOfAnyExcept(Whitespace);
        index = ahead < 0 ? -1 : startIndex + ahead;
        return index < 0 ? '\0' : str[index];
    }

    [Promised]
    public static string GetDataFromLines(string[] lines) => string.Join('\n', lines);

    /// <summary>A line feed at the very end begins no further line.</summary>
    public static string[] GetLinesFromData(string? data) => (data is [.. var lines, '\n'] ? lines : data ?? "").Split('\n');
}
