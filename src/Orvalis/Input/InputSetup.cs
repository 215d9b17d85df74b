using Orvalis.Accounts;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Input;

/// <summary>Puts the components that read the user's input into a scene.</summary>
public static class InputSetup
{
    public static SceneObject Build() => SceneObject.Build(() =>
    {
        var input = new SceneObject("EventSystem");

        // The bindings come first: a drag let go over a panel must report its end before the mouse is switched off.
        input.Add<Controls>();
        input.Add<UIDetection>();
        input.Add<Stylus>();
        input.Add<mobileControlFunctions>();
        return input;
    });

    public static void AddScreens()
    {
        CanvasScreens.Add(ScreenSlot.PenButtons, PencilManager.TemplatePath, PencilManager.Template, ShownOn.Tablet);
        CanvasScreens.Add(ScreenSlot.Joystick, JoystickTemplate.Path, JoystickTemplate.Build);
        CanvasScreens.Add(ScreenSlot.Taps, ShowTaps.TemplatePath, ShowTaps.Template);
        CleanPicture.LeaveOut(() => [Joystick.instance?.Owner, PencilManager.instance?.Owner]);
    }
}
