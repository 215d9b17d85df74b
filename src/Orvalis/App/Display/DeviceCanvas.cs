/*
 * Registers the screens' templates and the two canvases that carry them. One ordered table gives
 * each screen's path, builder and device. RegisterTemplates registers every entry, and Template
 * later picks the paths that suit its device and hands them to CanvasInitializer, which
 * instantiates them by path in its first frame.
 */
namespace Orvalis.App;

/// <summary>The two canvas templates, and the one list that says which screens lie on them and in what order.</summary>
public static class DeviceCanvas
{
    /// <summary>
    /// The same text as CanvasInitializer.TabletPath, as PhonePath is to its namesake there; a path
    /// changed in one place only would no longer lead to this template.
    /// </summary>
    public const string TabletPath = "universal_assets/prefabs/CanvasPrefabs/iPadCanvas/iPad Canvas";
    public const string PhonePath = "universal_assets/prefabs/CanvasPrefabs/iPhoneCanvas/iPhone Canvas";

    /// <summary>From back to front.</summary>
    private static readonly ScreenTemplate[] Screens =
    [
        new(TemporaryUIParent.TemplatePath, TemporaryUIParent.Template),
        new(PinLabel.TemplatePath, PinLabel.Template),
        new(LeftUnsafeAreaManager.TemplatePath, LeftUnsafeAreaManager.Template),
        new(PencilManager.TemplatePath, PencilManager.Template, ShownOn.Tablet),
        new(JoystickTemplate.Path, JoystickTemplate.Build),
        new(ViewNavigationTemplate.TabletPath, ViewNavigationTemplate.Tablet, ShownOn.Tablet),
        new(ViewNavigationTemplate.PhonePath, ViewNavigationTemplate.Phone, ShownOn.Phone),
        new(InfoBoxTemplate.Path, InfoBoxTemplate.Build),
        new(ToolBarTemplate.Path, ToolBarTemplate.Build, ShownOn.Tablet),
        new(OrvalisPopupManager.TemplatePath, OrvalisPopupManager.Template),
        new(SlidingAlertManager.TemplatePath, SlidingAlertManager.Template),
        new(Spinner.TemplatePath, Spinner.Template),
        new(ShowTaps.TemplatePath, ShowTaps.Template),
    ];

    private enum ShownOn
    {
        Both,
        Tablet,
        Phone,
    }

    public static void RegisterTemplates()
    {
        Array.ForEach(Screens, screen => Templates.Register(screen.Path, screen.Builder));
        // Kept out of the table because CanvasInitializer instantiates the movie player itself,
        // after the listed screens and on both devices.
        Templates.Register(CanvasInitializer.MoviePlayerPath, MoviePlayer.Template);
        Templates.Register(TabletPath, () => Template("iPad Canvas", ShownOn.Tablet));
        Templates.Register(PhonePath, () => Template("iPhone Canvas", ShownOn.Phone));
    }

    private static SceneObject Template(string name, ShownOn device)
    {
        var canvas = new SceneObject(name);
        canvas.Add<CanvasRoot>();
        canvas.Add<ScalingManager>();
        canvas.Add<SetCanvasBounds>();
        canvas.Add<OrientationManager>();
        canvas.Add<orientationFunctions>();
        if (device == ShownOn.Phone)
        {
            canvas.Add<iPhoneOrientationManager>();
        }

        var screens = new SceneObject("ParentObject", canvas);
        screens.Rect.Stretch();
        // Filtering keeps the table's order, which is the order of instantiation. Of the 13
        // entries a tablet gets 12, without the phone's navigation, and a phone gets 10, without
        // the pencil, the tablet's navigation and the tool bar.
        canvas.Add(new CanvasInitializer
        {
            parentObject = screens,
            prefabs = [.. Screens.Where(item => item.On == ShownOn.Both || item.On == device).Select(item => item.Path)],
        });

        // Built together with the canvas, so it is there before CanvasInitializer's first frame
        // brings the screens.
        LoadingScreenTemplate.Build(canvas, isPhone: device == ShownOn.Phone);
        return canvas;
    }

    /// <summary>
    /// An entry that names no device goes on both canvases.
    /// </summary>
    private sealed record ScreenTemplate(string Path, Func<SceneObject> Builder, ShownOn On = ShownOn.Both);
}
