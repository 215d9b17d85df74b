namespace Orvalis.UI;

/// <summary>Curves that the interface sets again and again.</summary>
public static class ClipPlayerExtensions
{
    /// <summary>Eases all four channels from the colour that the element has now.</summary>
    public static void EaseColorTo(this ClipPlayer clip, Graphic element, Color color, float seconds)
    {
        clip.EaseTo(element, CanvasProperties.Red, color.R, seconds);
        clip.EaseTo(element, CanvasProperties.Green, color.G, seconds);
        clip.EaseTo(element, CanvasProperties.Blue, color.B, seconds);
        clip.EaseTo(element, CanvasProperties.Alpha, color.A, seconds);
    }
}
