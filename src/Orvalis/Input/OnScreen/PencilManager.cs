using Orvalis.Accounts;

namespace Orvalis.Input;

/// <summary>
/// Keeps the stylus buttons: a pencil toggle that reveals the modes pan, zoom and rotate, which say what a drag of the
/// pen does. They show once a pen has been used.
/// </summary>
public sealed class PencilManager : Component
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/iPadCanvas/Pencil Controls";

    private const float ButtonSize = 80;
    private const float Gap = 12;

    public static PencilManager? instance
    {
        get => field.OrNull();
        private set;
    }

    public required ToggleCS pencilToggle { get; init; }

    public required ToggleCS panToggle { get; init; }

    public required ToggleCS rotateToggle { get; init; }

    public required ToggleCS zoomToggle { get; init; }

    public SceneObject pencilButton => pencilToggle.Owner;

    public SceneObject panButton => panToggle.Owner;

    public SceneObject rotateButton => rotateToggle.Owner;

    public SceneObject zoomButton => zoomToggle.Owner;

    public static SceneObject Template()
    {
        var row = new SceneObject("Pencil Controls");
        row.Rect.Place(Vector2.UnitX, new Vector2(-24, 0), new Vector2(4 * ButtonSize + 3 * Gap, ButtonSize));

        ToggleCS Toggle(string name, string icon, int place, Action<PencilManager> click)
        {
            var chip = new SceneObject(name, row);
            chip.Rect.Place(Vector2.UnitX, new Vector2(-place * (ButtonSize + Gap), 16), new Vector2(ButtonSize));
            chip.Add(new Image { Radii = CornerRadii.Full });
            chip.Add<Button>().Clicked += () => click(row.Require<PencilManager>());
            chip.Add<HoverTint>();
            chip.Icon(icon, tone: "infobox_icons");
            return chip.Add(new ToggleCS { upColorID = "info_box_dark_grey", downColorID = "iphone_colored_button" });
        }

        row.Add(new PencilManager
        {
            pencilToggle = Toggle("Pencil", "draw", 0, manager => manager.PencilButton()),
            zoomToggle = Toggle("Zoom", "finger_zoom", 1, manager => manager.ZoomButton()),
            panToggle = Toggle("Pan", "finger_pan", 2, manager => manager.PanButton()),
            rotateToggle = Toggle("Rotate", "finger_rotate", 3, manager => manager.RotateButton()),
        });
        return row;
    }

    /// <summary>Whether the screen is one of the large tablets that come with a stylus, or the user has asked for one.</summary>
    public static bool isIpadPro() =>
        (Math.Max(Screen.Width, Screen.Height), Math.Min(Screen.Width, Screen.Height))
            is ( > 2048, _) or (2048, 750 or 1356 or 1962)
        || Settings.GetInt(Stylus.EverUsedKey) == 1;

    public bool AllowPan() => panToggle.getState();

    public bool AllowZoom() => zoomToggle.getState();

    [Promised]
    public bool AllowRotate() => rotateToggle.getState();

    public void PanButton() => Choose(panToggle);

    public void ZoomButton() => Choose(zoomToggle);

    public void RotateButton() => Choose(rotateToggle);

    public void PencilButton() => ShowModes(!pencilToggle.getState());

    public void OnBeginScreenshot() => Owner.SetActive(false);

    public void OnEndScreenshot() => Owner.SetActive(true);

    protected override void OnCreate() => instance = this;

    protected override void OnFirstFrame()
    {
        ShowModes(false);
        pencilButton.SetActive(isIpadPro());
        float inset = SetCanvasBounds.instance.Bottom();
        Owner.Rect.AnchoredPosition = Owner.Rect.AnchoredPosition with { Y = inset + 122 };
        Owner.Rect.Height = inset + 188;
        ShareableContentManager.instance.onBeginScreenshot += OnBeginScreenshot;
        ShareableContentManager.instance.onEndScreenshot += OnEndScreenshot;
    }

    protected override void OnUpdate() => pencilButton.SetActive(Settings.GetInt(Stylus.ConnectedKey) == 1);

    private void ShowModes(bool show)
    {
        pencilToggle.setState(show);
        Choose(rotateToggle);
        panButton.SetActive(show);
        zoomButton.SetActive(show);
        rotateButton.SetActive(show);
    }

    private void Choose(ToggleCS mode)
    {
        panToggle.setState(mode == panToggle);
        zoomToggle.setState(mode == zoomToggle);
        rotateToggle.setState(mode == rotateToggle);
    }
}
