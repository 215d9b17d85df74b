namespace Orvalis.ContentKit.Views;

/// <summary>Positions are written to a fifth of a millimetre; more digits would only be noise in the pack.</summary>
public static class Rounding
{
    public static float Length(float value) => MathF.Round(value, 3);

    public static Vector3 Position(Vector3 point) => new(Length(point.X), Length(point.Y), Length(point.Z));
}
