/*
 * Registers a builder for the tablet's canvas and one for the phone's. Each builds the canvas
 * object with its managers, an empty parent for the screens and the loading screen;
 * CanvasInitializer fills that parent in its first frame.
 */
using Orvalis.Input;

namespace Orvalis.App;

/// <summary>The two canvas templates, with the screens that the features have added to <see cref="CanvasScreens"/>.</summary>
public static class DeviceCanvas
{
    public static void RegisterTemplates()
    {
        // The lambda puts off reading CanvasScreens until the canvas is built, because features
        // add their screens after the templates are registered.
        Templates.Register(CanvasInitializer.TabletPath, () => Template("iPad Canvas", ShownOn.Tablet));
        Templates.Register(CanvasInitializer.PhonePath, () => Template("iPhone Canvas", ShownOn.Phone));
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
        canvas.Add(new CanvasInitializer
        {
            parentObject = screens,
            prefabs = CanvasScreens.PathsOn(device),
        });

        LoadingScreenTemplate.Build(canvas, isPhone: device == ShownOn.Phone);
        return canvas;
    }
}
