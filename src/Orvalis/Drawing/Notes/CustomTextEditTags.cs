namespace Orvalis.Drawing;

/// <summary>The style of a character in a note.</summary>
/// <param name="color">RRGGBBAA.</param>
/// <param name="fontSize">In canvas units; 0 for the text's own.</param>
public readonly record struct CustomTextEditTags(bool bold, bool italic, string color, int fontSize)
{
    public const string DefaultColor = "494949FF";
    public const int DefaultSize = 28;

    public static readonly CustomTextEditTags Default = new(false, false, DefaultColor, DefaultSize);

    private const int LargestSize = 200;

    public CharacterStyle ToCharacterStyle() => new(
        fontSize > 0 ? Math.Min(fontSize, LargestSize) : DefaultSize, bold, italic,
        Color.TryParse("#" + color, out Color parsed) ? parsed : null);
}
