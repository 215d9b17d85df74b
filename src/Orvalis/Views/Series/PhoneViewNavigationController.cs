using Orvalis.InfoPanel;
using Orvalis.Search;

namespace Orvalis.Views;

/// <summary>The phone's back and forward buttons. The bar gives up its title when the info box needs the room.</summary>
public sealed class PhoneViewNavigationController : ViewNavigationController
{
    public const float m_largeWidth = 260;
    public const float m_smallWidth = 200;

    private bool isMovedOut;

    public static PhoneViewNavigationController? phoneInstance => instance as PhoneViewNavigationController;

    public required CanvasGroup titleText { get; init; }

    /// <summary>Takes the title's place while the bar is small.</summary>
    public required CanvasGroup verticalLine { get; init; }

    public required ClipPlayer sizeChange { get; init; }

    public bool m_isLarge { get; private set; }

    private static float ShownX => SetCanvasBounds.instance.Left();

    // By the large width, since the bar may grow while it is out.
    private static float HiddenX => -(m_largeWidth + ShownX);

    public void AnimateToLargeState(bool force) => Resize(isLarge: true, force);

    public void AnimateToSmallState(bool force) => Resize(isLarge: false, force);

    public void DetermineActiveState(bool force)
    {
        bool hasRoom = ScalingManager.ScaledScreenHeight <= ScalingManager.ScaledScreenWidth || !CheckForInfoBoxOverlap();
        if (hasRoom != m_isLarge)
        {
            Resize(hasRoom, force);
        }
    }

    public IEnumerator WaitToDetermineActiveState(bool force)
    {
        yield return Wait.EndOfFrame;
        DetermineActiveState(force);
    }

    /// <summary>How far the open systems tray below the bar reaches, and at least how far the large bar does.</summary>
    public float GetRightMostEdgePosition() =>
        Math.Max(SystemsTray.instance.GetSystemTrayRightmostEdgePosition(), ShownX + m_largeWidth);

    public bool CheckForInfoBoxOverlap() => CheckForInfoBoxOverlap(GetRightMostEdgePosition());

    public bool CheckForInfoBoxOverlap(float overlapRightBound) =>
        InfoBoxPositioner.instance?.GetInfoBoxCurrentLeftEdgePosition() < overlapRightBound;

    public override void MoveOutForHideMenus() => Move(isLeaving: true);

    public override void MoveInForHideMenus() => Move(isLeaving: false);

    public void UpdateFromRotation(bool val)
    {
        // A slide under way would end at a place that held for the last window.
        if (animation.IsPlaying)
        {
            animation.Finish();
        }

        Owner.Rect.AnchoredPosition = new Vector2(isMovedOut ? HiddenX : ShownX, -SetCanvasBounds.instance.Top());
        StartRoutine(WaitToDetermineActiveState(false));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        AnimateToLargeState(true);
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
    }

    private void Move(bool isLeaving)
    {
        if (sizeChange.IsPlaying)
        {
            sizeChange.Finish();
        }

        isMovedOut = isLeaving;
        Slide(CanvasProperties.AnchoredX, isLeaving ? HiddenX : ShownX, isLeaving);
    }

    private void Resize(bool isLarge, bool force)
    {
        m_isLarge = isLarge;
        sizeChange.Clear();
        sizeChange.EaseTo(Owner.Rect, CanvasProperties.Width, isLarge ? m_largeWidth : m_smallWidth, m_animationTime);
        sizeChange.EaseTo(titleText, CanvasProperties.GroupAlpha, isLarge ? 1 : 0, m_animationTime);
        sizeChange.EaseTo(verticalLine, CanvasProperties.GroupAlpha, isLarge ? 0 : 1, m_animationTime);
        if (force || animation.IsPlaying)
        {
            sizeChange.Finish();
        }
        else
        {
            sizeChange.Play();
        }
    }
}
