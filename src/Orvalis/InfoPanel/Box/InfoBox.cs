using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// The floating panel that shows what is selected and what the view offers. It has the positioner place it, and tells
/// its sections when to decide, refresh and recolour. A slot that no section has taken is skipped.
/// </summary>
public sealed class InfoBox : StateMachine
{
    /// <summary>Of the growth of the type.</summary>
    private const float WidthGrowth = 0.4f;

    /// <summary>From top to bottom.</summary>
    private readonly SortedDictionary<InfoBoxSlot, InfoBoxSection> sections = [];

    private bool isHeightToBeShared;
    private InfoBoxSection? favoured;

    /// <summary>The view has opened with it, and nobody has asked for more about it.</summary>
    private bool isSelectionOfView;

    /// <summary>Opens again what a phone on its side had no room for, unless somebody has opened or selected something else there.</summary>
    private Action? reopen;

    private bool isTurned;

    /// <summary>Absent until the canvas has been filled.</summary>
    public static InfoBox? instance
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>In canvas units. Larger type asks for a wider box, which a phone has no room for.</summary>
    public static float Width => UniversalAppMaster.IsIPhone()
        ? Sizes.PhoneInfoBoxWidth
        : Sizes.InfoBoxWidth * float.Lerp(1, UniversalAppMaster.GetAppSettingScaledFontSize(100) / 100f, WidthGrowth);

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

    /// <summary>The greatest height of all sections together, in canvas units.</summary>
    public float maxHeight { get; private set; } = 1300;

    /// <summary>As on a phone on its side: names are set tighter, to leave a text some room.</summary>
    public bool IsLow => maxHeight < HeightShares.LowHeight;

    /// <summary>What it takes of that once all sections have come to rest.</summary>
    public float RestingHeight => sections.Values.Sum(section => section.GivenHeight);

    public bool initialized { get; private set; }

    /// <summary>Over the body, for what nobody has asked for: a view's own text, and what is selected in a stop of a tour.</summary>
    private bool LeavesBodyMore => LiesOverBody && DrawManager.Instance.IsOff() && RelatedContentButton.instance is not { isPressed: true }
        && (!SelectionFunctions.instance.LastSelectedObject.IsPresent()
            || (isSelectionOfView && SubviewTourControl.instance?.IsOn() == true));

    /// <summary>All that does not only speak.</summary>
    internal IEnumerable<SceneObject> RowsOfButtons =>
        sections.Values.Where(section => !section.OnlySpeaks).Select(section => section.Owner);

    public InfoBoxSection? GetSection(InfoBoxSlot slot) => sections.GetValueOrDefault(slot).OrNull();

    [Promised]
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

        reopen = null;
        Place();
        UpdateSectionStates(false);
        ForEach(InfoBoxSlots.UpdateOrder, section => section.UpdateFromSelectionChange());
    }

    /// <summary>For what has just been selected. Together, the box and the open tray would cover an upright phone.</summary>
    public static void UncoverBody()
    {
        if (LiesOverBody)
        {
            SystemsTray.instance?.Close();
        }
    }

    public void UpdateSectionStates(bool force) =>
        ForEach(InfoBoxSlots.DecisionOrder, section => section.DetermineActiveState(force));

    /// <summary>The height that the others leave for a text; never below 0. Texts themselves never count.</summary>
    public float GetRemainingSpace() => Math.Max(0, maxHeight
        - sections.Values.Where(section => section.Rank != HeightRank.Text).Sum(section => section.GivenHeight));

    /// <summary>Has the height shared out anew. That is done once, when all that changes in this frame has changed.</summary>
    public void UpdateSectionsWithLimitedVariableSpace() => isHeightToBeShared = true;

    /// <summary>For what the user has just opened. If there is no room for all, it stays and the others make room.</summary>
    public void Favour(InfoBoxSection section) => (favoured, reopen, isSelectionOfView) = (section, null, false);

    public void UpdateFromRotation(bool isLandscape)
    {
        bool wasLow = IsLow;
        maxHeight = InfoBoxMargins.FreeHeight - Sizes.Line;
        if (IsLow != wasLow)
        {
            sections.Values.ToList().ForEach(section => section.FitToLowBox());
        }

        if (!IsLow)
        {
            reopen?.Invoke();
            reopen = null;
        }

        isTurned = true;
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

    // Ahead of the sections, which measure their texts by the new width.
    protected override void OnCreate() => UniversalAppMaster.appSettingFontSizeChangeEvent += FollowTextSize;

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

    protected override void OnAfterUpdate()
    {
        if (isHeightToBeShared)
        {
            ShareHeight();
        }
    }

    protected override void OnDestroy()
    {
        UniversalAppMaster.appSettingFontSizeChangeEvent -= FollowTextSize;
        DrawManager.Instance.onDrawModeChange -= UpdateFromDrawingChange;
        SelectionFunctions.instance?.onSelectionChange -= FollowSelection;
    }

    private void FollowTextSize()
    {
        Owner.Rect.Width = Width;
        Panel.Width = Width + Sizes.Line;
        sections.Values.ToList().ForEach(section => section.Owner.Rect.Width = SectionWidth);
        Positioner.UpdateFromRotation(OrientationManager.IsLandscape);
        DetermineActiveState(force: true);
    }

    // A view to which the arrows lead back may also select what somebody had selected there.
    private static bool IsSelectionPrepared() => ViewNavigationController.instance is not { IsReopeningView: true }
        || ViewSettings.GetStringValue(ViewSettings.PREPARED_TIMELINE) is not { Length: > 0 } prepared
        || TimelineScript.Items(prepared).Any(item => item.Command == TimelineScript.Select
            && item.Argument.Contains(UtilityFunctions.getID(SelectionFunctions.instance.LastSelectedObject)));

    private void FollowSelection(string mode)
    {
        isSelectionOfView = ViewManager.instance.CurrentlyLoadingView() && IsSelectionPrepared();
        if (mode != ContentBoxMode.DoNotUpdate)
        {
            UpdateAfterSelectionChange();
        }

        if (SelectionFunctions.instance.LastSelectedObject.IsPresent())
        {
            UncoverBody();
        }
    }

    private IEnumerator WaitToUpdateColors(string theme)
    {
        yield return Wait.Until(() => initialized);
        UpdateColors(theme);
    }

    private void ShareHeight()
    {
        float height = maxHeight - (LiesOverBody ? RoomClaim.Most(claim => claim.FoldedCard) : 0);
        if (SharesOf(height).AreTextsStarved)
        {
            foreach (InfoBoxSection section in sections.Values.Where(section => section != favoured).ToList())
            {
                Action? again = section.MakeRoom();
                reopen += isTurned ? again : null;
            }
        }

        isHeightToBeShared = isTurned = false;
        float[] shares = SharesOf(LeavesBodyMore ? maxHeight / 2 : height).ShareOut();
        foreach ((InfoBoxSection section, float share) in sections.Values.Zip(shares))
        {
            section.Take(share);
        }
    }

    private HeightShares SharesOf(float height) => new(height,
        [.. sections.Values.Select(section => new HeightWish(section.Rank, section.LeastHeight, section.GetDesiredHeight()))]);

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
