using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Anatomy;

public sealed partial class SelectionFunctions
{
    private bool m_multiSelect;
    private bool m_forceMultiSelect;
    private bool m_usingMultiSelectKeybinding;
    private SceneObject? m_lastClickedObject;
    private Routine? waitingTap;

    /// <summary>Set by a double tap, for that frame: the waiting first tap was no tap of its own.</summary>
    private bool m_cancelSelect;

    /// <summary>Whether taps add to the selection and take from it, instead of replacing it.</summary>
    public bool MultiSelect
    {
        get => m_multiSelect;
        set => m_multiSelect = m_forceMultiSelect || value;
    }

    /// <summary>Multi-select as switched on by its button, whatever the keyboard does.</summary>
    public bool ForceMultiSelect
    {
        get => m_forceMultiSelect;
        set
        {
            m_forceMultiSelect = value;
            m_multiSelect = value || (m_multiSelect && m_usingMultiSelectKeybinding);
        }
    }

    /// <summary>Whether taps reach through faded structures.</summary>
    public bool TransparentSelect { get; set; }

    /// <summary>Whether a tap means the group that the structure is in.</summary>
    public bool ParentSelect { get; set; }

    /// <summary>While landmarks are shown it also tells their manager which one lies there.</summary>
    public SceneObject? GetStructureAtScreenPoint(Vector2 point)
    {
        Camera camera = ARModeController.instance is { arModeOn: true } ar
            ? ar.GetARBodyCamera()
            : ObjectInspectionCamera.instance.mainCamera;
        bool ignoresFaded = TransparentSelect && ViewSettings.IsFeatureOn(ViewSettings.FADE);
        SceneObject? Nearest(Func<SceneObject, bool>? counts) =>
            SecretColorManager.instance.GetStructuresAtScreenPoints([point], camera, ignoresFaded, counts)[0];
        SceneObject? picked = Nearest(null);

        // A pin that is seen through something faded is what the user means.
        if (BodyHighlightManager.instance.IsFaded(picked) && MusclePinsControl.instance.ArePinsOn()
            && SecretColorManager.instance.GetStructureAtScreenPoint(point, camera, true) is var behind && PinNames.IsPin(behind))
        {
            return behind;
        }

        // Who takes the body apart works his way in from the outside.
        if (Main_ZQ.instance is { MultiFadeMode: false, MultiHideMode: false })
        {
            bool isBehindFaded = BodyHighlightManager.instance.IsFaded(picked);
            picked = new TapTarget(Nearest).MeantAt(picked);
            ignoresFaded |= isBehindFaded && !BodyHighlightManager.instance.IsFaded(picked);
        }

        if (IsMeantForLandmarks(picked))
        {
            SecretColorManager.instance.SelectLandmarkAtScreenPoint(point, camera, ignoresFaded);
        }

        return picked;
    }

    public void ClickHandler(Vector2 point)
    {
        if (!Main_ZQ.instance.SafeToHandleInput() || ARModeController.instance is { IsPlacingPress: true })
        {
            return;
        }

        SceneObject? picked = m_lastClickedObject = GetStructureAtScreenPoint(point);
        if (picked == LastSelectedObject || (picked is not null && SelectedObjects.Contains(picked)))
        {
            waitingTap = StartRoutine(WaitThenSelect(picked));
        }
        else
        {
            SelectEvent(picked);
        }
    }

    public void DoubleClickHandler(Vector2 point)
    {
        if (!Main_ZQ.instance.SafeToHandleInput())
        {
            return;
        }

        m_cancelSelect = true;
        if (GetStructureAtScreenPoint(point) is not { } picked)
        {
            return;
        }

        if (picked != m_lastClickedObject || ARModeController.instance is { arModeOn: true })
        {
            SelectEvent(picked);
        }
        else
        {
            CameraFunctions.instance.CenterOnStructure(picked);
        }
    }

    /// <summary>Applies a tap that would deselect, unless it turns out to be the first half of a double tap.</summary>
    public IEnumerator WaitThenSelect(SceneObject? picked)
    {
        // Where the tap fell decides, not where the pointer has got to meanwhile.
        bool wasOverInterface = UIDetection.InputOverUI;
        for (float left = ControlValues.MouseDoubleClickWait; left > 0 && !m_cancelSelect; left -= Clock.SmoothedFrameTime)
        {
            yield return null;
        }

        if (!m_cancelSelect)
        {
            ApplyTap(picked.OrNull(), wasOverInterface);
        }

        m_cancelSelect = false;
    }

    /// <summary>Applies one tap on a structure, or on empty space.</summary>
    public void SelectEvent(SceneObject? picked) => ApplyTap(picked, UIDetection.InputOverUI);

    public void MultiSelectHandler(bool started)
    {
        // A release always counts: the view may have changed while the key was down.
        if (!started || (ViewSettings.IsFeatureOn(ViewSettings.MULTISELECT) && DrawManager.Instance.IsOff()))
        {
            m_usingMultiSelectKeybinding = started;
            MultiSelect = started;
        }
    }

    public void TransparentSelectHandler(bool started) => TransparentSelect = started;

    public void ParentSelectHandler(bool started) => ParentSelect = started;

    public void OnPrepareForNewView()
    {
        // A tap that still waits was meant for the view that is leaving.
        waitingTap?.Stop();
        deselectAll(ContentBoxMode.DoNotUpdate, force: true);
        ForceMultiSelect = false;
    }

