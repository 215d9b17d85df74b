using System.Globalization;

namespace Orvalis.ContentKit.Tables;

/// <summary>Tables give colours as they look on the screen; scene files want amounts of light.</summary>
internal static class LinearColour
{
    public static Vector3 Parse(TableRow row, string column) => Parse(row, row[column], column);

    public static Vector3 Parse(TableRow row, string text, string column) =>
        text.Length == 6 && int.TryParse(text, NumberStyles.AllowHexSpecifier, null, out int rgb)
            ? new Vector3(Decode(rgb >> 16), Decode(rgb >> 8 & 255), Decode(rgb & 255))
            : throw row.Error($"\"{text}\" in \"{column}\" is no colour RRGGBB");

    private static float Decode(int channel) =>
        channel <= 10 ? channel / 255f / 12.92f : MathF.Pow((channel / 255f + 0.055f) / 1.055f, 2.4f);
}
