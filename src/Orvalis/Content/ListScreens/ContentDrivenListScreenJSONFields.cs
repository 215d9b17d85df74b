namespace Orvalis.Content;

/// <summary>The stored members of <see cref="ContentDrivenListScreenJSON"/>.</summary>
public sealed class ContentDrivenListScreenJSONFields : IMapped
{
    public string? id;
    public string? title;
    public string? topInstructionsText;
    public string? closeButtonTitle;
    public bool isListOfRadioButtons;

    /// <summary>Null, never empty, in a screen that was read without rows.</summary>
    public ContentDrivenListElementJSON[]? listElements;

    public ContentDrivenButtonJSON[]? bottomButtons;

    /// <summary>"Faded Background" or "Faded Background with Close".</summary>
    public string? fadedBackgroundOption;

    /// <summary>The action run on closing; "|" separates an argument.</summary>
    public string? closeCallback;

    /// <summary>The most rows shown at once; 0 for no limit.</summary>
    public int maximumElements;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("title", ref title);
        map.Text("topInstructionsText", ref topInstructionsText);
        map.Text("closeButtonTitle", ref closeButtonTitle);
        map.Flag("isListOfRadioButtons", ref isListOfRadioButtons);
        map.Records("listElements", ref listElements);
        map.Records("bottomButtons", ref bottomButtons);
        map.Text("fadedBackgroundOption", ref fadedBackgroundOption);
        map.Text("closeCallback", ref closeCallback);
        map.Number("maximumElements", ref maximumElements);
        if (map.IsReading)
        {
            listElements = listElements is [] ? null : listElements;
            bottomButtons = bottomButtons is [] ? null : bottomButtons;
        }
    }
}
