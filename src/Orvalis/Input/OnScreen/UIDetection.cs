namespace Orvalis.Input;

/// <summary>Knows whether input belongs to the interface.</summary>
[Placeholder]
public static class UIDetection
{
    public static bool CanUseMouse => true;

    public static bool CanUseKeyboard => true;

    public static bool CanUseTouch => true;

    public static bool SafeForScroll() => true;
}
