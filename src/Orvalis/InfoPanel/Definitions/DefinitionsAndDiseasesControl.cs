using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// The section below the button row that shows a definition, a list of diseases or the view's info text, as the row's
/// switches say. It takes the height that the other sections leave, and scrolls when that is not enough.
/// </summary>
public sealed partial class DefinitionsAndDiseasesControl : InfoBoxSection<DefinitionsAndDiseasesControl>
{
    /// <summary>About three lines of the largest type.</summary>
    private const float LeastReadableHeight = 180;

    private Routine? eventWait;

    public required ScrollView scrollRect { get; init; }

    public override HeightRank Rank => HeightRank.Text;

    public override float LeastHeight => Math.Min(GetDesiredHeight(), LeastReadableHeight);

    /// <summary>The other sections leave too little height to read in.</summary>
    public bool IsStarved => GivenHeight < LeastHeight;

    protected override bool FollowsLanguage => true;

    /// <summary>How far the content can be scrolled once the section has arrived at its height.</summary>
    private float ScrollRange => GetDesiredHeight() - GivenHeight;

    public void DefinitionsPressed() => Toggle(new DefinitionsAndDiseasesExpandedForDefinitionsState(this));

    public void DiseasesPressed() => Toggle(new DefinitionsAndDiseasesExpandedForDiseasesState(this));

    public void InfoPressed() => Toggle(new DefinitionsAndDiseasesExpandedForInfoState(this));

    public void Close() => ChangeState(new DefinitionsAndDiseasesNotExpandedState(this));

    public override Action? MakeRoom() => IsOn() ? MainButtonsControl.instance?.CloseTexts() : null;

    public override void DetermineActiveState(bool force = false) => UpdateFromSelectionChange(false);

    /// <param name="nihNeedsUpdate">The subject is the same as before: keep the reader's place and the open rows.</param>
    public void UpdateFromSelectionChange(bool nihNeedsUpdate)
    {
        if (ChooseContent(nihNeedsUpdate) is { } content)
        {
            ChangeState(content, skipIfSame: false);
        }
        else
        {
            Close();
        }
    }

    /// <summary>Its content has another height than before.</summary>
    public void Resize() => AskForHeight();

    public override float GetDesiredHeight() => IsOn() ? Sizes.Line + ContentHeight : 0;

    public float GetAllowedHeight() => GivenHeight;

    public bool ShouldScrollingBeDisabled() => ScrollRange <= 0;

    /// <summary>The handle shows while the list may scroll; so it stays away while a text that fits is being uncovered.</summary>
    public void UpdateScrollbar() => scrollRect.AllowScrolling(!ShouldScrollingBeDisabled());

    public override void LanguageChange() => UpdateFromEvent();

    public void UpdateFromEvent()
    {
        eventWait?.Stop();
        eventWait = StartRoutine(WaitToUpdateFromEvent());
    }

    /// <param name="place">1 is the top and 0 the bottom.</param>
    internal void ScrollTo(float place)
    {
        scrollRect.StopMovement();
        scrollRect.Content.AnchoredPosition = new Vector2(0, (1 - Maths.Clamp01(place)) * ScrollRange);
    }

    /// <summary>Rows open and close with the section; the list moves so as to stay full and to show an opened row.</summary>
    internal void AddContentCurves(ClipPlayer clip, float seconds)
    {
        nihObjects.ForEach(row => row.AddCurves(clip, seconds));

        float offset = scrollRect.Content.AnchoredPosition.Y;
        float target = Math.Clamp(OffsetShowingOpenedRow(offset), 0, ScrollRange);
        if (target != offset)
        {
            scrollRect.StopMovement();
            clip.EaseTo(scrollRect.Content, CanvasProperties.AnchoredY, target, seconds);
        }

        justOpened = null;
    }

    // The box leaves this section out when it has the others decide. These come after it has, so the free height is known.
    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
        DrawManager.Instance.onDrawModeChange += OnDrawModeChange;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        DrawManager.Instance.onDrawModeChange -= OnDrawModeChange;
    }

    protected override State FirstState() => new DefinitionsAndDiseasesNotExpandedState(this);

    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        MainButtonsControl.instance?.OpenAgain(MainButtonsControl.NotedText);
        yield break;
    }

    private void OnDrawModeChange(DrawingMode mode) => DetermineActiveState();

    private void Toggle(DefinitionsAndDiseasesState content)
    {
        if (currentState.GetType() == content.GetType())
        {
            Close();
        }
        else
        {
            ChangeState(content);
            InfoBoxPositioner.instance?.BringBack();
        }
    }

    private DefinitionsAndDiseasesState? ChooseContent(bool keepsPlace)
    {
        if (MainButtonsControl.instance is not { } row || !row.IsOpen())
        {
            return null;
        }

        GenericLandmarkManager landmarks = GenericLandmarkManager.instance;
        bool isSelected = Selection is not null || (landmarks.m_isActive && landmarks.HasSelectedLandmark());
        if (isSelected && row.diseasesButton.IsOn())
        {
            return new DefinitionsAndDiseasesExpandedForDiseasesState(this, keepsPlace);
        }

        if (isSelected && row.definitionsButton.IsOn())
        {
            return new DefinitionsAndDiseasesExpandedForDefinitionsState(this, keepsPlace);
        }

        return row.infoButton.IsOn() && MainButtonsControl.ViewHasInfo
            ? new DefinitionsAndDiseasesExpandedForInfoState(this, keepsPlace)
            : null;
    }

    private IEnumerator WaitToUpdateFromEvent()
    {
        // The texts hear the same event, in any order, and must have their new font before they are measured.
        yield return Wait.EndOfFrame;
        yield return Wait.Until(() => StructureManager.doneLoading);
        if (IsOn())
        {
            UpdateFromSelectionChange(nihNeedsUpdate: true);
        }
    }
}
