namespace Stage;

/// <summary>The small sums that .NET lacks or does differently: every mix here holds its share between 0 and 1.</summary>
public static class Maths
{
    public static float Clamp01(float value) => Clamp(value, 0, 1);

    /// <summary>
    /// Unlike <see cref="Math.Clamp(float, float, float)"/> it bears crossed limits: the lower is tested first.
    /// </summary>
    public static float Clamp(float value, float lower, float upper) => value < lower ? lower : value > upper ? upper : value;

    public static float Lerp(float from, float to, float share) => float.Lerp(from, to, Clamp01(share));

    public static Vector3 Lerp(Vector3 from, Vector3 to, float share) => Vector3.Lerp(from, to, Clamp01(share));

    /// <summary>How far <paramref name="value"/> lies on the way between the two, 0 where they are equal.</summary>
    public static float InverseLerp(float from, float to, float value) => from == to ? 0 : Clamp01((value - from) / (to - from));

    public static float SmoothStep(float from, float to, float share)
    {
        float t = Clamp01(share);
        return float.Lerp(from, to, t * t * (3 - 2 * t));
    }

    /// <summary>Wraps a value into 0 up to, but not including, <paramref name="length"/>.</summary>
    public static float Repeat(float value, float length)
    {
        float wrapped = value - MathF.Floor(value / length) * length;
        return wrapped >= length || wrapped < 0 ? 0 : wrapped;
    }

    /// <summary>Runs from 0 to <paramref name="length"/> and back again as the value grows.</summary>
    public static float PingPong(float value, float length) => length - MathF.Abs(Repeat(value, 2 * length) - length);

    /// <summary>Whether two points are the same but for rounding.</summary>
    public static bool Coincides(this Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-10f;

    /// <summary>The direction with length 1, or zero for a vector too short to have one.</summary>
    public static Vector3 Normalized(this Vector3 vector) =>
        vector.Length() is > 1e-5f and var length ? vector / length : default;

    /// <inheritdoc cref="Normalized(Vector3)"/>
    public static Vector2 Normalized(this Vector2 vector) =>
        vector.Length() is > 1e-5f and var length ? vector / length : default;
}
