namespace Orvalis.Input;

/// <summary>By how much a stored camera distance is stretched to suit the window's shape. Its size plays no part.</summary>
public static class ScreenFactor
{
    private const float TabletAspect = 2048f / 1536;

    public static float Current => For(Screen.Width, Screen.Height, UniversalAppMaster.IsIPad());

    public static float For(float width, float height, bool isTablet)
    {
        if (height <= width)
        {
            return 1;
        }

        // Never below 1: in a tall, narrow window the camera would come closer and cut off head and feet.
        return isTablet ? MathF.Max(1, TabletAspect * width / height) : height / width;
    }
}
