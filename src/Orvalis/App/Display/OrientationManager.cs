namespace Orvalis.App;

/// <summary>Watches the window's size and safe area; after each change it rescales the interface and says so once.</summary>
public sealed class OrientationManager : Component
{
    // A copy of its own: the one that the insets keep changes whenever anybody reads them.
    private (Vector2 Size, Insets SafeArea)? lastSeen;

    /// <summary>With true for landscape. Also raised once when the canvas has been filled.</summary>
    public event Action<bool>? onOrientationChange;

    public static OrientationManager Instance { get; private set; } = null!;

    /// <summary>The one rule for the whole interface: a square window is upright.</summary>
    public static bool IsLandscape => Screen.Width > Screen.Height;

    protected override void OnCreate() => Instance = this;

    protected override void OnUpdate()
    {
        if (CanvasInitializer.instance is not { initialized: true } || lastSeen == (Screen.Size, Screen.SafeArea))
        {
            return;
        }

        lastSeen = (Screen.Size, Screen.SafeArea);
        ScalingManager.UpdateScaling();
        onOrientationChange?.Invoke(IsLandscape);
    }
}
