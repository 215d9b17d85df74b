/*
 * Checks curves and the clip player that moves a scene object along them. The constructor gives
 * each test a fresh object and player; a test fills the clip, calls Play and advances it by
 * frames, 60 of which make one second.
 */
namespace Stage.Tests.Core;

public class ClipTests : StageTest
{
    private readonly SceneObject mover;
    private readonly ClipPlayer clip;

    public ClipTests()
    {
        mover = new SceneObject("mover");
        clip = mover.Add<ClipPlayer>();
    }

    /// <summary>
    /// Between the keys the curve is a cubic using the slope 0 leaving the first and 6 arriving at
    /// the second: at 1.25 the mean of 60 drops by 0.5 * 6 / 8 to 59.625. The slope of 100 after
    /// the last key has no effect.
    /// </summary>
    [Theory]
    [InlineData(0f, 10f)]
    [InlineData(1.125f, 25.4844f)]
    [InlineData(1.25f, 59.625f)]
    [InlineData(9f, 110f)]
    public void A_curve_follows_its_slopes_and_is_level_outside_its_keys(float time, float value) =>
        Assert.Equal(value, new Curve(new CurveKey(1, 10), new CurveKey(1.5f, 110, 6, 100)).Evaluate(time), 1e-3f);

    [Fact]
    public void An_interrupted_clip_leaves_its_values_and_the_next_goes_on_from_them()
    {
        clip.EaseTo(mover, Placement.X, 100, 0.5f);
        clip.Play();
        RunFrames(15);
        clip.Stop();
        RunFrames(5);
        Assert.Equal(50, mover.LocalPosition.X, 0.01f);

        // The new ease starts from the 50 left behind, so half way it has to be at 25.
        clip.EaseTo(mover, Placement.X, 0, 0.5f);
        clip.Play();
        RunFrames(15);
        Assert.Equal(25, mover.LocalPosition.X, 0.01f);
        RunFrames(15);
        Assert.Equal(0, mover.LocalPosition.X);
        Assert.False(clip.IsPlaying);
    }

    [Fact]
    public void An_empty_clip_ends_after_one_frame()
    {
        clip.Play();
        Assert.True(clip.IsPlaying);
        RunFrames();
        Assert.False(clip.IsPlaying);
    }

    /// <summary>
    /// 195 frames are 3.25 seconds. Looping leaves 0.25 of a round, so 15. Ping-pong is on its way
    /// back at 0.75, so 45, and passes the event's time three times but raises it just twice, as a
    /// round there and back counts once.
    /// </summary>
    [Theory]
    [InlineData(WrapMode.Once, 60, 1)]
    [InlineData(WrapMode.Loop, 15, 3)]
    [InlineData(WrapMode.PingPong, 45, 2)]
    public void A_clip_wraps_and_raises_its_event_once_a_round(WrapMode wrap, float position, int events)
    {
        int raised = 0;
        clip.Wrap = wrap;
        clip.SetCurve(mover, Placement.X, Curve.Linear(0, 60, 1));
        clip.AddEvent(0.5f, () => raised++);
        clip.Play();
        RunFrames(195);

        Assert.Equal(position, mover.LocalPosition.X, 0.01f);
        Assert.Equal(events, raised);
    }
}
