/*
 * Paints 100 synthetic camera frames, roughens them with noise and times one tracker on each, then
 * reports the median time and how often a pose was found.
 */
using Stage.Tracking;

namespace Orvalis.Bench;

/// <summary>Times the marker tracker on one core, as it runs beside the frame.</summary>
internal static class TrackerBench
{
    public static int Run()
    {
        var report = new Report();
        var tracker = new SheetTracker(MarkerBoard.Sheet);
        var frame = new CameraFrame();
        // A fixed seed, so that successive runs add the same noise.
        var noise = new Random(1);
        List<double> times = [];
        int found = 0;
        for (int step = 0; step < 100; step++)
        {
            new RoomPainter(
                new RoomScene { Bearing = 7 * step, Tilt = 20 + step / 2f, Cards = [12, 13, 14], Light = 0.9f }).Paint(frame);
            for (int index = 0; index < frame.Pixels.Length; index++)
            {
                // Next leaves out its upper bound, so the noise is -10 to 10. Without the clamp,
                // 250 + 10 would wrap to 4.
                frame.Pixels[index] = (byte)Math.Clamp(frame.Pixels[index] + noise.Next(-10, 11), 0, 255);
            }

            // Painting and noise stay outside the measured time.
            times.Add(Report.Milliseconds(() => found += tracker.Track(frame).Pose is null ? 0 : 1));
        }

        double median = Report.Median(times);
        report.AddTime("tracker", median, $"{median:F1} ms for 1280 x 720; sheet found in {found} of {times.Count}", 15,
            isSound: found >= 99);
        return report.AllMet ? 0 : 1;
    }
}
