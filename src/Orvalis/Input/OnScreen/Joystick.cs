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

    public required Image background { get; init; }

    public required Image topCorners { get; init; }

    public required Text topHeaderText { get; init; }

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

    public required IReadOnlyList<Image> Icons { get; init; }

    /// <summary>The ring of the arrows and the slider's track.</summary>
    public required IReadOnlyList<Image> Grooves { get; init; }

    /// <summary>The hollow in which the knob moves.</summary>
    public required Image Well { get; init; }

    private static bool IsWanted => Settings.GetInt(SettingKey, 1) == 1;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    private static Vector2 ScreenSize => new(ScalingManager.ScaledScreenWidth, ScalingManager.ScaledScreenHeight);

    public void CloseJoystick() => Settings.SetInt(SettingKey, 0);

    public void UpdateColors(string newBGColor)
    {
        static Color Of(string id) => ColorManager.instance.GetColor(id);

        bool isDark = newBGColor == Theme.Black;
        string digit = Theme.Digit(newBGColor);
        Color line = Of("panel_line_" + digit);
        background.Color = Well.Color = Of("content_box_bg_normal_" + digit);
        background.BorderColor = Well.BorderColor = line;
        background.Shadow = isDark ? default : new Shadow(Of("panel_shadow"), Drop: 10, Blur: 40);
        topCorners.Color = Of(isDark ? "info_box_dark_grey" : "button_transparent");
        topHeaderText.Color = Of(isDark ? "infobox_icons" : "settings_text");
        foreach (Image groove in Grooves)
        {
            groove.Color = topCorners.Color;
        }

        foreach (Image icon in Icons)
        {
            icon.Color = Of(isDark ? "infobox_icons" : "button");
        }
    }

    public void UpdateFromRotation(bool newValue)
    {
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
    }

    protected override void OnFirstFrame()
    {
        startPosition = Rect.AnchoredPosition;
        lastScreenSize = ScreenSize;
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        LocalizationManager.instance?.uiReadyEvent += ShowTitle;
        LocalizationManager.instance?.languageChangeEvent += ShowTitle;
        UpdateColors(Theme.Current);
    }

    protected override void OnUpdate()
    {
        if (Enabled)
        {
            Pan();
            FollowKnob();
            RepeatFineZoom();
        }

        bool shouldShow = IsWanted && !DrawManager.Instance.IsRestrictingViewEditing();
        if (shouldShow == container.Owner.IsActive)
        {
            return;
        }

        Enabled = shouldShow;
        if (shouldShow)
        {
            Rect.AnchoredPosition = startPosition;
            dragManager.CorrectPosition();
            ShowTitle();
        }
    }

    private void ShowTitle()
    {
        if (Enabled && LocalizationManager.instance is { uiReady: true })
        {
            topHeaderText.Value = LocalizationManager.Text("settings_joystick");
        }
    }
}
