using System.Text.Json;

namespace Orvalis.Drawing;

/// <summary>Tool, colour and widths: those that are chosen now, or those that a piece was drawn with.</summary>
public sealed record DrawSettingsData
{
    /// <summary>In screen pixels. More than these can only be meant to bring the program to a halt.</summary>
    public const float WidestLine = 32, WidestEraser = 120;

    public string drawType = nameof(DrawingType.Pencil);

    /// <summary>RRGGBBAA.</summary>
    public string drawColorHexString = "000000FF";

    /// <summary>In screen pixels.</summary>
    public float drawThickness = 18, eraserThickness = 65;

    /// <summary>None, with a line in the log, for a text that is no JSON object.</summary>
    public static DrawSettingsData? CreateFromJSON(string? json) => DrawingJson.Read(json, Read);

    public string ConvertToJSON() => DrawingJson.Write(Write);

    public DrawingType GetDrawingType() => Enum.GetValues<DrawingType>().FirstOrDefault(type => type.ToString() == drawType);

    public void SetDrawingType(DrawingType type) => drawType = Enum.GetName(type) ?? nameof(DrawingType.Pencil);

    public Color GetColor()
    {
        if (Color.TryParse("#" + drawColorHexString, out Color color))
        {
            return color;
        }

        Log.Once(LogLevel.Warning, "DrawSettingsData - GetColor(): parseing color string failed; defaulting to black.");
        return Color.Black;
    }

    /// <summary>The alpha stays as it is.</summary>
    public void SetColor(Color color) => drawColorHexString = color.WithAlpha(GetDrawingAlpha()).ToHex();

    public float GetDrawingAlpha() => GetColor().A;

    public void SetDrawingAlpha(float alpha) => drawColorHexString = GetColor().WithAlpha(alpha).ToHex();

    internal static DrawSettingsData Read(JsonElement json) => json.ValueKind != JsonValueKind.Object ? new() : new()
    {
        drawType = json.TextOf(nameof(drawType)),
        drawColorHexString = json.TextOf(nameof(drawColorHexString)),
        drawThickness = Math.Clamp(json.NumberOf(nameof(drawThickness)), 0, WidestLine),
        eraserThickness = Math.Clamp(json.NumberOf(nameof(eraserThickness)), 0, WidestEraser),
    };

    internal void Write(Utf8JsonWriter json)
    {
        json.WriteString(nameof(drawType), drawType);
        json.WriteString(nameof(drawColorHexString), drawColorHexString);
        json.WriteNumber(nameof(drawThickness), drawThickness);
        json.WriteNumber(nameof(eraserThickness), eraserThickness);
    }
}
