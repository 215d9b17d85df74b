using Orvalis.Drawing;
using Orvalis.Overlays;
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
        Report("Fade", isOn: !isSelectedObjectFaded);
        Record(isSelectedObjectFaded ? MakeSolid() : Fade());
    }

    public void HideButton()
    {
        Report("Hide", isOn: !isSelectedObjectHidden);
        Step step = isSelectedObjectHidden ? Show() : Hide();
        RadiusBlaster.ResetRadiusBlast();
        Record(step);
        StructureTagManager.instance?.DetermineObscuredStructuresWithTags();
    }

    /// <summary>Shown, faded, hidden and round again, leaving out what the view does not allow.</summary>
    public void VisibilityCycleHandler() =>
        Record(MayChangeSelection && Selection.LastSelectedObject is not null ? Cycle() : new());

    public void HideStructureHandler() =>
        Record(MayChangeSelection ? Toggle(isSelectedObjectHidden, CanHide(), HideByKey) : new());

    public void FadeStructureHandler() =>
        Record(MayChangeSelection ? Toggle(isSelectedObjectFaded, CanFade(), FadeByKey) : new());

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

    private static void Record(Step step)
    {
        HistoryManager.instance.RecordEvent(toFade: step.Fade, toSolid: step.Solid, toShow: step.Show, toHide: step.Hide);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    private Step Cycle()
    {
        if (!isSelectedObjectFaded && !isSelectedObjectHidden && CanFade())
        {
            return FadeByKey();
        }

        return Toggle(isSelectedObjectHidden || (isSelectedObjectFaded && !CanHide()), CanHide(), HideByKey);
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
        if (isSelectedObjectFaded || isSelectedObjectHidden)
        {
            Report(isSelectedObjectFaded ? "Fade" : "Hide", isOn: false);
        }
    }

    private Step Fade()
    {
        GUIFunctions.instance.transparentSelectedObjects();
        SetFlags(faded: true, hidden: false);
        return new() { Fade = SelectedIDs };
    }

    // Also solid, so that it comes back solid when it is next shown.
    private Step Hide()
    {
        GUIFunctions.instance.hideSelectedObjects();
        SetFlags(faded: false, hidden: true);
        string ids = SelectedIDs;
        return new() { Solid = ids, Hide = ids };
    }

    private Step MakeSolid()
    {
        GUIFunctions.instance.solidSelectedObjects();
        SetFlags(faded: false, hidden: false);
        return new() { Solid = SelectedIDs };
    }

    private Step Show() => new() { Show = MakeSolid().Solid };

    private sealed record Step(string Fade = "", string Solid = "", string Show = "", string Hide = "");
}
