namespace Orvalis.InfoPanel;

/// <summary>
/// A name, its Latin name and a landmark's details below each other, each in the largest type that breaks well.
/// </summary>
public sealed class StructureTexts : Component
{
    /// <summary>The room for a name, in lines of its full size: one that needs a third line is set smaller.</summary>
    private const float NameLines = 2.55f;

    private const int MostLatinLines = 2;
    private const int LeastNameSize = 28;
    private const int TightNameSize = 30;
    private const float ShareOfNameSize = 0.8f;

    public required Text Name { get; init; }

    public required Text Latin { get; init; }

    public required Text Details { get; init; }

    /// <summary>The name's size at the smallest font setting.</summary>
    public required int NameSize { get; init; }

    /// <summary>Above and below the three.</summary>
    public float desiredSpacing { get; init; } = Space.Medium;

    /// <summary>With the spacing, as of the last <see cref="Arrange"/>.</summary>
    public float Height { get; private set; }

    /// <summary>How far down the button has to give way to the name; none while it can stand beside it.</summary>
    public float? ButtonTop { get; private set; }

    /// <summary>From the top to the middle of the name's first line.</summary>
    public float FirstLineMiddle => desiredSpacing + Name.FontSize * Font.LineHeight * Name.LineSpacing / 2;

    public void Show(string name, string? latin = null, string? details = null) =>
        (Name.Value, Latin.Value, Details.Value) = (name, latin, details);

    /// <param name="width">Of the whole column.</param>
    /// <param name="button">The room that a button takes at the column's right side; zero without one.</param>
    /// <param name="isTight">Height is scarce, so all three are set small.</param>
    public void Arrange(float width, Vector2 button, bool isTight)
    {
        float beside = width - button.X;
        float nameSize = TextStyle.TitleSize(isTight ? TightNameSize : NameSize);
        Name.FitFontSize(nameSize, LeastNameSize, beside, NameLines);

        // A name that has run out of sizes takes the whole width, and the button moves down beside the Latin one.
        bool isCramped = Name.FontSize <= LeastNameSize;
        float nameWidth = isCramped ? width : beside;
        Name.FitFontSize(nameSize, LeastNameSize, nameWidth, NameLines);
        float latinSize = isTight ? TextStyle.Caption.Size : SizeBelowName(TextStyle.Latin.Size);
        Latin.FitFontSize(latinSize, TextStyle.Caption.Size, beside, MostLatinLines);

        Details.FontSize = isTight ? TextStyle.Caption.Size : UniversalAppMaster.GetAppSettingScaledFontSize(TextStyle.Body.Size);
        float bottom = Stack(Name, desiredSpacing, nameWidth);
        ButtonTop = isCramped ? bottom : null;
        bottom = Stack(Latin, bottom, beside);
        bottom = Stack(Details, bottom, beside);
        Height = Math.Max(bottom, ButtonTop + button.Y ?? 0) + desiredSpacing;
    }

    /// <summary>A size that follows the user's setting, but never competes with the name.</summary>
    public float SizeBelowName(int size) =>
        Math.Min(UniversalAppMaster.GetAppSettingScaledFontSize(size), Math.Max(size, Name.FontSize * ShareOfNameSize));

    /// <summary>Hangs a text below a height, and answers where it ends.</summary>
    private float Stack(Text text, float top, float width)
    {
        float height = text.Value == "" ? 0 : MathF.Ceiling(text.HeightAt(width));
        float gap = text == Name || height == 0 ? 0 : Space.Hair;
        text.Rect.Place(Vector2.UnitY, new Vector2(0, -top - gap), new Vector2(width, height));
        return top + gap + height;
    }
}
