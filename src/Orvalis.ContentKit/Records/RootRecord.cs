/*
 * Builds one record from named rows of the application's settings and links it to the main menu,
 * the slideshows and the default scene. The slideshow IDs are passed in, so the same list supplies
 * the links and limits which slideshows the settings may choose.
 */
namespace Orvalis.ContentKit.Records;

/// <summary>Writes the data root, from which the application finds everything else.</summary>
public static class RootRecord
{
    /// <summary>
    /// The slideshows are plain IDs, as OnboardingRecords.Write returns them; they become entry IDs
    /// here.
    /// </summary>
    public static void Write(Sources sources, IReadOnlyList<string> slideshows, PackFiles files)
    {
        var root = new AppDataRootJSON
        {
            EntryID = "orvalis_data_root",
            fields =
            {
                id = "orvalis",
                appTitle = sources.Texts.KeyIn(sources.Application("title"), "value"),
                appCopyright = sources.Texts.KeyIn(sources.Application("copyright"), "value"),
                campaignTokenSourceAffix = sources.Application("campaign source")["value"],
                mainMenuRoot = new(MenuRecords.Root),
                firstTimeOnboardingSlideshow = Slideshow(sources.Application("first slideshow"), slideshows),
                newVersionOnboardingSlideshow = Slideshow(sources.Application("update slideshow"), slideshows),
                onboardingSlideshows = EntryIds.Links(slideshows.Select(EntryIds.Slideshow)),
                defaultSceneSettings = new(EntryIds.Scene(SceneBuilder.DefaultSceneName)),
                sharelinkUrlSchemes = sources.Application("link scheme").Word("value"),
            },
        };
        files.AddRecord(ContentPaths.AppDataRoot, root);
    }

    /// <summary>
    /// OneOf holds the setting to the given IDs, so the link cannot name a slideshow outside the
    /// list.
    /// </summary>
    private static ContentfulReferenceLinkJSON Slideshow(TableRow row, IReadOnlyList<string> slideshows) =>
        new(EntryIds.Slideshow(row.OneOf("value", [.. slideshows])));
}
