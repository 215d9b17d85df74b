namespace Orvalis.Overlays;

/// <summary>The groups of bones that share one map of their muscle attachments.</summary>
public static class PaintGroups
{
    /// <summary>Each is also what the name of a member's material contains.</summary>
    public static IReadOnlyList<string> Names { get; } =
    [
        "Cartilage and Discs", "Foot_Bones", "Hand_Bones", "Hip", "Leg Bones", "Ribcage_Mandible", "Sacrum_Lower_Spine",
        "Shoulder_Arm", "Skull_Back", "Skull_Front", "Skull_Inner", "Spine_Upper",
    ];

    /// <summary>Null for what is never painted.</summary>
    public static string? Of(string materialName) => Names.FirstOrDefault(materialName.Contains);

    public static string MapPath(string group) => $"muscle_features/redbluemaps/{group.Replace(' ', '_')}_oi";
}
