namespace Stage.Canvas;

/// <summary>A wish for a typeface, met from the fonts of the user's system. Making one loads nothing.</summary>
public sealed record Font
{
    /// <summary>The height of a line at spacing 1, in font sizes. It is the same for every face, so layouts are too.</summary>
    public const float LineHeight = 1.36f;

    public const int Regular = 400;
    public const int Bold = 700;

    public static readonly Font Default = new();

    /// <summary>Family names to try first, separated by commas. The usual interface faces of each system follow them.</summary>
    public string Families { get; init; } = "";

    /// <summary>From 100 to 900; the nearest that the family has is taken.</summary>
    public int Weight { get; init; } = Regular;

    public bool Italic { get; init; }

    public bool Serif { get; init; }

    /// <summary>
    /// A tag such as "de", "ja" or "zh-Hans". It chooses between the Japanese and Chinese forms of a character.
    /// </summary>
    public string Language { get; init; } = "en";

    internal bool IsChinese => Language.StartsWith("zh", StringComparison.Ordinal);

    internal bool IsJapanese => Language.StartsWith("ja", StringComparison.Ordinal);

    /// <summary>Whether some face of this system has the character. One that none has is drawn as a box.</summary>
    public bool CanShow(System.Text.Rune character) => FontLibrary.FaceFor(this, character.Value).Has(character.Value);
}
