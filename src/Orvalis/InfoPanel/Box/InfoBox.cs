using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// The floating panel that shows what is selected and what the view offers. It has the positioner place it, and tells
/// its sections when to decide, refresh and recolour. A slot that no section has taken is skipped.
/// </summary>
public sealed class InfoBox : StateMachine
{
    private const float LowHeight = 800;

    private readonly Dictionary<InfoBoxSlot, InfoBoxSection> sections = [];

    /// <summary>Absent until the canvas has been filled.</summary>
    public static InfoBox? instance
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>In canvas units.</summary>
    public static float Width => UniversalAppMaster.IsIPhone() ? Sizes.PhoneInfoBoxWidth : Sizes.InfoBoxWidth;

    /// <summary>The width inside the outline, for sections that measure text before they are laid out.</summary>
    public static float SectionWidth => Width - Sizes.Line;

    /// <summary>On an upright phone, which has no room for the body beside the box.</summary>
    public static bool LiesOverBody => UniversalAppMaster.IsIPhone() && !OrientationManager.IsLandscape;

    /// <summary>Whether the box is wanted even while nothing is selected.</summary>
    public static bool IsAlwaysAvailable =>
        ViewSettings.IsFeatureOn(ViewSettings.INFO_BOX_IS_ALWAYS_ON)
        || ViewSettings.IsFeatureOn(ViewSettings.INFO_BOX_IS_ALWAYS_ON_TOUR)
        || !DrawManager.Instance.IsOff();

    /// <summary>The sections' builders by slot.</summary>
    public required IReadOnlyDictionary<InfoBoxSlot, Func<SceneObject>> sectionTemplates { get; init; }

    /// <summary>The visible part, which holds the sections and is as high as they are.</summary>
    public required CanvasRect Panel { get; init; }

    public required InfoBoxPositioner Positioner { get; init; }

    /// <summary>Moves the header and the timeline controls. The positioner has the clip of the box's own object.</summary>
    public ClipPlayer animation => Panel.Owner.GetOrAdd<ClipPlayer>();

    /// <summary>The greatest height of all sections together, in canvas units.</summary>
    public float maxHeight { get; private set; } = 1300;

    /// <summary>As on a phone on its side: names are set tighter, to leave a text some room.</summary>
    public bool IsLow => maxHeight < LowHeight;

    public bool initialized { get; private set; }

    /// <summary>What the open texts would take if there were room for all of them.</summary>
    public float TextHeight => Ranked(HeightRank.Text).Sum(text => text.GetDesiredHeight());

    /// <summary>What they need to be of any use.</summary>
    public float LeastTextHeight => sections.Values.Sum(section => section.LeastHeight);

    public InfoBoxSectionData? topHeaderData => GetSection(InfoBoxSlot.TopHeader)?.desiredHeightData;

    public InfoBoxSectionData? timelineControlsData => GetSection(InfoBoxSlot.TimelineControls)?.desiredHeightData;

    public InfoBoxSection? GetSection(InfoBoxSlot slot) => sections.GetValueOrDefault(slot).OrNull();

    public bool StateExists() => currentState is not null;

    /// <summary>Places the box and enters the layout that fits the view, which has every section decide again.</summary>
    public void DetermineActiveState(bool force = false)
    {
        if (!initialized)
        {
            return;
        }

        Place();
        State layout = AnimatedSceneController.instance is null
            ? new InfoBoxStandardViewState(this)
            : new InfoBoxAnimatedSceneState(this);
        if (force)
        {
            ForceState(layout);
        }
        else
        {
            ChangeState(layout, skipIfSame: false);
        }
    }

    public void UpdateAfterSelectionChange()
    {
        if (!initialized)
        {
            return;
        }

        Place();
        UpdateSectionStates(false);
        ForEach(InfoBoxSlots.UpdateOrder, section => section.UpdateFromSelectionChange());
        UpdateLesserRows();
    }

    public void UpdateSectionStates(bool force)
    {
        ForEach(InfoBoxSlots.DecisionOrder, section => section.DetermineActiveState(force));
        UpdateLesserRows(force);
    }

    /// <summary>To be called when the others have settled how much they leave.</summary>
    public void UpdateLesserRows(bool force = false)
    {
        // Each step makes more room for an open text, if it still lacks some.
        Ranked(HeightRank.Tools).ForEach(section => section.IsFolded = false);
        Ranked(HeightRank.Choices).ForEach(section => section.Resize());
        bool lacksRoom = IsLow && SpaceLeft(null, withLesserRows: false) < LeastTextHeight;
        Ranked(HeightRank.Tools).ForEach(section => section.IsFolded = lacksRoom);
        Ranked(HeightRank.Lesser).ForEach(section => section.DetermineActiveState(force));
    }

