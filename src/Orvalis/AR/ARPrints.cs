namespace Orvalis.AR;

/// <summary>The sheet and the cards that the user prints, as the content pack holds them.</summary>
public static class ARPrints
{
    /// <summary>A line for each card: its code, a tab, and its name, which is the ID of the view that it opens.</summary>
    public const string CardsPath = "universal_assets/ar_images/cards";

    /// <summary>Ends the name of a further card for the same view.</summary>
    public const string DuplicateMark = "_duplicate";

    public static string DocumentPath(string language) => "universal_assets/ar_images/orvalis-ar-" + language;

    public static void OpenARSheet()
    {
        string path = DocumentPath(LocalizationManager.Language);
        if (Resources.Locate(path, ".pdf") is not { } file || !Browser.OpenOwnFile(file))
        {
            Log.Error($"The document \"{path}\" could not be opened.");
        }
    }

    public static Dictionary<int, string> ReadCards()
    {
        Dictionary<int, string> names = [];
        foreach (string line in (Resources.LoadText(CardsPath, ".txt") ?? "").Split('\n', StringSplitOptions.TrimEntries))
        {
            if (line.Split('\t') is [var number, var name] && Numbers.TryParse(number, out int code))
            {
                names[code] = name;
            }
        }

        return names;
    }
}
