namespace Orvalis.Views;

/// <summary>A subtitle line, with the first and the last moment at which it is current, in seconds.</summary>
public record SubtitleObject(string Text, float Start, float End)
{
    public bool IsCurrentAt(float time) => Start <= time && time <= End;
}

/// <summary>A title or label that stands on the picture, whether captions are on or not.</summary>
public sealed record AdditionalTextObject(string Text, float Start, float End) : SubtitleObject(Text, Start, End)
{
    public const string Title = "title(true)", Large = "bold(no)";

    public string TextType { get; init; } = "";

    /// <summary>Of its upper left corner, in shares of the picture from the left and from the top.</summary>
    public Vector2 pos { get; init; }

    /// <summary>In shares of the picture.</summary>
    public Vector2 boxSizing { get; init; }

    public Color textColor { get; init; }
}
