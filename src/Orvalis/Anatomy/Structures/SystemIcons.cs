/*
 * Turns the name of a body system or of an extra scene into a sprite from one folder: each public
 * method has its own switch pick a file name, then loads that file. A system yields a name in
 * every case, if need be its own, while a scene that the switch does not list yields null and
 * loads nothing.
 */
namespace Orvalis.Anatomy;

/// <summary>Chooses the icon that stands for a body system or for an extra scene.</summary>
internal static class SystemIcons
{
    private const string Folder = "universal_assets/sprites/systems/";

    public static Sprite? ForSystem(string system, string gender) => Sprite.Load(Folder + NameForSystem(system, gender));

    public static Sprite? ForScene(string? scene) => NameForScene(scene) is { } name ? Sprite.Load(Folder + name) : null;

    /// <summary>
    /// The first arm that fits wins, so joined names are tested before single ones: a name with
    /// both "arteries" and "veins" gives "circulatory", but "veins" alone gives
    /// "veins_content_search". Any gender but "male" takes the female icon.
    /// </summary>
    private static string NameForSystem(string system, string gender) => system switch
    {
        "urogenital" => gender == "male" ? "urogenital_male" : "urogenital_female",
        _ when system.Contains("skeletal") && system.Contains("ligaments") => "skeletal",
        _ when system.Contains("arteries") && system.Contains("veins") => "circulatory",
        _ when system.Contains("arteries") || system.Contains("veins") => system + "_content_search",
        _ => system,
    };

    private static string? NameForScene(string? scene) => scene switch
    {
        "skull_sagittal" or "skull_coronal" or "skull_exploded" => "skeletal",
        "femur" or "bone" or "bonelayers" or "dental_arches" => "skeletal",
        "dental_anatomy" or "tooth_incisor" or "tooth_canine" or "tooth_premolar" => "dental",
        "tooth_molar_2_roots" or "tooth_molar_3_roots" => "dental",
        "vasculature" => "circulatory",
        "intestinal_villi" or "small_intestine" => "digestive",
        "tongue" or "tongue_surface" => "tongue",
        "simplified_nephron" or "nephrons" => "kidney",
        "ear" or "auditory_apparatus" => "ear",
        "alveolus" or "alveolar_sacs" => "alveoli",
        "eye" or "skin" => scene,
        _ => null,
    };
}
