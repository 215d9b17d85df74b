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
}
