/*
 * Times drawing with the pointer, before and after 200 strokes are added, and the reading and
 * opening of a library of 500 items. FillLibrary writes those items to disk before the application
 * starts; Measure runs inside it. The steps share the state of DrawManager: the first stroke turns
 * drawing on if it is off, and CrowdThePlane adds to the drawing that is then current. Drawing is
 * cleared and turned off before the library is measured.
 */
using Orvalis.Drawing;
using Orvalis.Menus;

namespace Orvalis.Bench;

/// <summary>Measures drawing on a crowded plane, and a library of many items.</summary>
internal static class OwnWorkBench
{
    private const int Strokes = 200, Items = 500;

    /// <summary>Before the application starts: fills its library with views as large as a real one with a long script.</summary>
    public static void FillLibrary(string dataFolder)
    {
        string folder = Directory.CreateDirectory(Path.Combine(dataFolder, "ShareableContent")).FullName;
        string script = string.Concat(Enumerable.Repeat(TimelineScript.Item(TimelineScript.EnableRender, "~000854"), 400));
        // Four bytes for each pixel. Random bytes hardly compress, so the PNG stays large, and the
        // fixed seed gives the same picture in each run.
        byte[] noise = new byte[4 * ShareableContent.thumbWidth * ShareableContent.thumbHeight];
        new Random(1).NextBytes(noise);
        byte[] picture = new Texture(ShareableContent.thumbWidth, ShareableContent.thumbHeight, noise).EncodePng();
        for (int index = 0; index < Items; index++)
        {
            // With three dollar signs, three braces in a row mark an inserted value and fewer are
            // plain text. The space near the end keeps the three closing braces of the JSON from
            // being read as such a mark.
            File.WriteAllText(Path.Combine(folder, $"1_{index}"), $$$"""
                {"content_id":"1_{{{index}}}","creation_date":"{{{index}}}","last_modified":"0","content_name":"View {{{index}}}",
                "content_type":"view","content":{"fields":{"timeline":"{{{script}}}"} }}
                """);
            File.WriteAllBytes(Path.Combine(folder, $"1_{index}_thumb.png"), picture);
        }
    }

    public static IEnumerator Measure(Report report)
    {
        yield return MeasureStroke(report, "stroke");
        CrowdThePlane();
        yield return MeasureStroke(report, $"{Strokes} strokes");
        DrawManager.Instance.ClearAllDrawingsInCurrentView(shouldClearOriginalDrawing: true);
        DrawManager.Instance.TurnAllDrawingOff();
        yield return MeasureLibrary(report);
    }

    private static void CrowdThePlane()
    {
        DrawingObject drawing = DrawingParent.instance.GetObjectFromData(DrawManager.Instance.GetCurrentDrawing()!)!;
        var random = new Random(1);
        for (int stroke = 0; stroke < Strokes; stroke++)
        {
            var start = new Vector2(random.Next(100, 600), random.Next(150, 650));
            for (int step = 0; step < 60; step++)
            {
                // Sixty points, 3 apart, reach 177 to the right of the start. The handlers are
                // called directly, so no frame passes between points.
                drawing.DrawHandler(start + new Vector2(3 * step, 30 * MathF.Sin(step / 6f)));
            }

            drawing.DrawEndHandler(start + new Vector2(180, 0));
        }
    }

    /// <summary>A move is taken and shown in the very next frame, so that frame's time is how far the line lags.</summary>
    private static IEnumerator MeasureStroke(Report report, string row)
    {
        const int Steps = 120;
        if (DrawManager.Instance.IsOff())
        {
            DrawManager.Instance.EnterPositionPlaneMode();
            DrawManager.Instance.EnterEditMode(null);
        }

        SyntheticInput.MoveTo(new Vector2(200, 400));
        yield return ApplicationBench.Pause(3);
        SyntheticInput.Press();
        yield return ApplicationBench.Pause(0.1f);
        List<double> frames = [];
        yield return ApplicationBench.TimeFrames(frames, () =>
        {
            // The count of timed frames serves as the step, so the pointer moves on by 4 for each
            // of them: x is 204 at none and 604 at 100.
            SyntheticInput.MoveTo(new Vector2(204 + 4 * frames.Count, 400 + 100 * MathF.Sin(frames.Count / 12f)));
            return frames.Count < Steps;
        });
        SyntheticInput.Release();
        yield return ApplicationBench.Pause(0.2f);

        // The last piece must hold at least 120 points, or frames that were quick because the line
        // did not follow would pass. An empty list of pieces fails the pattern too.
        bool hasFollowed = DrawManager.Instance.GetCurrentDrawing()!.pieces is [.., { mousePoints.Count: >= Steps }];
        report.AddTime(row, frames.Max(), $"{frames.Max():F0} ms at most behind the pointer (median {Report.Median(frames):F0} ms)",
            ApplicationBench.TwoFrames, isSound: hasFollowed);
    }

    private static IEnumerator MeasureLibrary(Report report)
    {
        // The start reads the folder on another thread; this is what it would add if the start had to wait for all of it.
        double reading = Report.Milliseconds(() => new ShareableContentManager().NumContent());
        report.AddTime(
            "library start", reading, $"{reading:F0} ms to read {ShareableContentManager.instance.NumContent()} items", 200);

        yield return ApplicationBench.Pause(2);
        List<double> frames = [];
        double call = Report.Milliseconds(() =>
        {
            MainMenuScreen.instance.MenuSelectionFromNodeName("orvalis_tab_favorites");
            MainMenuScreen.instance.AnimateIn();
        });
        yield return ApplicationBench.TimeFrames(frames, () => frames.Sum() < 2000);
        // The call has done its work before the first frame is timed, so its time is added there:
        // 30 ms of call and 20 ms of frame count as 50 ms.
        frames[0] += call;
        report.AddTime("library opens", frames.Max(), $"longest frame {frames.Max():F0} ms", 70);
        MainMenuScreen.instance.AnimateOut();
        yield return ApplicationBench.Pause(1);
    }
}
