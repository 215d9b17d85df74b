/*
 * Holds the root record's values and ties each one to the key it is stored under. Map hands the
 * fields by ref to a RecordMap, so a map that is reading can assign them. Menus, slideshows, lists
 * and scene settings are kept as links, not as loaded records: AppDataRootManager takes an entry
 * ID from a link and returns it or loads the target itself.
 */
namespace Orvalis.Content;

/// <summary>The stored members of <see cref="AppDataRootJSON"/>.</summary>
public sealed class AppDataRootJSONFields : IMapped
{
    public string? id;

    /// <summary>A text key.</summary>
    public string? appTitle;

    /// <summary>A text key.</summary>
    public string? appCopyright;

    public string? campaignTokenSourceAffix;
    public ContentfulReferenceLinkJSON? mainMenuRoot;
    public ContentfulReferenceLinkJSON[]? fbxStructureLists;
    public ContentfulReferenceLinkJSON? firstTimeOnboardingSlideshow;
    public ContentfulReferenceLinkJSON? newVersionOnboardingSlideshow;
    public ContentfulReferenceLinkJSON[]? onboardingSlideshows;
    public ContentfulReferenceLinkJSON? settingsMenuRoot;
    public ContentfulReferenceLinkJSON[]? promotedApps;
    public ContentfulReferenceLinkJSON[]? uiTextLists;
    public ContentfulReferenceLinkJSON[]? iapAssets;
    public ContentfulReferenceLinkJSON? animationPackList;
    /// <summary>
    /// Leads to a scene name in two steps: AppDataRootManager builds a path from this link's entry
    /// ID, then reads the scene field of the settings record found there.
    /// </summary>
    public ContentfulReferenceLinkJSON? defaultSceneSettings;
    public string? sharelinkUrlSchemes;

    /// <summary>
    /// A field takes part in mapping only through its call here, so a new field needs one too. The
    /// quoted keys are the stored names and must stay as the content has them.
    /// </summary>
    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("appTitle", ref appTitle);
        map.Text("appCopyright", ref appCopyright);
        map.Text("campaignTokenSourceAffix", ref campaignTokenSourceAffix);
        map.Link("mainMenuRoot", ref mainMenuRoot);
        map.Links("fbxStructureLists", ref fbxStructureLists);
        map.Link("firstTimeOnboardingSlideshow", ref firstTimeOnboardingSlideshow);
        map.Link("newVersionOnboardingSlideshow", ref newVersionOnboardingSlideshow);
        map.Links("onboardingSlideshows", ref onboardingSlideshows);
        map.Link("settingsMenuRoot", ref settingsMenuRoot);
        map.Links("promotedApps", ref promotedApps);
        map.Links("uiTextLists", ref uiTextLists);
        map.Links("iapAssets", ref iapAssets);
        map.Link("animationPackList", ref animationPackList);
        map.Link("defaultSceneSettings", ref defaultSceneSettings);
        map.Text("sharelinkUrlSchemes", ref sharelinkUrlSchemes);
    }
}
