namespace Orvalis.InfoPanel;

/// <summary>A name, its Latin name and a landmark's details below each other, each in the largest type that breaks well.</summary>
public sealed class StructureTexts : Component
{
    private const int MostNameLines = 3;
    private const int MostLatinLines = 2;
    private const int LeastNameSize = 28;
    private const float LatinShareOfName = 0.8f;

    /// <summary>The name is large already: the user's font size raises it no further than this.</summary>
    private const float GreatestNameGrowth = 1.2f;

    public required Text Name { get; init; }

    public required Text Latin { get; init; }

    public required Text Details { get; init; }

    /// <summary>The name's size at the smallest font setting.</summary>
    public required int NameSize { get; init; }

    /// <summary>Above and below the three.</summary>
    public float desiredSpacing { get; init; } = Space.Medium;

    /// <summary>With the spacing, as of the last <see cref="Arrange"/>.</summary>
    public float Height { get; private set; }

    /// <summary>From the top to the middle of the name's first line.</summary>
    public float FirstLineMiddle => desiredSpacing + Name.FontSize * Font.LineHeight * Name.LineSpacing / 2;

    public void Show(string name, string? latin = null, string? details = null) =>
        (Name.Value, Latin.Value, Details.Value) = (name, latin, details);

    public void Arrange(float width)
    {
        float nameSize = Math.Min(UniversalAppMaster.GetAppSettingScaledFontSize(NameSize), NameSize * GreatestNameGrowth);
        Name.FitFontSize(nameSize, LeastNameSize, width, MostNameLines);
        float latinSize = Math.Min(UniversalAppMaster.GetAppSettingScaledFontSize(TextStyle.Latin.Size), Name.FontSize * LatinShareOfName);
        Latin.FitFontSize(latinSize, TextStyle.Caption.Size, width, MostLatinLines);

        float top = desiredSpacing;
        foreach (Text text in (Text[])[Name, Latin, Details])
        {
            float height = text.Value == "" ? 0 : MathF.Ceiling(text.HeightAt(width));
            text.Rect.Place(Vector2.UnitY, new Vector2(0, -top), new Vector2(width, height));
            top += height;
        }

        Height = top + desiredSpacing;
    }
}
