namespace Orvalis.Content;

/// <summary>How a text is laid out differently in one language. A size or spacing of 0 and no font mean no change.</summary>
public sealed class LocalizedTextData
{
    public string languageString = "";
    public int fontSize;
    public float lineSpacing;

    /// <summary>Degrees about the view axis.</summary>
    public float rotation;

    public Font? font;
    public bool iPhoneOnly;
    public bool iPadOnly;

    public LocalizedTextData() { }

    public LocalizedTextData(string languageString, int fontSize, float rotation)
    {
        this.languageString = languageString;
        this.fontSize = fontSize;
        this.rotation = rotation;
    }
}
