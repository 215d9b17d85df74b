using System.Globalization;
using System.Text.Json.Nodes;

namespace Orvalis.Views;

/// <summary>Reads a movie's subtitle file and answers what is current at a moment.</summary>
public sealed class SubtitlesManager
{
    /// <summary>Each becomes an object on the screen.</summary>
    private const int MostAdditionalTexts = 1000;

    private const int LongestText = 1000;

    /// <summary>By their index, which may have gaps. None before the first file and after <see cref="ClearData"/>.</summary>
    public SortedDictionary<int, SubtitleObject>? SubtitleData { get; private set; }

    public List<AdditionalTextObject>? AdditionalTextData { get; private set; }

    /// <summary>
    /// Reads "hours:minutes:seconds,milliseconds". The parts count from the front, even where there are only two.
    /// </summary>
    /// <exception cref="FormatException">It has another form.</exception>
    public static float CalculateTime(string time)
    {
        string[] parts = time.Split(':');
        return parts[^1].Split(',') is [var seconds, var milliseconds, ..]
            ? Whole(seconds) + Whole(milliseconds) / 1000f + parts[..^1].Zip([3600f, 60f], (part, unit) => Whole(part) * unit)
                .Sum()
            : throw new FormatException($"The time \"{time}\" has no milliseconds.");
    }

    /// <summary>A wrong entry ends the reading; those before it stay.</summary>
    /// <returns>Whether all of it could be read.</returns>
    public bool ReadSubtitles(string text)
    {
        (SubtitleData, AdditionalTextData) = ([], []);
        try
        {
            JsonNode document = Json.Parse(text, "subtitles") ?? throw new FormatException("It is no JSON document.");
            foreach (JsonNode? entry in document.Member("subtitleData").Member("content").Elements())
            {
                Read(entry, SubtitleData, AdditionalTextData);
            }

            return true;
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            Log.Error($"Something went wrong when parsing JSON subtitle data.\n{error.Message}\n{error.StackTrace}");
            return false;
        }
    }

    public string GetCurrentSubtitle(float time) => GetCurrentSubtitleObj(time)?.Text ?? "";

    public SubtitleObject? GetCurrentSubtitleObj(float time) =>
        SubtitleData?.Values.FirstOrDefault(line => line.IsCurrentAt(time));

    /// <summary>None rather than an empty list.</summary>
    public List<AdditionalTextObject>? GetCurrentAdditionalText(float time) =>
        AdditionalTextData?.FindAll(text => text.IsCurrentAt(time)) is { Count: > 0 } current ? current : null;

    public void ClearData() => (SubtitleData, AdditionalTextData) = (null, null);

    private static void Read(JsonNode? entry, SortedDictionary<int, SubtitleObject> lines, List<AdditionalTextObject> texts)
    {
        if (entry.Member("timestamp").Text()?.Split(' ') is not [var from, _, var to, ..])
        {
            throw new FormatException("A timestamp lacks its start or its end.");
        }

        (float start, float end, string text) = (CalculateTime(from), CalculateTime(to), entry.Member("text").Text() ?? "");
        if (text.Length > LongestText || texts.Count > MostAdditionalTexts)
        {
            throw new FormatException("There is too much text.");
        }

        if (text.StartsWith('{'))
        {
            texts.Add(AdditionalTextOf(text, start, end));
        }
        else
        {
            int index = Whole(entry.Member("index").Text() ?? "");
            lines[index >= 1 ? index : throw new FormatException("Lines are counted from 1.")] = new(text, start, end);
        }
    }

    private static AdditionalTextObject AdditionalTextOf(string text, float start, float end) =>
        text.Split('}') is [var attributes, var shown, ..]
            ? attributes[1..].Split('|').Aggregate(new AdditionalTextObject(shown.Replace("[br]", "\n"), start, end), With)
            : throw new FormatException("The attributes of a text are not closed.");

    private static AdditionalTextObject With(AdditionalTextObject text, string attribute)
    {
        bool Begins(string word) => attribute.StartsWith(word, StringComparison.Ordinal);
        if (!Begins("pos") && !Begins("col"))
        {
            return Begins("bold") || Begins("title") ? text with { TextType = attribute } : text;
        }

        if (attribute[Math.Min(4, attribute.Length)..].Split(',') is not [var first, var second, var third, [.. var fourth, _],
            ..])
        {
            throw new FormatException($"\"{attribute}\" has fewer than four values.");
        }

        (float a, float b, float c, float d) = (Fraction(first), Fraction(second), Fraction(third), Fraction(fourth));
        return Begins("pos") ? text with { pos = new(a, b), boxSizing = new(c, d) } : text with { textColor = new(a, b, c, d) };
    }

    private static int Whole(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    private static float Fraction(string text) =>
        float.Parse(text, CultureInfo.InvariantCulture) is var number && float.IsFinite(number)
        ? number
        : throw new FormatException($"\"{text}\" is no number.");
}
