namespace Stage.Tests.Hosting;

public class PictureTests : GpuTest
{
    [Fact]
    public void A_program_at_rest_draws_nothing_and_any_change_draws_once() => OnGpu(() =>
    {
        Screen.Resize(64, 48);
        RunFrames(30);
        foreach (Action change in new Action[] { Redraw.Canvas, () => Screen.Resize(80, 48) })
        {
            long before = Presenter.PictureCount;
            RunFrames(10);
            Assert.Equal(before, Presenter.PictureCount);

            change();
            RunFrames();
            Assert.Equal(before + 1, Presenter.PictureCount);
        }

        Assert.Equal(80, Screenshot.Take().Width);
        Assert.Empty(Errors);
    });

    [Fact]
    public void Pictures_that_nobody_holds_any_more_are_freed_while_the_program_draws() => OnGpu(() =>
    {
        byte[] pixels = new byte[512 * 512 * 4];
        var dropped = Enumerable.Range(0, 200).Select(_ => new WeakReference(Sprite.FromPixels(512, 512, pixels))).ToList();
        for (int wait = 0; wait < 100 && dropped.Exists(sprite => sprite.IsAlive); wait++)
        {
            RunFrames();
            Thread.Sleep(50);
        }

        Assert.DoesNotContain(dropped, sprite => sprite.IsAlive);
    });
}
