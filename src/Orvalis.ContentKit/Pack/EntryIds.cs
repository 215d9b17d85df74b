namespace Orvalis.ContentKit.Pack;

/// <summary>The entry IDs by which records link to each other. Saved views keep them, so these rules must never change.</summary>
public static class EntryIds
{
    public const string FirstView = App.SystemLoader.DefaultViewID;

    public static string Structure(string objectId) => "structure_" + objectId;

    public static string Definition(string firstObjectId) => "definition_" + firstObjectId;

    public static string Disease(string id) => "disease_" + id;

    public static string View(string id) => "view_" + id;

    public static string Animation(string id) => "animation_" + id;

    public static string Scene(string name) => "scene_" + name;

    public static string Slideshow(string id) => "slideshow_" + id;

    /// <summary>The application loads four of the records by IDs that it knows.</summary>
    public static string ViewSettings(string kind) => kind switch
    {
        "plain" => Content.ViewSettings.DefaultEntryID,
        "quiz" => Content.ViewSettings.QuizEntryID,
        "cross_section" => Content.ViewSettings.CrossSectionEntryID,
        "tour" => Content.ViewSettings.TourEntryID,
        _ => "settings_" + kind,
    };

    public static ContentfulReferenceLinkJSON[]? Links(IEnumerable<string> entryIds) =>
        entryIds.Select(id => new ContentfulReferenceLinkJSON(id)).ToArray() is { Length: > 0 } links ? links : null;
}
