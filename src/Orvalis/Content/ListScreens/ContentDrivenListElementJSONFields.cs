namespace Orvalis.Content;

/// <summary>The stored members of <see cref="ContentDrivenListElementJSON"/>.</summary>
public sealed class ContentDrivenListElementJSONFields : IMapped
{
    public string? id;

    /// <summary>A resource path with a four-character extension, which is dropped before loading.</summary>
    public string? icon;

    public string? iconColorId;
    public string? titleColorId;
    public string? subtitleColorId;
    public string? rightColorId;
    public string? title;
    public string? subtitle;

    /// <summary>The setting that the right area shows or switches.</summary>
    public string? relatedPlayerPref;

    /// <summary>"Toggle", "Text Based on Player Pref" or "Text Based on Function"; anything else is a plain row.</summary>
    public string? rightAreaSetting;

    public ContentDrivenListScreenJSON? childListScreen;
    public string? buttonCallback;

    /// <summary>The setting that decides whether the row is shown: a key, or key "|" value.</summary>
    public string? enabledPlayerPref;

    public string? toggleButtonOnStateIcon;
    public string? toggleButtonOffStateIcon;

    /// <summary>The view flag that enables the row.</summary>
    public string? relatedViewSetting;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("icon", ref icon);
        map.Text("iconColorId", ref iconColorId);
        map.Text("titleColorId", ref titleColorId);
        map.Text("subtitleColorId", ref subtitleColorId);
        map.Text("rightColorId", ref rightColorId);
        map.Text("title", ref title);
        map.Text("subtitle", ref subtitle);
        map.Text("relatedPlayerPref", ref relatedPlayerPref);
        map.Text("rightAreaSetting", ref rightAreaSetting);
        map.Nested("childListScreen", ref childListScreen);
        map.Text("buttonCallback", ref buttonCallback);
        map.Text("enabledPlayerPref", ref enabledPlayerPref);
        map.Text("toggleButtonOnStateIcon", ref toggleButtonOnStateIcon);
        map.Text("toggleButtonOffStateIcon", ref toggleButtonOffStateIcon);
        map.Text("relatedViewSetting", ref relatedViewSetting);
    }
}
