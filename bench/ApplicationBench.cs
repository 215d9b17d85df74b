/*
 * Drives the application with synthetic input inside the host's loop and times the frames that
 * follow. Run fills a temporary library, starts the host and adds a bench to it, which plays
 * MeasureSync or MeasureAll as a routine and then quits the host. The measures share one running
 * application, so their order matters: the clicks leave the selection that MeasureSystems needs.
 * Most timing goes through TimeFrames, and Pause separates the steps.
 */
namespace Orvalis.Bench;

/// <summary>Measures the application on its content pack, in the host's own loop, by doing what a user does first.</summary>
internal sealed partial class ApplicationBench(Report report) : Component
{
    /// <summary>
    /// In milliseconds: two frames at 30 a second, about 66.7.
    /// </summary>
    public const double TwoFrames = 2000 / 30.0;

    /// <summary>An answer within a tenth of a second is felt as immediate.</summary>
    private const double UnnoticedPause = 100;

    private static SelectionFunctions Selection => SelectionFunctions.instance;

    public static int Run(bool inWindow, bool onlySync = false)
    {
        var report = new Report();
        if (!onlySync)
        {
            FirstSight.Measure(report);
        }

        DirectoryInfo home = Directory.CreateTempSubdirectory("orvalis-bench-");
        // The library has to be in the folder before Startup.Begin receives it as the data folder.
        OwnWorkBench.FillLibrary(home.FullName);
        CodeWarmUp.Begin(typeof(Startup).Assembly);
        // Returns only when the host has ended. The callback merely starts the routine, which
        // therefore waits for the loading screen to go before it measures.
        int code = Host.Run(new HostOptions { Title = "Bench", Windowless = !inWindow }, () =>
        {
            Startup.Begin(new StartOptions
            {
                DataFolder = home.FullName,
                HasOwnSize = true,
                Language = Languages.English,
                StartsAtBody = true,
            });
            ApplicationBench bench = new SceneObject("Bench").Add(new ApplicationBench(report));
            bench.StartRoutine(onlySync ? bench.MeasureSync() : bench.MeasureAll());
        });
        home.Delete(recursive: true);
        return code == 0 && report.AllMet ? 0 : 1;
    }

    /// <summary>Times frames while it holds, each from the end of the one before until its picture is complete.</summary>
    public static IEnumerator TimeFrames(List<double> frames, Func<bool> goesOn)
    {
        // The condition runs after the clock has started, so input that it sends counts towards
        // the frame. If it is false at once, the list stays empty, and a caller that takes its Max
        // has to rule that out.
        long start = Stopwatch.GetTimestamp();
        while (goesOn())
        {
            yield return Wait.EndOfFrame;
            // Waits until the GPU has carried out what was issued, so that the time covers the
            // drawing and not just the handing over of commands.
            Gpu.GL.Finish();
            frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            start = Stopwatch.GetTimestamp();
        }
    }

    /// <summary>Ends at the end of a frame, so that what is done next is seen by the whole of the following one.</summary>
    public static IEnumerator Pause(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        yield return Wait.EndOfFrame;
    }

    /// <summary>A point on the trunk or the legs at which a click selects another structure.</summary>
    private static Vector2 PointToClick(Random random)
    {
        while (true)
        {
            // Offsets from the camera's pivot: the random numbers 0.25 and 0.75 give x = -0.25 and
            // y = 1. A miss, or a structure already selected, leads to another try. There is no
            // limit to the tries, so something unselected has to be within reach.
            var onBody = new Vector3(random.NextSingle() - 0.5f, 4 * random.NextSingle() - 2, 0);
            Vector2 point = ObjectInspectionCamera.instance.mainCamera
                .WorldToScreenPoint(ObjectInspectionCamera.instance.PivotPosition + onBody).AsVector2();
            if (Selection.GetStructureAtScreenPoint(point) is { } found && !BodyHighlightManager.instance.IsSelected(found))
            {
                return point;
            }
        }
    }

    private IEnumerator MeasureAll()
    {
        // Becomes true only after the measures up to the library's have run and something is still
        // selected; an end before that quits with 1.
        bool isThrough = false;
        try
        {
            yield return Wait.Until(() => SystemLoader.instance is { finishedLoading: true } && LoadingScreen.instance is null);
            // The clicks come first because the first of them has to meet a pick that nothing has
            // warmed up.
            yield return MeasureClicks();
            yield return MeasureTurning("turning");
            yield return MeasureTurningWithLabels();
            yield return MeasureSystems();
            yield return MenuBench.Measure(report);
            yield return MeasureSearches();
            yield return RestBench.Measure(report);
            yield return MemoryBench.Measure(report, "memory");
            yield return OwnWorkBench.Measure(report);
            isThrough = Selection.LastSelectedObject is not null;
            yield return DetailViewBench.Measure(report);
            yield return ActionBench.Measure(report);
            yield return SectionBench.Measure(report);
            yield return MovieBench.Measure(report);
            yield return MemoryBench.Measure(report, "memory, all features");
        }
        finally
        {
            Host.Quit(isThrough ? 0 : 1);
        }
    }

