namespace Orvalis.Drawing;

/// <summary>A note as it is stored in a view: its box in canvas units, the style that typing goes on in, and its text.</summary>
/// <param name="lengthGreaterThanWidth">The window was upright.</param>
/// <param name="inputTextJSON">A character list, or the tagged text of an older note.</param>
public sealed record NotepadBoxData(
    float rectSizeX, float rectSizeY, float rectPosX, float rectPosY, bool lengthGreaterThanWidth,
    bool isBold, bool isItalic, string currentColor, int currentFontSize, string inputTextJSON)
{
    public NotepadBoxData(Vector2 size, Vector2 position, bool isUpright, string text, CustomTextEditTags style)
        : this(size.X, size.Y, position.X, position.Y, isUpright, style.bold, style.italic, style.color, style.fontSize, text) { }

    /// <summary>None, with a line in the log, for a text that is no JSON object.</summary>
    public static NotepadBoxData? CreateFromJSON(string? text) => DrawingJson.Read(text, json => new NotepadBoxData(
        json.NumberOf(nameof(rectSizeX)), json.NumberOf(nameof(rectSizeY)),
        json.NumberOf(nameof(rectPosX)), json.NumberOf(nameof(rectPosY)),
        json.FlagOf(nameof(lengthGreaterThanWidth)), json.FlagOf(nameof(isBold)), json.FlagOf(nameof(isItalic)),
        json.TextOf(nameof(currentColor)), (int)json.NumberOf(nameof(currentFontSize), CustomTextEditTags.DefaultSize),
        json.TextOf(nameof(inputTextJSON))));

    public string ConvertToJSON() => DrawingJson.Write(json =>
    {
        json.WriteNumber(nameof(rectSizeX), rectSizeX);
        json.WriteNumber(nameof(rectSizeY), rectSizeY);
        json.WriteNumber(nameof(rectPosX), rectPosX);
        json.WriteNumber(nameof(rectPosY), rectPosY);
        json.WriteBoolean(nameof(lengthGreaterThanWidth), lengthGreaterThanWidth);
        json.WriteBoolean(nameof(isBold), isBold);
        json.WriteBoolean(nameof(isItalic), isItalic);
        json.WriteString(nameof(currentColor), currentColor);
        json.WriteNumber(nameof(currentFontSize), currentFontSize);
        json.WriteString(nameof(inputTextJSON), inputTextJSON);
    });
}
