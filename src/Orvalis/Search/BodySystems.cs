using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>The twelve systems that the tray switches and the index filters by, in the order in which both show them.</summary>
public static class BodySystems
{
    public const string Urogenital = "urogenital";

    public static IReadOnlyList<string> All { get; } =
    [
        "skeletal", "ligaments", "muscular", "nervous", "arteries", "veins",
        "respiratory", "digestive", Urogenital, "lymphatic", "endocrine", "integumentary",
    ];

    /// <summary>The key of a name that fits under an icon.</summary>
    public static string ShortNameID(string system) => "system_short_" + system;

    /// <summary>A name in the icon sheet.</summary>
    public static string IconOf(string system) =>
        system == Urogenital ? "urogenital_" + GenderController.instance.m_gender : system;
}
