/*
 * Turns keys and horizontal drags into the same paging calls that the arrow buttons use. OnUpdate
 * polls the keys each frame, while every slide's drag relay feeds BeginSwipe, FollowSwipe and
 * EndSwipe. The three share swipingPointer, which ties a swipe to the one pointer that began it.
 */
namespace Orvalis.App;

// Paging by keys, and by dragging the slides with the mouse or a finger.
public sealed partial class OnboardingScreenController
{
    /// <summary>How far sideways, in canvas units, a drag must go to turn the page.</summary>
    private const float SwipeDistance = 96;

    /// <summary>How much of a drag the slides follow where there is no further one.</summary>
    private const float ResistanceAtEnds = 0.25f;

    /// <summary>
    /// Null while nothing is being swiped.
    /// </summary>
    private int? swipingPointer;

    protected override void OnUpdate()
    {
        bool isCovered = LoadingScreen.instance is not null && !StartupScreen.instance.AwaitsUser;
        // MayTurn also ensures that there are slides, without which the index below would fail.
        if (!MayTurn || isCovered || OrvalisPopupManager.instance.IsCoveringScreen)
        {
            return;
        }

        slideObjects[currentSlide].scrollArea.ScrollByKeys();
        if (InputState.WentDown(Key.Right) || InputState.WentDown(Key.Return) || InputState.WentDown(Key.KeypadEnter))
        {
            NextSlideButton();
        }
        else if (InputState.WentDown(Key.Left))
        {
            GoToPreviousSlide();
        }
    }

    /// <summary>
    /// Positive to the right. At a scale of 2, a drag of 200 pixels is 100 units, enough to turn
    /// the page.
    /// </summary>
    private static Vector2 WayOf(PointerEvent pointer) => (pointer.Position - pointer.PressPosition) / ScalingManager.ScaleFactor;

    private void ListenToDrags(SceneObject slide)
    {
        DragRelay relay = slide.Add<DragRelay>();
        relay.Began += BeginSwipe;
        relay.Moved += FollowSwipe;
        relay.Ended += EndSwipe;
    }

    private void BeginSwipe(PointerEvent pointer)
    {
        Vector2 way = Vector2.Abs(WayOf(pointer));
        // A mostly vertical drag is left alone, and so is one during an animation, which would
        // write the same position as the swipe.
        if (MayTurn && pointer.IsPrimary && way.X > way.Y && !StripClip.IsPlaying && !ScreenClip.IsPlaying)
        {
            swipingPointer ??= pointer.PointerId;
        }
    }

    private void FollowSwipe(PointerEvent pointer)
    {
        if (pointer.PointerId == swipingPointer)
        {
            float way = WayOf(pointer).X;
            bool isAtEnd = way > 0 ? currentSlide == 0 : IsOnLastSlide;
            // With a width of 1000, a drag of -200 on slide 2 puts the strip at -2200, or at -2050
            // if that is the last slide.
            CanvasProperties.AnchoredX.Write(slidesArea, -Width * currentSlide + way * (isAtEnd ? ResistanceAtEnds : 1));
        }
    }

    private void EndSwipe(PointerEvent pointer)
    {
        if (pointer.PointerId != swipingPointer)
        {
            return;
        }

        swipingPointer = null;
        float way = pointer.IsCancelled ? 0 : WayOf(pointer).X;
        // Settled first, because a short or cancelled drag, or a slide with an action, turns no
        // page and would leave the strip out of place.
        SettleStrip();
        if (way <= -SwipeDistance)
        {
            NextSlideButton();
        }
        else if (way >= SwipeDistance)
        {
            GoToPreviousSlide();
        }
    }
}