    private IEnumerator MeasureClicks()
    {
        // A fixed seed, so that each run draws the same sequence of numbers.
        var random = new Random(1);
        List<double> clicks = [];
        for (int click = 0; click < 12; click++)
        {
            yield return Pause(1);

            // Looking for the first point would warm up the pick for it.
            SyntheticInput.MoveTo(click == 0 ? Screen.Size / 2 + new Vector2(20, 100) : PointToClick(random));
            SyntheticInput.Press();
            yield return Pause(0.08f);

            (SceneObject? selected, long pictures) = (Selection.LastSelectedObject, Presenter.PictureCount);
            // Both are needed: the selection can change before its picture is presented, and a new
            // picture can still show the old selection.
            bool HasChanged() => Selection.LastSelectedObject != selected && Presenter.PictureCount > pictures;
            List<double> frames = [];
            SyntheticInput.Release();
            // A click that changes nothing ends once its frames add up to 5 seconds, which lies
            // far above the limit and so shows in the row.
            yield return TimeFrames(frames, () => !HasChanged() && frames.Sum() < 5000);
            clicks.Add(frames.Sum());
        }

        (double longest, double median) = (clicks.Skip(1).Max(), Report.Median(clicks.Skip(1)));
        // The first of the twelve clicks is judged alone and is left out of the figures for the
        // other eleven.
        report.AddTime("first click", clicks[0], $"{clicks[0]:F0} ms to the changed picture", TwoFrames);
        report.AddTime("later clicks", longest, $"{longest:F0} ms at most (median {median:F0} ms)", TwoFrames);
    }

    private IEnumerator MeasureTurning(string row)
    {
        const int Steps = 180;
        yield return Pause(1);
        List<double> frames = [];
        // Holds distinct angles only. The condition runs 181 times for 180 frames: in 3000 ms, 181
        // different angles give a rate of 60, and 151 give 50.
        HashSet<float> angles = [];
        SyntheticInput.MoveTo(new Vector2(100, Screen.Height / 2));
        SyntheticInput.Press();
        yield return Pause(0.1f);
        yield return TimeFrames(frames, () =>
        {
            angles.Add(ObjectInspectionCamera.instance.X);
            // The pointer moves 4 pixels a frame, from 140 to 860, as the last call moves it too
            // before it ends the timing.
            SyntheticInput.MoveTo(new Vector2(140 + 4 * frames.Count, Screen.Height / 2));
            return frames.Count < Steps;
        });
        SyntheticInput.Release();

        // A frame in which the body stood still does not count.
        double rate = 1000 * (angles.Count - 1) / frames.Sum();
        report.AddRate(row, rate, frames.Max());
    }

    private IEnumerator MeasureTurningWithLabels()
    {
        const int Count = 20;
        StructureTagManager labels = StructureTagManager.instance;
        var random = new Random(2);
        // Counts the labels that exist, so a try that adds none is repeated for the same place
        // with another structure.
        while (labels.Tags.Count < Count)
        {
            // In two columns, the right one beside the info box, with long lines across the body and clear of the drag.
            int index = labels.Tags.Count;
            // Index 9 gives the height 4/11 and index 10 gives 7/11; the drag at half the height
            // passes through the gap between them.
            var place = new Vector2(index % 2 == 0 ? 0.2f : 0.7f, (index / 2 + (index / 2 < 5 ? 0 : 2)) / 11f);
            labels.CreateTag(UtilityFunctions.getID(Selection.GetStructureAtScreenPoint(PointToClick(random))), place, 0, false);
        }

        yield return MeasureTurning("turning, twenty labels");
        labels.RemoveAllTags();
    }

    private IEnumerator MeasureSystems()
    {
        SystemAndRegionManager systems = SystemAndRegionManager.instance;
        // Must not be null here. It is selected again at the end, as switching systems can change
        // the selection.
        SceneObject selected = Selection.LastSelectedObject!;
        List<(double Time, string System)> longest = [];
        foreach (string system in systems.GetSystems().Where(name => name != SystemAndRegionManager.AllSystems))
        {
            Action<string, string>[] switches = [systems.TurnSystemOff, systems.TurnSystemOn];
            // A system that is off is turned on and then off again, one that is on the other way
            // round, so that both end as they began.
            bool isOff = systems.GetSystemStatus(system, SystemAndRegionManager.FullBody) == SystemAndRegionManager.Off;
            foreach (Action<string, string> turn in isOff ? switches.Reverse() : switches)
            {
                yield return Pause(0.1f);
                List<double> frames = [];
                double call = Report.Milliseconds(() => turn(system, SystemAndRegionManager.FullBody));
                // At least two frames, then as many as the renderer needs to settle and the clips
                // to stop.
                yield return TimeFrames(frames, () => frames.Count < 2 || !SceneRenderer.IsSettled || ClipPlayer.AnyMoving);
                // The switch ran before the clock started, so its cost goes to the first frame: a
                // call of 30 ms and a frame of 20 ms count as 50.
                frames[0] += call;
                longest.Add((frames.Max(), system));
            }
        }

        (double time, string slowest) = longest.Max();
        // Tuples compare by their first element first, so Max has found the longest time together
        // with its system.
        report.AddTime("system off, on", time, $"longest frame {time:F0} ms ({slowest})", UnnoticedPause);
        Selection.selectObject(selected);
    }
}
