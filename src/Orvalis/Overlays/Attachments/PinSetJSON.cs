using System.Text.Json.Nodes;

namespace Orvalis.Overlays;

/// <summary>One pin: where it sticks in the body, and where the middle of its head is.</summary>
/// <param name="Patch">The colour that its place has in the map of its bone, and nothing else there has. Clear for none.</param>
public sealed record PinJSON(string Name, Vector3 Foot, Vector3 Head, Color Patch);

/// <summary>The pins of one muscle or one bone, as the content pack holds them.</summary>
public sealed record PinSetJSON(float HeadRadius, IReadOnlyList<PinJSON> Pins)
{
    public const string pinsPath = "muscle_features/pin_prefabs/PinsFor_";
    public const string bonePinsPath = "muscle_features/pin_prefabs/PinsForBone_";

    public static string MusclePath(string objectID) => pinsPath + objectID;

    public static string BonePath(string objectID) => bonePinsPath + objectID;

    /// <summary>The path of the structure's set, or null. IDs come from shared views too, so only plain ones are tried.</summary>
    public static string? Locate(string objectID) => objectID.All(char.IsAsciiLetterOrDigit)
        ? Array.Find([MusclePath(objectID), BonePath(objectID)], path => Resources.Exists(path, ".json"))
        : null;

    /// <summary>Null when it is missing or unreadable. A pin that cannot be read is left out.</summary>
    public static PinSetJSON? Load(string path)
    {
        JsonNode? set = ContentPaths.ReadJson(path);
        return Numbers.TryParse(set.Member("headRadius").Text(), out float radius) && radius > 0
            ? new PinSetJSON(radius, [.. set.Member("pins").Elements().Select(PinIn).OfType<PinJSON>()])
            : null;
    }

    public JsonObject ToJson() => new()
    {
        ["headRadius"] = HeadRadius,
        ["pins"] = new JsonArray([.. Pins.Select(pin =>
            new JsonObject
            {
                ["name"] = pin.Name,
                ["foot"] = Numbers.Format(pin.Foot),
                ["head"] = Numbers.Format(pin.Head),
                ["patch"] = pin.Patch.ToHex(),
            })]),
    };

    private static PinJSON? PinIn(JsonNode? pin) => pin.Member("name").Text() is { } name
        && Numbers.TryParse(pin.Member("foot").Text()?.Split('|'), out Vector3 foot)
        && Numbers.TryParse(pin.Member("head").Text()?.Split('|'), out Vector3 head) && head != foot
            ? new PinJSON(name, foot, head, Color.TryParse(pin.Member("patch").Text() ?? "", out Color patch) ? patch : Color.Clear)
            : null;
}
