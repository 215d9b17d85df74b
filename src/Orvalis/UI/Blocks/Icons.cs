namespace Orvalis.UI;

/// <summary>The application's icons by name.</summary>
public static class Icons
{
    public const string SheetPath = "universal_assets/icons";

    private const string StandInName = "ellipse";

    /// <summary>A name that the sheet lacks is logged once and gives a plain ring.</summary>
    public static Sprite Get(string name)
    {
        IReadOnlyDictionary<string, Sprite> sheet = Sprite.LoadSheet(SheetPath);
        if (sheet.TryGetValue(name, out Sprite? icon))
        {
            return icon;
        }

        Log.Once(LogLevel.Warning, $"{SheetPath} has no icon \"{name}\".");
        return sheet.GetValueOrDefault(StandInName) ?? Sprite.FromPixels(1, 1, [255, 255, 255, 48], StandInName);
    }
}
