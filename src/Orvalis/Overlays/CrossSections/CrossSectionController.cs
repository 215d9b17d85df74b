using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>
/// Singles one slice out of a stack, and turns it over. It stands in the scene of the series, with the slices as its
/// children, so it exists exactly while a cross section is shown.
/// </summary>
public sealed partial class CrossSectionController : ComponentSingleton<CrossSectionController>
{
    private bool m_hasLoadedScene;
    private bool m_viewSettingsFlip = true;
    private bool m_viewSettingsSliceViewer;
    private string? m_viewSettingsTimeline;

    static CrossSectionController() => World.Cleared += () =>
        (OnFlip, OnControllerDestroyed, OnBeginAnimation, OnEndAnimation) = (null, null, null, null);

    /// <summary>With the face that is coming: true for the bottom.</summary>
    public static event Action<bool>? OnFlip;

    public static event Action? OnControllerDestroyed;

    public static event Action? OnBeginAnimation;

    public static event Action? OnEndAnimation;

    public IReadOnlyList<SceneObject> sliceObjects => Owner.Children;

    public bool m_currFlippedBottom { get; private set; } = true;

    public int m_currSlice { get; private set; }

    /// <summary>The one that stands alone, or is about to.</summary>
    public SceneObject? Slice => sliceObjects.ElementAtOrDefault(m_currSlice);

    public bool m_isAnimating { get; private set; }

    /// <summary>From a view's launch until its slice stands alone.</summary>
    public bool IsChangingSlice { get; private set; } = true;

    private static string? ViewID => ViewManager.instance.GetCurrentActiveView()?.fields.id;

    /// <summary>What the face that is seen was prepared with.</summary>
    public string FaceTimeline =>
        ViewSettings.GetStringValue(m_currFlippedBottom ? ViewSettings.BOTTOM_TIMELINE : ViewSettings.TOP_TIMELINE);

    public bool IsFlippedBottom() => m_currFlippedBottom;

    public bool IsAnimating() => m_isAnimating;

    /// <param name="i">One that the series lacks, as a shared view may name it, stands for the first.</param>
    public void GoToSlice(int i, bool firstTime)
    {
        anim.Stop();
        StopAllRoutines();
        StopWaitingForTimeline();
        Scene?.StopGlassBodyAnimation();
        IsChangingSlice = true;
        OnBeginAnimation?.Invoke();
        StartRoutine(UpdateSlices(i >= 0 && i < sliceObjects.Count ? i : 0, firstTime));
        BringUpViewer(firstTime);
    }

    public void Flip()
    {
        if (m_isAnimating)
        {
            return;
        }

        m_currFlippedBottom = !m_currFlippedBottom;

        // What a view was saved with belongs to the other face.
        ViewManager.instance.GetCurrentActiveView()?.AddCustomDataKeyVal(ViewSettings.PREPARED_TIMELINE, "");
        StopWaitingForTimeline();
        OnBeginAnimation?.Invoke();
        StartRoutine(TurnOver());
        OnFlip?.Invoke(m_currFlippedBottom);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    public string GetFlipName()
    {
        string setting = m_currFlippedBottom ? ViewSettings.BOTTOM_FLIP_NAME : ViewSettings.TOP_FLIP_NAME;
        string key = ViewSettings.GetStringValue(setting);
        if (LocalizationManager.HasText(key))
        {
            return LocalizationManager.Text(key);
        }

        Log.Error(ViewSettings.HasField(setting)
            ? "CrossSectionController - Missing UI Text ID: " + key
            : $"CrossSectionController - Quickview is missing {setting}: {ViewID}");
        return "ERROR";
    }

    public IEnumerator OnLaunchQuickview(bool isSubview, bool isDefaultSubview)
    {
        IsChangingSlice = true;
        m_viewSettingsFlip = !ViewSettings.HasField(ViewSettings.CROSS_SECTION_FLIP_STATE)
            || ViewSettings.GetBoolValue(ViewSettings.CROSS_SECTION_FLIP_STATE);

        // In an upright window the panel would cover the slice, and on a phone on its side push it behind the info box.
        // There it opens only for one who left it open, and not over labels and notes from a roomier window.
        bool hasRoom = OrientationManager.IsLandscape && UniversalAppMaster.IsIPad();
        m_viewSettingsSliceViewer = ViewSettings.HasField(ViewSettings.CROSS_SECTION_SLICE_VIEWER_OPEN_STATE)
            ? ViewSettings.GetBoolValue(ViewSettings.CROSS_SECTION_SLICE_VIEWER_OPEN_STATE)
                && (hasRoom || !RoomForBody.WasArrangedInAnotherShape)
            : hasRoom && ViewSettings.GetBoolValue(ViewSettings.SLICE_VIEWER_OPENS_IN_LANDSCAPE);

        // Who steps through a series keeps the kind of picture that he has chosen.
        if (isDefaultSubview && ViewSettings.HasField(ViewSettings.SLICE_VIEWER_SHOWS_SCAN))
        {
            CrossSectionSliceViewer.instance?.ctLoaded = ViewSettings.GetBoolValue(ViewSettings.SLICE_VIEWER_SHOWS_SCAN);
        }

        if (isSubview)
        {
            m_viewSettingsTimeline = ViewSettings.GetStringValue(ViewSettings.INITIAL_OVERRIDE_TIMELINE);
        }

        yield break;
    }

    public IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        m_currFlippedBottom = m_viewSettingsFlip;
        GoToSlice(ViewManager.instance.GetCurrentSubviewIndex(), firstTime: !m_hasLoadedScene);
        if (!m_hasLoadedScene)
        {
            // A note may have pushed it aside, with all that leads from slice to slice.
            InfoBoxPositioner.instance?.BringBack();
        }

        m_hasLoadedScene = true;
        yield break;
    }

