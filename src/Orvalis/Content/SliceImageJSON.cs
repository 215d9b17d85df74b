using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <param name="Place">From 0 to 1, from the upper left corner of the pictures as they are stored.</param>
public readonly record struct SlicePin(string Id, Vector2 Place);

/// <summary>One face of a slice, as its panel shows it. Both faces share their pictures: the top is the mirror image.</summary>
public sealed record SliceImageJSON(string Scan, string Photograph, bool IsMirrored, IReadOnlyList<SlicePin> Pins)
{
    public const string PictureExtension = ".jpg";

    public static SliceImageJSON? Load(string path)
    {
        if (ContentPaths.ReadObject(path) is not { } record)
        {
            return null;
        }

        List<SlicePin> pins = [];
        foreach (JsonNode? pin in record["pins"].Elements())
        {
            if (pin.Member("id").Text() is { } id
                && Numbers.TryParse(pin.Member("x").Text(), out float x) && Numbers.TryParse(pin.Member("y").Text(), out float y))
            {
                pins.Add(new SlicePin(id, new Vector2(x, y)));
            }
        }

        return new SliceImageJSON(
            record["scan"].Text() ?? "", record["photograph"].Text() ?? "", Json.IsTrue(record["mirrored"].Text()), pins);
    }

    public JsonObject ToJson() => new()
    {
        ["scan"] = Scan,
        ["photograph"] = Photograph,
        ["mirrored"] = IsMirrored,
        ["pins"] = new JsonArray([.. Pins.Select(pin =>
            new JsonObject { ["id"] = pin.Id, ["x"] = MathF.Round(pin.Place.X, 4), ["y"] = MathF.Round(pin.Place.Y, 4) })]),
    };
}
