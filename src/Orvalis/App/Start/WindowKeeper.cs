/*
 * Restores the window's size and maximised state from Settings once, on creation, then writes them
 * back at each Screen.Resized while the component is enabled.
 */
namespace Orvalis.App;

/// <summary>Gives the window the size it had last time.</summary>
public sealed class WindowKeeper : Component
{
    private const string WidthKey = "window_width";
    private const string HeightKey = "window_height";
    private const string MaximisedKey = "window_maximised";

    protected override void OnCreate()
    {
        if (!Window.Exists)
        {
            Enabled = false;
            return;
        }

        // Both numbers must be above 0: a stored 1280 with a height of 0 leaves the size as it is.
        if (Settings.GetInt(WidthKey) is > 0 and var width && Settings.GetInt(HeightKey) is > 0 and var height)
        {
            Window.Size = (width, height);
        }

        Window.IsMaximised = Settings.GetInt(MaximisedKey) == 1;
    }

    protected override void OnEnable() => Screen.Resized += Remember;

    protected override void OnDisable() => Screen.Resized -= Remember;

    private static void Remember()
    {
        Settings.SetInt(MaximisedKey, Window.IsMaximised ? 1 : 0);
        // While maximised, only the flag is written, so the last normal size stays stored.
        if (!Window.IsMaximised)
        {
            Settings.SetInt(WidthKey, Window.Size.Width);
            Settings.SetInt(HeightKey, Window.Size.Height);
        }
    }
}
