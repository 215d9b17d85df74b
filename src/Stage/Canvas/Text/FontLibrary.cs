/*
 * Answers FaceFor from a cache by font and character; on a miss, Search tries the families of
 * FamiliesFor in order, then the system's own match, and at last the face used for a blank. The
 * private methods read and fill the shared tables without locking, so they must be reached through
 * FaceFor, which holds the gate. Search may call FaceFor again, which works because a Lock can be
 * entered anew by the thread that holds it.
 */
using SkiaSharp;

namespace Stage.Canvas;

/// <summary>
/// Finds, for each character, the best face that the system has. A family is opened when a character first needs it.
/// </summary>
internal static class FontLibrary
{
    /// <summary>
    /// From this weight on Face is asked for bold and thickens a typeface that is not bold itself;
    /// at 500 a regular one stays as it is.
    /// </summary>
    private const int BoldFrom = 600;

    /// <summary>Marks that Latin faces have too, but that Japanese and Chinese set in their own way.</summary>
    private const string SharedPunctuation = "‘’“”—…·";

    private static readonly string[] Sans = ["Noto Sans", "Segoe UI", "Helvetica Neue", "DejaVu Sans", "Arial"];
    private static readonly string[] Serif = ["Noto Serif", "Georgia", "DejaVu Serif", "Times New Roman"];
    private static readonly string[] Japanese = ["Noto Sans CJK JP", "Noto Sans JP", "Hiragino Sans", "Yu Gothic", "Meiryo"];
    private static readonly string[] Chinese = ["Noto Sans CJK SC", "Noto Sans SC", "PingFang SC", "Microsoft YaHei"];

    private static readonly Lock gate = new();
    private static readonly Dictionary<(Font, int), Face> byCharacter = [];
    /// <summary>
    /// A null is kept for a family that the system lacks, so that it is asked for once per weight
    /// and slant.
    /// </summary>
    private static readonly Dictionary<(string, int, bool), Face?> byFamily = [];
    private static readonly HashSet<string> reportedLanguages = [];

    public static Face FaceFor(Font font, int codePoint)
    {
        using Lock.Scope held = gate.EnterScope();
        if (!byCharacter.TryGetValue((font, codePoint), out Face? face))
        {
            face = byCharacter[(font, codePoint)] = Search(font, codePoint);
        }

        return face;
    }

    private static Face Search(Font font, int codePoint)
    {
        foreach (string family in FamiliesFor(font, codePoint))
        {
            if (Open(family, font) is { } listed && listed.Has(codePoint))
            {
                return listed;
            }
        }

        // Asked for "zh" or "zh-Hans", the system answers with its Japanese face.
        string[] languages = [font.IsChinese ? "zh-CN" : font.Language];
        using SKFontStyle style = StyleOf(font);
        if (SKFontManager.Default.MatchCharacter(null, style, languages, codePoint) is { } typeface)
        {
            // Going through Open lets characters of one family share a Face. If the cut found by
            // name lacks the character, the matched typeface itself is wrapped.
            return Open(typeface.FamilyName, font) is { } known && known.Has(codePoint) ? known : Cut(typeface, font);
        }

        ReportIfNeeded(font, codePoint);
        // The second call ends at the blank, which takes the default typeface unchecked. The face
        // may thus lack the character, which is why Font.CanShow still asks Has.
        return codePoint == ' ' ? Cut(SKTypeface.Default, font) : FaceFor(font, ' ');
    }

    private static string[] FamiliesFor(Font font, int codePoint)
    {
        string[] wished = font.Families.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        string[] latin = font.Serif ? Serif : Sans;
        string[] eastern = font.IsChinese ? [.. Chinese, .. Japanese] : [.. Japanese, .. Chinese];
        // The range check comes before the cast, which would cut 0x12014 down to 0x2014 and take
        // it for a dash.
        bool isEastern = LineBreaks.IsEastern(codePoint)
            || ((font.IsChinese || font.IsJapanese) && codePoint <= char.MaxValue && SharedPunctuation.Contains((char)codePoint));
        return isEastern ? [.. wished, .. eastern] : [.. wished, .. latin, .. eastern];
    }

    private static Face? Open(string family, Font font)
    {
        if (!byFamily.TryGetValue((family, font.Weight, font.Italic), out Face? face))
        {
            using SKFontStyle style = StyleOf(font);
            face = SKFontManager.Default.MatchFamily(family, style) is { } typeface ? Cut(typeface, font) : null;
            byFamily[(family, font.Weight, font.Italic)] = face;
        }

        return face;
    }

    private static Face Cut(SKTypeface typeface, Font font) => new(typeface, font.Weight >= BoldFrom, font.Italic);

    private static SKFontStyle StyleOf(Font font) =>
        new(font.Weight, (int)SKFontStyleWidth.Normal, font.Italic ? SKFontStyleSlant.Italic : SKFontStyleSlant.Upright);

    // One rare symbol that no font has is no reason for an alert; the everyday script of the chosen language is.
    private static void ReportIfNeeded(Font font, int codePoint)
    {
        bool isEverydayEastern = codePoint is (>= 0x3041 and <= 0x3093) or (>= 0x4E00 and <= 0x9FA5);
        bool isNeeded = codePoint is >= 'A' and <= 'z' || (isEverydayEastern && (font.IsChinese || font.IsJapanese));
        if (!isNeeded)
        {
            // Log.Once gets the same text for every such character, whereas the alert below comes
            // once per language.
            Log.Once(LogLevel.Warning, "Some characters are in no installed font and show as boxes.");
        }
        else if (reportedLanguages.Add(font.Language))
        {
            string message = $"No installed font can show the language \"{font.Language}\".\n"
                + "Install one (on Debian: fonts-noto-core and fonts-noto-cjk) and start the program again.";
            Log.Error(message);
            MessageBox.Show("A font is missing", message);
        }
    }
}
