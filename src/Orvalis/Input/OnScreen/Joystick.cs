using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.InfoPanel;

namespace Orvalis.Input;

/// <summary>
/// A floating panel that moves the camera without gestures: a knob that keeps turning the body while it is held aside,
/// four arrows that pan, and a zoom slider with two fine buttons. The setting "joystick_on" shows it.
/// </summary>
public sealed partial class Joystick : CanvasComponent
{
    public const string SettingKey = "joystick_on";

    private Vector2 lastScreenSize;
    private Vector2 startPosition;

    public static Joystick? instance
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>The knob's greatest offset. It follows the pointer by one canvas unit for each pixel.</summary>
    public float maxDistance { get; init; } = 100;

    /// <summary>0 is the farthest, 1 the nearest.</summary>
    public required Slider zoomSlider { get; init; }

    /// <summary>The knob.</summary>
    public required CanvasRect joystickTrans { get; init; }

    /// <summary>The part that is shown and hidden.</summary>
    public required CanvasRect container { get; init; }

    public required DragManager dragManager { get; init; }

    /// <summary>Whether the panel shows. It can be switched on only while its setting is.</summary>
    public new bool Enabled
    {
        get => container.Owner.IsActive && IsWanted;
        set
        {
            if (value && IsWanted)
            {
                container.Owner.SetActive(true);
                UpdateZoomSlider(Orbit.Closeness);
            }
            else if (container.Owner.IsActive)
            {
                LetGoOfEverything();
                container.Owner.SetActive(false);
            }
        }
    }

    private static bool IsWanted => Settings.GetInt(SettingKey, 1) == 1;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    private static Vector2 ScreenSize => new(ScalingManager.ScaledScreenWidth, ScalingManager.ScaledScreenHeight);

    public void CloseJoystick() => Settings.SetInt(SettingKey, 0);

    public void UpdateColors(string newBGColor) => Themed.Apply(Owner, newBGColor);

    public void UpdateFromRotation(bool newValue)
    {
        (dragManager.minYPoint, dragManager.maxXPoint) = (InfoBoxMargins.Bottom, InfoBoxMargins.Right);
        if (Enabled)
        {
            AdjustPositionBasedOnRatios(lastScreenSize.X, lastScreenSize.Y, ScreenSize.X, ScreenSize.Y);
            dragManager.CorrectPosition();
        }

        lastScreenSize = ScreenSize;
    }

    /// <summary>Keeps the panel at the same share of the room it has. Sizes are canvas units.</summary>
    public void AdjustPositionBasedOnRatios(float oldWidth, float oldHeight, float newWidth, float newHeight)
    {
        var taken = new Vector2(Rect.Width, dragManager.maxYPoint);
        Vector2 oldRoom = Vector2.Max(Vector2.One, new Vector2(oldWidth, oldHeight) - taken);
        Rect.AnchoredPosition *= (new Vector2(newWidth, newHeight) - taken) / oldRoom;
    }

    protected override void OnCreate()
    {
        instance = this;
        zoomSlider.ValueChanged += UpdateZoomScale;
        Theme.Changed += UpdateColors;
    }

    protected override void OnFirstFrame()
    {
        startPosition = Rect.AnchoredPosition;
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        UpdateFromRotation(OrientationManager.IsLandscape);
    }

    protected override void OnUpdate()
    {
        if (Enabled)
        {
            Pan();
            FollowKnob();
            RepeatFineZoom();
        }

        // In AR mode it would turn a camera that nobody sees.
        bool shouldShow = IsWanted && !DrawManager.Instance.IsRestrictingViewEditing()
            && ARModeController.instance is not { arModeOn: true };
        if (shouldShow == container.Owner.IsActive)
        {
            return;
        }

        Enabled = shouldShow;
        if (shouldShow)
        {
            Rect.AnchoredPosition = startPosition;
            dragManager.CorrectPosition();
        }
    }
}
