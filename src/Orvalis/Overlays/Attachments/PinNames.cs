using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>
/// Writes and reads the names of pins, such as "PinOrigin 1#o1~MUSCLE_BONE". What follows the "#" is the pin's key, which
/// saved views keep.
/// </summary>
public static class PinNames
{
    /// <param name="boneID">Empty for soft tissue that is no structure.</param>
    public static string Of(bool isOrigin, int number, string muscleID, string boneID) =>
        $"{(isOrigin ? "PinOrigin" : "PinInsertion")} {number}#{(isOrigin ? 'o' : 'i')}{number}~{muscleID}"
        + (boneID == "" ? "" : "_" + boneID);

    public static bool IsPin(SceneObject? candidate) =>
        candidate is not null && (candidate.Name.Contains("PinOrigin") || candidate.Name.Contains("PinInsertion "));

    public static bool IsInsertion(string name) => name.Contains("Insertion");

    public static string KeyIn(string name) => name[(name.IndexOf('#') + 1)..];

    public static string MuscleIn(string name) => IDsIn(name)[0];

    public static string BoneIn(string name) => IDsIn(name) is [_, var bone] ? bone : "";

    private static string[] IDsIn(string name) =>
        TimelineScript.IDIn(name) is var ids && ids.StartsWith('_') ? [ids] : ids.Split('_', 2);
}
