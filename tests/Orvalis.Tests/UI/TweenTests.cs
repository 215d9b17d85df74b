/*
 * Runs the fade, scale and move animations by hand-set frame times and compares values on the way,
 * at the end and after an interruption. The Tween helper makes the animated object and writes each
 * start and completion into a shared list, whose order the tests check last. A final test covers
 * the size helpers that turn canvas units into pixels.
 */
namespace Orvalis.Tests.UI;

public class TweenTests : InterfaceTest
{
    private readonly List<string> heard = [];

    [Fact]
    public void A_fade_follows_its_curve_rests_while_paused_and_ends_a_step_after_its_time()
    {
        FadeAnimation fade = Tween<FadeAnimation>();
        fade.Show(0.5f, 0.9f, duration: 0.5f);
        Frame.Run(0.1);
        // 0.1 of 0.5 seconds gives 0.2, so on the way alpha follows the curve from 0 to 1 and not
        // the span from 0.5 to 0.9. That end value is set only by the step after the time is up.
        Assert.Equal(0.2f, fade.canvasGroup.Alpha, 0.001);

        fade.Pause();
        Frame.Run(0.3);
        fade.Resume();
        Frame.Run(0.25);
        Frame.Run(0.25);
        Assert.Equal((1, true), (fade.canvasGroup.Alpha, fade.IsPlaying));
        RunFrames();
        Assert.Equal(0.9f, fade.canvasGroup.Alpha);

        fade.PlayReverse();
        Frame.Run(0.1);
        // A fifth of the way back from 1 is 0.8. Stopping leaves alpha there and announces no end,
        // hence two "start out" in a row below.
        fade.Stop();
        RunFrames(60);
        Assert.Equal(0.8f, fade.canvasGroup.Alpha, 0.001);

        fade.Hide(1, 0, duration: 0);
        RunFrames();
        Assert.Equal(0, fade.canvasGroup.Alpha);
        Assert.Equal(["start in", "end in", "start out", "start out", "end out"], heard);
    }

    [Fact]
    public void A_scale_keeps_its_depth_on_the_way_and_turns_back_from_where_it_is()
    {
        ScaleAnimation scale = Tween<ScaleAnimation>();
        scale.Show(0.75f, 1.25f, duration: 0.5f);
        Frame.Run(0.25);
        // X and Y are halfway between 0.75 and 1.25. Z keeps the 1 it had, and takes the end value
        // only on completion.
        Assert.Equal(Vector3.One, scale.Owner.LocalScale);
        RunFrames(30);
        Assert.Equal(new Vector3(1.25f), scale.Owner.LocalScale);

        scale.start = new Vector3(0.25f);
        scale.PlayReverse(0.5f);
        Frame.Run(0.25);
        // Halfway from 1.25 to the new start of 0.25 is 0.75, while Z still holds 1.25.
        Assert.Equal(new Vector3(0.75f, 0.75f, 1.25f), scale.Owner.LocalScale);
        Assert.Equal(["start in", "end in", "start out"], heard);
    }

    [Fact]
    public void A_move_goes_along_its_axis_and_without_a_duration_jumps_unannounced()
    {
        TranslateAnimation move = Tween<TranslateAnimation>();
        move.onAnimationComplete += _ =>
        {
            // Without this condition the reverse move would start itself again on completing, as
            // it raises the same event.
            if (move.rect.AnchoredPosition == new Vector2(0, 100))
            {
                move.start = new Vector3(-50, 0, 0);
                move.PlayReverse(0.1f);
            }
        };
        move.Play(Vector3.Zero, 100, 0.1f, 0, TranslateAnimation.Axis.Y, anchored: true);
        RunFrames(20);
        Assert.Equal(new Vector2(-50, 0), move.rect.AnchoredPosition);

        move.Show(Vector3.Zero, new Vector3(30, 40, 0), 0, 0, useAnchors: false);
        // No frame is run: the jump is immediate, and 30 and 40 pixels become 60 and 80 units. It
        // adds nothing to the list; the second pair there comes from the reverse move, which
        // reports itself as "in".
        Assert.Equal(new Vector2(60, 80), move.rect.AnchoredPosition);
        Assert.Equal(["start in", "end in", "start in", "end in"], heard);
    }

    [Fact]
    public void Sizes_are_in_pixels_also_for_a_stretched_rectangle()
    {
        CanvasRect box = Place("Box", 0, 0, 200, 80).Rect;
        box.Owner.LocalScale = new Vector3(0.5f, 1, 1);
        // 200 units at a scale of 0.5 are 100, or 50 pixels. GetLocalSize, in contrast, leaves out
        // both scale and pixels.
        Assert.Equal(50, AnimationHelper.GetWidth(box));
        Assert.Equal(40, AnimationHelper.GetHeight(box.Owner.Box("Inner").Rect.Stretch()));
        Assert.Equal(new Vector2(200, 80), AnimationHelper.GetLocalSize(box));
    }

    private T Tween<T>()
        where T : CustomAnimation, new()
    {
        T tween = Place("Tweened", 0, 0, 100, 100).Add<T>();
        tween.onAnimationStart += isIn => heard.Add(isIn ? "start in" : "start out");
        tween.onAnimationComplete += isIn => heard.Add(isIn ? "end in" : "end out");
        return tween;
    }
}
