using System.Globalization;

namespace Orvalis.Content;

/// <summary>The seven languages of the interface. Their codes are part of resource names and of the stored settings.</summary>
public static class Languages
{
    public const string English = "en";
    public const string German = "de";
    public const string Japanese = "ja";
    public const string Chinese = "zh-Hans";

    public static IReadOnlyList<string> All { get; } = [English, "de", "es", "fr", "it", Japanese, Chinese];

    /// <summary>Our code for the system's, which has no region or script. English for a language we do not have.</summary>
    public static string FromSystemLocale(string language)
    {
        if (language == "zh")
        {
            return Chinese;
        }

        return All.Contains(language) ? language : English;
    }

    /// <summary>Null for a code that is not one of the seven.</summary>
    public static string? EnglishName(string language) => language switch
    {
        English => "English",
        "de" => "German",
        "es" => "Spanish",
        "fr" => "French",
        "it" => "Italian",
        Japanese => "Japanese",
        Chinese => "Chinese",
        _ => null,
    };

    /// <summary>For sorting names only; numbers go through <see cref="Numbers"/>. A slim system may know no cultures.</summary>
    public static CultureInfo CultureOf(string language)
    {
        try
        {
            return All.Contains(language) ? CultureInfo.GetCultureInfo(language) : CultureInfo.InvariantCulture;
        }
        catch (CultureNotFoundException)
        {
            return CultureInfo.InvariantCulture;
        }
    }
}
