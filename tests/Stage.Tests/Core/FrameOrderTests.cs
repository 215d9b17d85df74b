using Stage.Hosting;
using Stage.Input;
using Stage.Widgets;

namespace Stage.Tests.Core;

public class FrameOrderTests : GpuTest
{
    private readonly List<string> diary = [];

    [Fact]
    public void One_frame_runs_its_steps_in_the_fixed_order_and_outlives_a_failing_routine() => OnGpu(() =>
    {
        var canvas = new SceneObject("canvas");
        canvas.Add<CanvasRoot>();
        var panel = new SceneObject("panel", canvas);
        panel.Rect.Stretch();
        panel.Add(new Canary(diary));
        panel.Add<PressRelay>().Pressed += _ => diary.Add("pointer down");
        Witness doomed = new SceneObject("doomed").Add(new Witness(diary, "doomed"));
        Witness sleeper = new SceneObject("sleeper").Add(new Witness([]));
        Witness host = new SceneObject("host").Add(new Witness(diary));
        RunFrames();

        doomed.Enabled = false;
        host.AtUpdate = () =>
        {
            sleeper.Owner.SetActive(false);
            doomed.Owner.Destroy();
            panel.Require<Canary>().Color = Color.Black;
            panel.Add<ContentFitter>().Vertical = Fit.Preferred;
        };
        new SceneObject("newcomer").Add(new Witness(diary, "newcomer"));
        host.StartRoutine(After(Wait.EndOfFrame, "end of frame"));
        host.StartRoutine(Failing());
        sleeper.StartRoutine(After(null, "switched off, yet ran"));
        host.StartRoutine(Starting(host));
        host.StartRoutine(After(Wait.PhysicsStep, "routine after physics"));
        ClipPlayer clip = host.Owner.Add<ClipPlayer>();
        clip.AddEvent(0, () => diary.Add("clip"));
        clip.Play();
        Background.Post(() => diary.Add("result of another thread"));
        SyntheticInput.TouchDown(0, Screen.Size / 2);

        diary.Clear();
        RunFrames();
        Assert.Equal(
            [
                "physics", "routine after physics",
                "result of another thread", "pointer down",
                "newcomer first frame", "update", "newcomer update",
                "about to fail", "outer resumed", "inner started", "outer went on", "clip",
                "after update", "newcomer after update",
                "layout",
                "drawing",
                "end of frame", "doomed destroy",
            ],
            diary.Distinct());
        Assert.Contains("on purpose", Assert.Single(Errors));

        // With nothing changed, neither layout nor drawing is run again.
        host.AtUpdate = null;
        RunFrames();
        Assert.Contains("inner resumed", diary);
        diary.Clear();
        RunFrames();
        Assert.Equal(
            ["physics", "newcomer physics", "update", "newcomer update", "after update", "newcomer after update"], diary);
    });

    private IEnumerator After(object? wait, string note)
    {
        yield return wait;
        diary.Add(note);
    }

    private IEnumerator Failing()
    {
        yield return After(null, "about to fail");
        throw new InvalidOperationException("on purpose");
    }

    private IEnumerator Starting(Component host)
    {
        yield return After(null, "outer resumed");
        host.StartRoutine(Inner());
        diary.Add("outer went on");
    }

    private IEnumerator Inner()
    {
        diary.Add("inner started");
        yield return After(null, "inner resumed");
    }

    private sealed class Canary(List<string> diary) : Graphic, ILayoutSource
    {
        public LayoutSize Measure(Axis axis)
        {
            diary.Add("layout");
            return new LayoutSize(0, 10);
        }

        protected override void Paint(Painter painter) => diary.Add("drawing");
    }
}
