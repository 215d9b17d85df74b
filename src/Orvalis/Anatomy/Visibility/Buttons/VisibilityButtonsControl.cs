using Orvalis.InfoPanel;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Anatomy;

/// <summary>
/// The info box's row of buttons that fade and hide the selection or select the others, and the keys that do the same.
/// The row holds many sets of buttons and shows the one that fits the drawing mode, the selection and the view.
/// </summary>
public sealed partial class VisibilityButtonsControl : InfoBoxSection<VisibilityButtonsControl>
{
    private static SelectionFunctions Selection => SelectionFunctions.instance;

    private static bool HasSelection => Selection.LastSelectedObject is not null && Selection.SelectedObjects.Count > 0;

    private static bool IsSelectionFaded => LooksOfSelection is [UtilityFunctions.Faded];

    private static bool IsSelectionHidden => LooksOfSelection is [UtilityFunctions.Hidden];

    private static int[] LooksOfSelection => !HasSelection ? [] :
    [
        .. Selection.SelectedObjects
            .Select(structure => UtilityFunctions.findSystemObjectVisibility(structure, reset: true))
            .Where(code => code != UtilityFunctions.NothingRenders)
            .Distinct(),
    ];

    /// <summary>Drawing cannot go on without them.</summary>
    public override HeightRank Rank => Pen.IsOff() ? HeightRank.Tools : HeightRank.Firm;

    public override bool IsOn() => currentState is not VisibilityButtonsNoneState;

    /// <summary>The keys may do only what the row offers.</summary>
    public bool CanFade() => ViewSettings.IsFeatureOn(ViewSettings.FADE) && fadeButtons.Exists(IsOffered);

    /// <inheritdoc cref="CanFade"/>
    public bool CanHide() => hideButtons.Exists(IsOffered);

    /// <summary>The row itself always changes at once; <paramref name="force"/> is for the options below it.</summary>
    public override void DetermineActiveState(bool force = false)
    {
        VisibilityButtonsState chosen = ChooseState();
        OptionsDropdownTab.instance?.DetermineActiveState(force);
        ForceState(chosen);
        AskForHeight();
    }

    public override void UpdateFromSelectionChange()
    {
        DetermineActiveState(false);
        UpdateButtonStates(false);
    }

    /// <summary>Lights Fade or Hide when all that is selected is faded, or hidden.</summary>
    public void UpdateButtonStates(bool force = false)
    {
        (bool isFaded, bool isHidden) = (IsSelectionFaded, IsSelectionHidden);
        fadeButtons.ForEach(button => Light(button, isFaded, force));
        hideButtons.ForEach(button => Light(button, isHidden, force));
        if (currentState is VisibilityButtonsDrawOptionsState or VisibilityButtonsDrawClearAllState)
        {
            UpdateDrawButtonStates();
        }

        Light(cancelPlanePosition, isOn: false, force);
        Light(confirmPlanePosition, isOn: false, force);
    }

    public void SelectOthersButton()
    {
        KestruneAnalyticsWrapper.doEventHit(Category, "Select others");
        Selection.SelectOthers();
    }

    protected override State FirstState() => new VisibilityButtonsNormalState(this);

    protected override void OnCreate()
    {
        base.OnCreate();
        Controls.OnVisibilityCycle += VisibilityCycleHandler;
        Controls.OnHideStructure += HideStructureHandler;
        Controls.OnFadeStructure += FadeStructureHandler;
        Controls.OnHideOtherStructures += HideOtherStructuresHandler;
        Controls.OnUndo += UndoStrokeHandler;
        Controls.OnRedo += RedoStrokeHandler;
        BodyHighlightManager.instance.onVisibilityChange += () => UpdateButtonStates();
    }

    private static bool IsOffered(AnimatedButton button) => button.Owner.IsActiveInHierarchy;

    private static void Light(AnimatedButton button, bool isOn, bool force)
    {
        force |= !IsOffered(button);
        if (isOn)
        {
            button.TurnOn(force);
        }
        else
        {
            button.TurnOff(force);
        }
    }

    /// <summary>Despite the setting's name, the systems that it lists are those that may be neither faded nor hidden.</summary>
    private static bool IsSelectionProtected() =>
        ViewSettings.GetStringValue(ViewSettings.LIMIT_FADE_AND_HIDE_TO_SYSTEMS) is { Length: > 0 } limit
        && StructureManager.Find(UtilityFunctions.getID(Selection.LastSelectedObject))?.GetSystems() is { } systems
        && limit.Split('|').Any(systems.Contains);

    private VisibilityButtonsState ChooseState()
    {
        if (Pen.IsInEditMode())
        {
            return new VisibilityButtonsDrawOptionsState(this);
        }

        if (Pen.IsInMoveBodyMode())
        {
            return new VisibilityButtonsDrawClearAllState(this);
        }

        return Pen.IsInPositionPlaneMode() ? new VisibilityButtonsDrawPlacePlaneState(this) : ChooseStateForSelection();
    }

    private VisibilityButtonsState ChooseStateForSelection()
    {
        if (!HasSelection || !ViewSettings.IsFeatureOn(ViewSettings.FADE) || IsSelectionProtected())
        {
            return new VisibilityButtonsNoneState(this);
        }

        bool hide = ViewSettings.IsFeatureOn(ViewSettings.HIDE), others = ViewSettings.IsFeatureOn(ViewSettings.SELECT_OTHERS);
        return (Hide: hide, Others: others) switch
        {
            (Hide: true, Others: true) => new VisibilityButtonsNormalState(this),
            (Hide: true, Others: false) => new VisibilityButtonsFadeAndHideOnlyState(this),
            (Hide: false, Others: true) => new VisibilityButtonsFadeAndSelectOthersOnlyState(this),
            _ => new VisibilityButtonsFadeOnlyState(this),
        };
    }
}
