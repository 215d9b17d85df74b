using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Pack;

/// <summary>The entry IDs by which records link to each other. Saved views keep them, so these rules must never change.</summary>
public static partial class EntryIds
{
    public const string DefaultDefinition = "40MhjAkBnWYu4mmI4WU04G";
    public const string FirstView = "Q1TXdHABqKyS4YeyaKuqM";

    public static string Structure(string objectId) => "structure_" + objectId;

    public static string Definition(string name) => "definition_" + NotInFileNames().Replace(name.ToLowerInvariant(), "_").Trim('_');

    public static string Disease(string id) => "disease_" + id;

    public static string View(string id) => "view_" + id;

    public static string Scene(string name) => "scene_" + name;

    public static string Slideshow(string id) => "slideshow_" + id;

    /// <summary>The application loads four of the records by IDs that it knows.</summary>
    public static string ViewSettings(string kind) => kind switch
    {
        "plain" => "hwuWbPu1RYe14Q67lKXbb",
        "quiz" => "3FdPm5OXad2lqV8HKvcYVC",
        "cross_section" => "2GbFBPw9CeHGTNh3evL5lh",
        "tour" => "7GyR8Fvfc5upmIgtHawOeq",
        _ => "settings_" + kind,
    };

    public static ContentfulReferenceLinkJSON[]? Links(IEnumerable<string> entryIds) =>
        entryIds.Select(id => new ContentfulReferenceLinkJSON(id)).ToArray() is { Length: > 0 } links ? links : null;

    [GeneratedRegex("[^a-z0-9]+")]
    private static partial Regex NotInFileNames();
}
