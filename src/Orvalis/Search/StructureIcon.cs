using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>How the rows of both searches mark a structure's system and sex.</summary>
internal static class StructureIcon
{
    public const string Ink = "contentsearch_items";

    /// <summary>Colours the image and answers its picture. Arteries and veins bring their own red and blue.</summary>
    /// <param name="systems">Joined by "|".</param>
    public static Sprite? Dress(KestruneImageCS image, string systems, string gender)
    {
        image.Toned(systems.Contains("arteries") != systems.Contains("veins") ? "white" : Ink);
        gender = gender == "" ? GenderController.instance.m_gender : gender;
        return SystemIcons.ForSystem(systems, gender) ?? SystemIcons.ForSystem(systems.Split('|')[0], gender);
    }

    /// <summary>" (male)", " (female)", or nothing for what both bodies share.</summary>
    public static string Mark(string gender) => gender switch
    {
        GenderController.Male => LocalizationManager.Text("malesearch"),
        GenderController.Female => LocalizationManager.Text("femalesearch"),
        _ => "",
    };
}
