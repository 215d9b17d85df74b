namespace Orvalis.UI;

/// <summary>The kinds of view that a user comes back to from a menu, and the screen name reported for each.</summary>
public static class ExitModes
{
    public const string View = "view";
    public const string Microanatomy = "microanatomy";

    private static readonly Dictionary<string, string> ScreenNames = new()
    {
        [View] = "Anatomy View",
        [Microanatomy] = "Microanatomy View",
        ["iap_skeletal"] = "Bony Landmarks View",
        ["iap_muscle"] = "Muscle Detail View",
        ["iap_dental"] = "Dental Landmarks View",
        ["generic_landmark"] = "Generic Landmarks View",
        ["xsection"] = "Cross Section View",
        ["favorites"] = "Favorites View",
        ["quiz"] = "Quiz View",
    };

    public static string OfLatestScene => KestruneSceneManager.instance.OnlyDefaultScenesLoaded() ? View : Microanatomy;

    /// <summary>An unknown kind is not reported.</summary>
    public static void Report(string exitMode)
    {
        if (ScreenNames.TryGetValue(exitMode, out string? screen))
        {
            AssetStoreAnalytics.changeScreen(screen);
        }
    }
}
