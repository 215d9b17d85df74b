using Orvalis.Drawing;
using Orvalis.Views;

namespace Orvalis.Anatomy;

// Fading and hiding the selection as a whole, by button or by key. Each command is one undo step; a key that changes
// nothing hands in an empty one, which the history ignores.
public sealed partial class VisibilityButtonsControl
{
    private const string Category = "Content Box";

    private static bool MayChangeSelection =>
        Main_ZQ.instance.SafeToHandleInput() && Selection.SelectedObjects.Count > 0 && !DrawManager.Instance.IsInEditMode();

    private static string SelectedIDs => string.Join('|', GUIFunctions.NameSelection().Select(UtilityFunctions.getID));

    public void FadeButton()
    {
        Report("Fade", isOn: !IsSelectionFaded);
        Record(IsSelectionFaded ? MakeSolid() : Fade());
    }

    public void HideButton()
    {
        Report("Hide", isOn: !IsSelectionHidden);
        Step step = IsSelectionHidden ? Show() : Hide();
        RadiusBlaster.ResetRadiusBlast();
        Record(step);
    }

    /// <summary>Shown, faded, hidden and round again, leaving out what the view does not allow.</summary>
    public void VisibilityCycleHandler() =>
        Record(MayChangeSelection && Selection.LastSelectedObject is not null ? Cycle() : new());

    public void HideStructureHandler() =>
        Record(MayChangeSelection ? Toggle(IsSelectionHidden, CanHide(), HideByKey) : new());

    public void FadeStructureHandler() =>
        Record(MayChangeSelection ? Toggle(IsSelectionFaded, CanFade(), FadeByKey) : new());

    public void HideOtherStructuresHandler()
    {
        if (Main_ZQ.instance.SafeToHandleInput() && Selection.SelectedObjects.Count > 0)
        {
            Selection.ToggleOthersVisibility();
            Log.Info("Toggle Others On/Off");
        }
    }

    private static void Report(string button, bool isOn) =>
        KestruneAnalyticsWrapper.doEventHit(Category, button, isOn ? "On" : "Off");

    private void Record(Step step)
    {
        // A switch has flipped by itself when it was pressed, also if that changed nothing on the body.
        UpdateButtonStates();
        HistoryManager.instance.RecordEvent(toFade: step.Fade, toSolid: step.Solid, toShow: step.Show, toHide: step.Hide);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    private Step Cycle()
    {
        if (!IsSelectionFaded && !IsSelectionHidden && CanFade())
        {
            return FadeByKey();
        }

        return Toggle(IsSelectionHidden || (IsSelectionFaded && !CanHide()), CanHide(), HideByKey);
    }

    private Step Toggle(bool isOn, bool isAllowed, Func<Step> turnOn)
    {
        if (!isOn)
        {
            return isAllowed ? turnOn() : new();
        }

        ReportLeaving();
        RadiusBlaster.ResetRadiusBlast();
        return Show();
    }

    private Step FadeByKey()
    {
        ReportLeaving();
        Report("Fade", isOn: true);
        return Fade();
    }

    private Step HideByKey()
    {
        ReportLeaving();
        Report("Hide", isOn: true);
        return Hide();
    }

    private void ReportLeaving()
    {
        if (IsSelectionFaded || IsSelectionHidden)
        {
            Report(IsSelectionFaded ? "Fade" : "Hide", isOn: false);
        }
    }

    private Step Fade()
    {
        GUIFunctions.instance.transparentSelectedObjects();
        return new() { Fade = SelectedIDs };
    }

    // Also solid, so that it comes back solid when it is next shown.
    private Step Hide()
    {
        GUIFunctions.instance.hideSelectedObjects();
        string ids = SelectedIDs;
        return new() { Solid = ids, Hide = ids };
    }

    private Step MakeSolid()
    {
        GUIFunctions.instance.solidSelectedObjects();
        return new() { Solid = SelectedIDs };
    }

    private Step Show() => new() { Show = MakeSolid().Solid };

    private sealed record Step(string Fade = "", string Solid = "", string Show = "", string Hide = "");
}