    /// <summary>The height that is left for a text; never below 0. Texts themselves never count.</summary>
    /// <param name="asking">A section whose own height is left out as well.</param>
    public float GetRemainingSpace(InfoBoxSection? asking = null) => SpaceLeft(asking, withLesserRows: true);

    /// <summary>As <see cref="GetRemainingSpace"/>, for a section to which the lesser rows give way.</summary>
    public float GetSpaceWithoutLesserRows(InfoBoxSection asking) => SpaceLeft(asking, withLesserRows: false);

    /// <summary>
    /// Whether the rows for labels and options may take that height. They give way to all else, and in a low box to an open text.
    /// </summary>
    public bool CanSpare(float height) =>
        SpaceLeft(null, withLesserRows: false) >= height && !(IsLow && TextHeight > 0);

    /// <summary>To be called by whoever changes a section's height outside a selection change.</summary>
    public void UpdateSectionsWithLimitedVariableSpace()
    {
        UpdateLesserRows();
        Ranked(HeightRank.Text).ForEach(section => section.Resize());
    }

    public void UpdateFromRotation(bool isLandscape)
    {
        bool wasLow = IsLow;
        maxHeight = InfoBoxMargins.FreeHeight - Sizes.Line;
        if (IsLow != wasLow)
        {
            GetSection(InfoBoxSlot.SelectedObjectInfo)?.Resize();
            Ranked(HeightRank.Choices).ForEach(section => section.DetermineActiveState());
        }

        UpdateSectionsWithLimitedVariableSpace();
    }

    public void UpdateFromDrawingChange(DrawingMode mode) => DetermineActiveState();

    public IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        DetermineActiveState();
        yield break;
    }

    public void UpdateColors(string theme)
    {
        if (!initialized)
        {
            StartRoutine(WaitToUpdateColors(theme));
            return;
        }

        Positioner.UpdateColors(theme);
        sections.Values.ToList().ForEach(section => section.UpdateColors(theme));
    }

    protected override void OnAttached() => instance = this;

    protected override void OnFirstFrame()
    {
        foreach ((InfoBoxSlot slot, Func<SceneObject> template) in sectionTemplates.OrderBy(entry => entry.Key))
        {
            SceneObject copy = Templates.Instantiate(template, Panel.Owner);
            copy.Name = slot.ObjectName();
            sections[slot] = copy.Require<InfoBoxSection>();
        }

        initialized = true;
        Theme.Changed += UpdateColors;
        currentState = new InfoBoxStandardViewState(this);
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        DrawManager.Instance.onDrawModeChange += UpdateFromDrawingChange;
        SelectionFunctions.instance.onSelectionChange += FollowSelection;
        UpdateFromRotation(false);
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
    }

    protected override void OnDestroy()
    {
        DrawManager.Instance.onDrawModeChange -= UpdateFromDrawingChange;
        SelectionFunctions.instance?.onSelectionChange -= FollowSelection;
    }

    private void FollowSelection(string mode)
    {
        if (mode != ContentBoxMode.DoNotUpdate)
        {
            UpdateAfterSelectionChange();
        }
    }

    private IEnumerator WaitToUpdateColors(string theme)
    {
        yield return Wait.Until(() => initialized);
        UpdateColors(theme);
    }

    private float SpaceLeft(InfoBoxSection? asking, bool withLesserRows)
    {
        float taken = sections.Values
            .Where(section => section != asking && !section.IsFolded && section.Rank != HeightRank.Text
                && (withLesserRows || section.Rank != HeightRank.Lesser))
            .Sum(section => section.GetDesiredHeight());
        return Math.Max(0, maxHeight - taken);
    }

    /// <summary>From top to bottom.</summary>
    private List<InfoBoxSection> Ranked(HeightRank rank) =>
        [.. sections.OrderBy(entry => entry.Key).Select(entry => entry.Value).Where(section => section.Rank == rank)];

    private void Place()
    {
        if (IsAlwaysAvailable)
        {
            Positioner.MakeAlwaysAvailable();
        }
        else if (SelectionFunctions.instance.LastSelectedObject.IsPresent())
        {
            Positioner.MoveOnScreen();
        }
        else
        {
            Positioner.MoveOffScreen();
        }
    }

    private void ForEach(InfoBoxSlot[] order, Action<InfoBoxSection> call)
    {
        foreach (InfoBoxSlot slot in order)
        {
            if (GetSection(slot) is { } section)
            {
                call(section);
            }
        }
    }
}