    protected override void OnCreate()
    {
        Controls.OnClick += ClickHandler;
        Controls.OnDoubleClick += DoubleClickHandler;
        Controls.OnMultiSelect += MultiSelectHandler;
        Controls.OnTransparentSelect += TransparentSelectHandler;
        Controls.OnParentSelect += ParentSelectHandler;
    }

    protected override void OnFirstFrame()
    {
        ViewManager.instance.onPrepareForNewView += OnPrepareForNewView;
        StartRoutine(TapRehearsal.Play());
    }

    protected override void OnAfterUpdate() => m_cancelSelect = false;

    private static bool IsMeantForLandmarks(SceneObject? picked) =>
        GenericLandmarkManager.instance is { m_isActive: true } landmarks
        && (picked is null || landmarks.DoesObjectHaveLandmarkShader(picked));

    /// <summary>Each "^" at the start of a name sends a tap one level up.</summary>
    internal static SceneObject Bubble(SceneObject picked)
    {
        SceneObject target = picked;
        foreach (char _ in picked.Name.TakeWhile(letter => letter == '^'))
        {
            target = target.Parent ?? target;
        }

        return target;
    }

    private static void Record(TapStep step) =>
        HistoryManager.instance.RecordEvent(step.Select, step.Deselect, step.Fade, "", "", step.Hide, step.DeselectsAll);

    // The order matters: landmarks and pins take their turn even for a tap that fell on the interface.
    private void ApplyTap(SceneObject? picked, bool isOverInterface)
    {
        if (ARModeController.instance is { repositionModeOn: true })
        {
            return;
        }

        if (IsMeantForLandmarks(picked))
        {
            TapLandmark();
            return;
        }

        bool isPin = picked is not null && PinNames.IsPin(picked);
        ReleaseLandmark(updateInfoBox: isPin || isOverInterface);
        if (isPin)
        {
            MusclePinsControl.instance.SelectPin(picked!);
            return;
        }

        MusclePinsControl.instance.DeselectAllPins();
        if (!isOverInterface)
        {
            if (picked is null)
            {
                TapEmptySpace();
            }
            else
            {
                TapStructure(picked);
            }
        }

        ViewNavigationController.UpdateViewNavigatorData();
    }

    private void TapLandmark()
    {
        if (SelectedObjects.Count > 0 || LastSelectedObject is not null)
        {
            ClearSelection(ContentBoxMode.DoNotUpdate);
            Record(new TapStep(DeselectsAll: true));
        }

        GenericLandmarkManager.instance.PerformSelect(fromLandmarkInSearch: false, updateInfoBox: true);
    }

    private void TapEmptySpace()
    {
        if (m_multiSelect)
        {
            return;
        }

        bool hadSelection = SelectedObjects.Count > 0;
        ClearSelection();
        if (hadSelection)
        {
            Record(new TapStep(DeselectsAll: true));
        }
    }

    private void TapStructure(SceneObject picked)
    {
        string id = UtilityFunctions.getID(picked);
        bool fades = Main_ZQ.instance.MultiFadeMode;
        bool hides = !fades && Main_ZQ.instance.MultiHideMode;
        if (fades)
        {
            VisibilityFunctions.instance.transparentObjectByID(id, false, false);
        }
        else if (hides)
        {
            VisibilityFunctions.instance.hideObjectByID(id, false, false);
        }

        SceneObject bubbled = fades || hides ? Bubble(picked) : TapTarget.WholeOf(picked);
        TapStep step = ParentSelect && bubbled == picked ? TapGroupOf(picked) : ToggleSelection(picked, bubbled);
        Record(step with { Fade = fades ? id : "", Hide = hides ? id : "" });
    }

    private TapStep TapGroupOf(SceneObject picked)
    {
        SceneObject parent = picked.Parent ?? picked;
        SceneObject group = parent.Parent is { Parent.Name: "Body" } grandparent ? grandparent : parent;
        string id = UtilityFunctions.getID(group.Name);
        if (StructureManager.Find(guiMenu.ConvertSpecialIDToNormal(id)) is null)
        {
            // The pieces of a cross section hang under mere holders, which are no structures.
            return ToggleSelection(picked, picked);
        }

        bool replacesSelection = !m_multiSelect && SelectedObjects.Count > 0;
        return selectParent(group) ? new TapStep(Deselect: id) : new TapStep(Select: id, DeselectsAll: replacesSelection);
    }

    private TapStep ToggleSelection(SceneObject picked, SceneObject bubbled)
    {
        if (!UtilityFunctions.Renders(picked))
        {
            return new TapStep();
        }

        if (!Looks.IsSelected(picked) || Main_ZQ.instance.MultiHideMode)
        {
            using Change change = BeginChange();
            bool replacesSelection = !m_multiSelect && SelectedObjects.Count > 0;
            if (replacesSelection)
            {
                ClearSelection();
            }

            selectObject(bubbled, bubbled == picked ? "" : ContentBoxMode.BubbledUp);
            return new TapStep(Select: UtilityFunctions.getID(bubbled), DeselectsAll: replacesSelection);
        }

        if (m_multiSelect)
        {
            // A "^" part goes as it came: with its whole.
            SceneObject released = SelectedObjects.Contains(bubbled) ? bubbled : picked;
            deselectObject(released);
            return new TapStep(Deselect: UtilityFunctions.getID(released));
        }

        ClearSelection(ContentBoxMode.Placeholder);
        return new TapStep(DeselectsAll: true);
    }

    /// <summary>What one tap did, as the history wants to hear it.</summary>
    private sealed record TapStep(
        string Select = "", string Deselect = "", string Fade = "", string Hide = "", bool DeselectsAll = false);
}
