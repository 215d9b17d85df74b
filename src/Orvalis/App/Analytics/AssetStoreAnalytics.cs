namespace Orvalis.App;

/// <summary>Reports which screen is shown. So far that reaches only the log.</summary>
[Placeholder]
public static class AssetStoreAnalytics
{
    public static string appVersion => Constants.ModifiedVersionNumber;

    public static void changeScreen(string screen) => Log.Info($"App view hit: screen=\"{screen}\"");
}
