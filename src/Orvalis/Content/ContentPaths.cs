using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>Where each kind of record lies in the content pack, as resource paths without a file extension.</summary>
public static class ContentPaths
{
    public const string AppDataRoot = "Contentful/AppDataRoot";
    public const string Quickviews = "Contentful/asset_lists/quickviews";
    public const string Animations = "Contentful/asset_lists/animations";
    public const string MoviePacks = "Contentful/iapAssets/iap_assets";
    public const string FreeMoviesFolder = "Contentful/moviePlayer/free_movies/";
    public const string OnboardingList = "Contentful/onboarding/onboardingList";
    public const string SettingsScreen = "Contentful/settings/settings";
    public const string HelpScreen = "Contentful/help/help";
    public const string RegionPickerScreen = "Contentful/regionPicker/regionPicker";
    public const string ScenesFolder = "Contentful/scenes/";
    public const string ViewSettingsFolder = "Contentful/viewSettings/";

    public static string Structures(string language) => "Contentful/structures/structures_" + OneName(language);

    /// <summary>What only cross sections show: the fat and fluid between the structures.</summary>
    public static string Fillers(string language) => "Contentful/structures/fillers_" + OneName(language);

    public static string SliceImage(string? name) => "xsection/slices/" + OneName(name);

    public static string ExploreView(string? entryID) => "Contentful/structures/exploreViews/" + OneName(entryID);

    public static string Landmark(string? entryID) => "Contentful/structures/landmarks/" + OneName(entryID);

    public static string LandmarkMap(string? name) => "Contentful/structures/landmarkMaps/" + OneName(name);

    public static string StructureThumb(string? name) => "Contentful/structures/thumbs/" + OneName(name);

    public static string UIText(string language) => "Contentful/uiText/uiText_" + OneName(language);

    public static string Definition(string? entryID) => "Contentful/definitions/" + OneName(entryID);

    public static string Disease(string? entryID, string language) => $"Contentful/nih/{OneName(entryID)}_{OneName(language)}";

    public static string FreeMovie(string? name) => FreeMoviesFolder + OneName(name);

    public static string Pronunciation(string? name) => "Contentful/pronunciations/" + OneName(name);

    public static string Slideshow(string? entryID) => "Contentful/onboarding/" + OneName(entryID);

    /// <summary>The name of a slide's picture that shows the phone's layout.</summary>
    public static string OnPhone(string picture) => picture + "_phone";

    public static string OnboardingPicture(string name, string language) =>
        "Contentful/onboarding/pictures/" + OneName($"{name}_{language}");

    public static string OnboardingIcon(string? name) => "Contentful/onboarding/icons/" + OneName(name);

    /// <summary>The default scene's record lies here twice: under its entry ID and under the scene's name.</summary>
    public static string SceneSettings(string? nameOrEntryID) => ScenesFolder + OneName(nameOrEntryID);

    public static string ViewSettings(string? entryID) => ViewSettingsFolder + OneName(entryID);

    public static string ContentBucket(string? name) => "Contentful/contentBuckets/" + OneName(name);

    /// <summary>An empty name and "none" stand for no scene of a view's own.</summary>
    public static bool NamesAScene([NotNullWhen(true)] string? name) => name is not (null or "" or "none");

    public static string InstructionsImage(string? name) =>
        string.Join('/', "Contentful/contentBuckets/instructionsAreaImages", name);

    /// <summary>The text of a record, or null. A picture of the same name may lie beside it.</summary>
    public static string? ReadRecord(string path) => Resources.LoadText(path, ".txt", ".json");

    /// <summary>A record's JSON; null when it is missing or broken.</summary>
    public static JsonNode? ReadJson(string path) => ReadRecord(path) is { } text ? Json.Parse(text, path) : null;

    /// <summary>As <see cref="ReadJson"/>, for a record that has to be an object.</summary>
    public static JsonObject? ReadObject(string path) => ReadRecord(path) is { } text ? Json.ParseObject(text, path) : null;

    /// <summary>The records of a file that is a plain array; none when it is missing or broken.</summary>
    public static List<T> ReadList<T>(string path)
        where T : class, IMapped, new() => [.. ReadJson(path).Elements().Select(RecordMap.Read<T>)];

    // Names come from share links too. With its separators spoilt, a hostile one is just a file that does not exist.
    private static string OneName(string? name) => (name ?? "").Replace("/", "%2F").Replace("\\", "%5C");
}
