using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Overlays;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.Accounts;

/// <summary>A picture of the window without its controls. Labels, drawings, notes and the info box stay in it.</summary>
public static class CleanPicture
{
    /// <summary>The controls are invisible for one frame, and nothing moves.</summary>
    public static IEnumerator Take(Action<Screenshot> taken)
    {
        // Begun at the very end of a frame, so that the next one is drawn whole with the controls gone.
        yield return Wait.EndOfFrame;
        Component?[] controls =
        [
            UIBarManager.instance, BottomBarIPhone.instance, MainMenuScreen.instance, ViewNavigationController.instance,
            SystemsTray.instance, OrvalisPopupManager.instance, SlidingAlertManager.instance, Spinner.instance,
            BorderIndicator.instance, AR.ARButton.instance, AnatomySearchScreen.instance, Joystick.instance,
            PencilManager.instance,

            // While the user draws, there is nothing in the box but tools.
            DrawManager.Instance.IsOff() ? null : InfoBox.instance,
        ];
        IEnumerable<SceneObject> crosses = StructureTagManager.instance?.Tags.Select(label => label.closeButton.Owner) ?? [];
        (CanvasGroup Look, float Alpha)[] before =
        [
            .. controls.OfType<Component>().Select(control => control.Owner)
                .Concat(crosses).Concat(NotepadManager.instance?.Tools ?? [])
                .Select(control => control.GetOrAdd<CanvasGroup>()).Select(look => (look, look.Alpha)),
        ];
        Array.ForEach(before, control => control.Look.Alpha = 0);
        try
        {
            yield return Wait.EndOfFrame;
            taken(Screenshot.Take());
        }
        finally
        {
            Array.ForEach(before, control => control.Look.Alpha = control.Alpha);
        }
    }
}
