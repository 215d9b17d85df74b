namespace Orvalis.Views;

/// <summary>One item of a timeline script: "{start time|duration|command|arguments…}". It may be malformed in any way.</summary>
public sealed class TimelineItem
{
    private readonly string[] fields;

    /// <param name="body">The item without its braces.</param>
    public TimelineItem(string body)
    {
        Body = body;
        fields = body.Split('|');
        Command = TimelineScript.LongForm(Field(2));
    }

    public string Body { get; }

    /// <summary>Null when it is no number.</summary>
    public float? StartTime => Numbers.TryParse(fields[0], out float seconds) ? seconds : null;

    public string Duration => Field(1);

    /// <summary>In its long form, however it was written. Empty when the item has none.</summary>
    public string Command { get; }

    public string[] Arguments => fields.Length > 3 ? fields[3..] : [];

    /// <summary>The first argument, or empty text.</summary>
    public string Argument => Field(3);

    /// <summary>The structure ID in the first argument; empty for a plain object name.</summary>
    public string StructureID => TimelineScript.IDIn(Argument);

    public override string ToString() => "{" + Body + "}";

    private string Field(int index) => index < fields.Length ? fields[index] : "";
}
