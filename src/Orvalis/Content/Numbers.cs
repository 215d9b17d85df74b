using System.Globalization;

namespace Orvalis.Content;

/// <summary>The one form in which numbers are written to and read from stored text, whatever the system's language.</summary>
public static class Numbers
{
    public static CultureInfo Culture => CultureInfo.InvariantCulture;

    /// <summary>At most seven significant digits, a point, no grouping, and no sign on zero.</summary>
    public static string Format(float value) => value == 0 ? "0" : value.ToString("G7", Culture);

    public static string Format(int value) => value.ToString(Culture);

    /// <summary>The point as "x|y|z".</summary>
    public static string Format(Vector3 point) => $"{Format(point.X)}|{Format(point.Y)}|{Format(point.Z)}";

    /// <summary>Takes blanks around the number, a sign, a point and an exponent; no comma, and nothing infinite.</summary>
    public static bool TryParse(string? text, out float value)
    {
        if (float.TryParse(text, NumberStyles.Float, Culture, out value) && float.IsFinite(value))
        {
            return true;
        }

        value = 0;
        return false;
    }

    public static bool TryParse(string? text, out int value) => int.TryParse(text, NumberStyles.Integer, Culture, out value);

    /// <summary>Reads the first three parts as x, y and z; further parts are ignored.</summary>
    public static bool TryParse(ReadOnlySpan<string> parts, out Vector3 point)
    {
        point = default;
        return parts.Length >= 3
            && TryParse(parts[0], out point.X)
            && TryParse(parts[1], out point.Y)
            && TryParse(parts[2], out point.Z);
    }

    public static float ParseOr(string? text, float fallback) => TryParse(text, out float value) ? value : fallback;

    public static int ParseIntOr(string? text, int fallback) => TryParse(text, out int value) ? value : fallback;
}
