using System.Globalization;

namespace Orvalis.Menus;

/// <summary>The conditions by which list records show and enable their rows and buttons.</summary>
public static class ListConditions
{
    /// <summary>Terms joined by "+", all of which must hold: "key", "!key" or "key|value".</summary>
    public static bool ShowsRow(string condition) => condition.Split('+').All(term =>
        term.StartsWith('!') && !term.Contains('|') ? Settings.GetInt(term[1..]) == 0 : Holds(term));

    /// <summary>One term. A "key|value" that holds changes nothing, so it cannot bring a hidden button back.</summary>
    public static bool ShowsButton(string condition, bool isShown) => Holds(condition) && (isShown || !condition.Contains('|'));

    /// <summary>"flag(true)" or "flag(false)". A view without that flag, and a broken condition, leave the row enabled.</summary>
    public static bool EnablesRow(string condition)
    {
        if (condition == "")
        {
            return true;
        }

        if (condition.Split('(', 2) is not [var flag, [.. var word, _]] || !bool.TryParse(word, out bool wanted))
        {
            Log.Once(LogLevel.Warning, $"A list row has the broken condition \"{condition}\".");
            return true;
        }

        return !ViewSettings.HasField(flag) || ViewSettings.IsFeatureOn(flag) == wanted;
    }

    private static bool Holds(string term)
    {
        if (term.Split('|') is not [var key, var value, ..])
        {
            return Settings.GetInt(term) != 0;
        }

        return int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number)
            ? Settings.GetInt(key) == number
            : Settings.GetText(key) == value;
    }
}
