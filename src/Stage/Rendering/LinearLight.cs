namespace Stage.Rendering;

/// <summary>Converts between colours as they show on screen and amounts of light, which can be added and multiplied.</summary>
public static class LinearLight
{
    public static Vector4 FromColor(Color color) => new(Decode(color.R), Decode(color.G), Decode(color.B), color.A);

    public static Color ToColor(Vector4 light) => new(Encode(light.X), Encode(light.Y), Encode(light.Z), light.W);

    private static float Decode(float shown) => shown switch
    {
        1 => 1,
        <= 0.04045f => shown / 12.92f,
        _ => MathF.Pow((shown + 0.055f) / 1.055f, 2.4f),
    };

    private static float Encode(float light) => light switch
    {
        1 => 1,
        <= 0.0031308f => light * 12.92f,
        _ => 1.055f * MathF.Pow(light, 1 / 2.4f) - 0.055f,
    };
}
