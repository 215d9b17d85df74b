using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>The base of all content records: an entry ID, and what every record can be asked.</summary>
public abstract class ContentfulEntryJSON : IMapped
{
    public ContentfulSystemDataJSON? sys;

    /// <summary>The entry ID, for building a record in code. Not the readable ID that <see cref="GetEntryID"/> gives.</summary>
    public string? EntryID
    {
        get => sys?.id;
        set => sys = value is null ? null : new ContentfulSystemDataJSON { id = value };
    }

    public string? GetContentfulEntryID() => sys?.id;

    /// <summary>The text of this record's file in the content pack.</summary>
    public string ToFileText() => ConvertToJSONObject().ToText();

    public virtual string GetSaveJSON() => ToFileText();

    public virtual JsonObject ConvertToJSONObject() => RecordMap.Write(this);

    /// <summary>The readable content ID, for the kinds of record that are known by one.</summary>
    public virtual string? GetEntryID() => "";

    /// <summary>Loads the record's thumbnail. A record without one calls neither callback.</summary>
    public virtual void GetThumbnail(Action? onDownloadStart, Action<Sprite>? onLoadComplete) { }

    public virtual void LaunchAsRelatedContent() =>
        Log.Info("ContentfulEntryJSON - LaunchAsRelatedContent(): Nothing to launch.");

    public virtual void Map(RecordMap map)
    {
        if (map.IsReading || sys?.id is not null)
        {
            map.Nested("sys", ref sys);
        }
    }
}
