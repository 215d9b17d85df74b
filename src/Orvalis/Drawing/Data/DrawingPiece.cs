using System.Text.Json;

namespace Orvalis.Drawing;

/// <summary>One stroke or shape. Once it has joined a drawing it never changes.</summary>
public sealed class DrawingPiece(DrawSettingsData chosen)
{
    private const int MostPoints = 2000;

    public readonly DrawSettingsData settings = chosen with { };

    /// <summary>In screen pixels: every point of a stroke, or the two ends of a shape's drag.</summary>
    public List<Vector2> mousePoints = [];

    /// <summary>Where pixel (0, 0) lies in the world.</summary>
    public Vector3 position;

    /// <summary>World units to a pixel.</summary>
    public float scale;

    public float originalScreenWidth, originalScreenHeight;
    public Vector3 originalBottomLeft, originalTopRight;

    /// <summary>False for pieces of older records, which left screen size and corners to their drawing.</summary>
    public bool hasPropagatedValues;

    private byte[]? written;

    public bool NeedsTransformData() => position == Vector3.Zero && scale == 0;

    public void SetTransformValues(Vector3 linePosition, float lineScale, Vector2 screen, Vector3 bottomLeft, Vector3 topRight)
    {
        (position, scale, originalScreenWidth, originalScreenHeight) = (linePosition, lineScale, screen.X, screen.Y);
        (originalBottomLeft, originalTopRight, hasPropagatedValues) = (bottomLeft, topRight, true);
    }

    internal static DrawingPiece Read(JsonElement json) => new(DrawSettingsData.Read(json.MemberOf(nameof(settings))))
    {
        mousePoints = json.ListOf(nameof(mousePoints), MostPoints, point => point.AsVector().AsVector2()),
        position = json.VectorOf(nameof(position)),
        scale = json.NumberOf(nameof(scale)),
        originalScreenWidth = json.NumberOf(nameof(originalScreenWidth)),
        originalScreenHeight = json.NumberOf(nameof(originalScreenHeight)),
        originalBottomLeft = json.VectorOf(nameof(originalBottomLeft)),
        originalTopRight = json.VectorOf(nameof(originalTopRight)),
        hasPropagatedValues = json.FlagOf(nameof(hasPropagatedValues)),
    };

    /// <summary>Its text is made once: the whole drawing is written again after every stroke.</summary>
    internal void WriteWhole(Utf8JsonWriter json) =>
        json.WriteRawValue(written ??= DrawingJson.WriteBytes(Write), skipInputValidation: true);

    private void Write(Utf8JsonWriter json)
    {
        json.WriteObject(nameof(settings), settings.Write);
        json.WriteObjects(nameof(mousePoints), mousePoints, point =>
        {
            json.WriteNumber("x", point.X);
            json.WriteNumber("y", point.Y);
        });
        json.WriteVector(nameof(position), position);
        json.WriteNumber(nameof(scale), scale);
        json.WriteNumber(nameof(originalScreenWidth), originalScreenWidth);
        json.WriteNumber(nameof(originalScreenHeight), originalScreenHeight);
        json.WriteVector(nameof(originalBottomLeft), originalBottomLeft);
        json.WriteVector(nameof(originalTopRight), originalTopRight);
        json.WriteBoolean(nameof(hasPropagatedValues), hasPropagatedValues);
    }
}