    public void FinishTimeline()
    {
        StopWaitingForTimeline();
        HistoryManager.instance.TrackHistoryFromView(m_viewSettingsTimeline);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ViewManager.instance.onLaunchQuickview += OnLaunchQuickview;
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
        OnBeginAnimation += HandleCrossSectionAnimationStart;
        OnEndAnimation += HandleCrossSectionAnimationEnd;
    }

    protected override void OnUpdate()
    {
        if (m_isAnimating)
        {
            StructureTagManager.instance?.UpdateAllTags();
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ViewManager.instance?.onLaunchQuickview -= OnLaunchQuickview;
        ViewManager.instance?.onFinishLaunchQuickview -= OnFinishLaunchQuickview;
        StopWaitingForTimeline();

        // Else the buttons that wait for the end would stay disabled in the next view that has them.
        if (m_isAnimating && instance is not { m_isAnimating: true })
        {
            OnEndAnimation?.Invoke();
        }

        OnBeginAnimation -= HandleCrossSectionAnimationStart;
        OnEndAnimation -= HandleCrossSectionAnimationEnd;
        OnControllerDestroyed?.Invoke();
    }

    private void HandleCrossSectionAnimationStart() => m_isAnimating = true;

    private void HandleCrossSectionAnimationEnd()
    {
        m_isAnimating = false;
        StructureTagManager.instance?.DetermineObscuredStructuresWithTags();
    }

    private void StopWaitingForTimeline() => TimelineManagerFunctions.instance?.onTimelineFinished -= FinishTimeline;

    private void BringUpViewer(bool firstTime)
    {
        if (CrossSectionSliceViewer.instance is not { } viewer)
        {
            return;
        }

        if (!viewer.Owner.IsActive)
        {
            viewer.Open();
            if (firstTime && m_viewSettingsSliceViewer && !viewer.viewerOpen)
            {
                viewer.PlayExpandAnimation();
            }
        }
        else
        {
            // At once, so that no scan stands beside the name of another slice.
            viewer.UpdateImage();
            if (firstTime && !m_viewSettingsSliceViewer && viewer.viewerOpen)
            {
                viewer.PlayCollapseAnimation();
            }
        }
    }

    /// <summary>Refresh leads back to this face, and a stored view has it, not the stack.</summary>
    private void PlayFaceTimeline()
    {
        TimelineManagerFunctions.instance.initTimeline(FaceTimeline);
        HistoryManager.instance.TrackHistoryFromView(FaceTimeline);
    }

    private IEnumerator UpdateSlices(int i, bool firstTime)
    {
        if (!firstTime)
        {
            yield return AnimateToFullBodyState();
        }

        yield return Wait.RealSeconds(waitTimeAfterEnteringFullBody);
        yield return AnimateToSlice(i);
        IsChangingSlice = false;
        OnEndAnimation?.Invoke();
        if (!string.IsNullOrEmpty(m_viewSettingsTimeline))
        {
            TimelineManagerFunctions.instance.onTimelineFinished += FinishTimeline;
            TimelineManagerFunctions.instance.initTimeline(m_viewSettingsTimeline);
        }
    }
}
