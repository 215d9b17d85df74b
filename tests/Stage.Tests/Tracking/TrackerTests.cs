/*
 * Tests the marker tracker on pictures painted from a known scene, so that poses and card places
 * can be compared with the truth. Film paints a RoomScene into a frame and spoils it with blur and
 * noise, and a SheetTracker then looks for the sheet. All randomness has fixed seeds, so every run
 * sees the same pictures.
 */
using Stage.Tracking;

namespace Stage.Tests.Tracking;

public sealed class TrackerTests
{
    /// <summary>
    /// Made once and shared by all pictures. Its length must stay a power of two, because Film
    /// wraps round it with a mask.
    /// </summary>
    private static readonly sbyte[] Grain = MakeGrain();

    [Fact]
    public void The_printed_codes_never_change()
    {
        IReadOnlyList<ulong> codes = MarkerBoard.Sheet.Codes;
        // Folding with 31 * sum + code makes one number that depends on the order of the codes as
        // well as their values. If it changes, sheets already printed no longer match.
        Assert.Equal(
            (64, 0x0DDE6C4UL, 4936735160604929281UL), (codes.Count, codes[0], codes.Aggregate((sum, code) => 31 * sum + code)));
    }

    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void A_blurred_noisy_and_half_covered_sheet_is_found_from_all_sides()
    {
        var tracker = new SheetTracker(MarkerBoard.Sheet);
        var frame = new CameraFrame();
        List<float> degrees = [], metres = [];
        for (int step = 0; step < 100; step++)
        {
            // The tilt falls from 70 to 20.5 degrees while the bearing goes round the sheet many
            // times.
            var scene = new RoomScene { Tilt = 70 - step / 2f, Bearing = 37 * step, Distance = 0.6f, Target = default };
            if (tracker.Track(Film(scene, frame, step, coversHalf: true)).Pose is { } pose)
            {
                // A perfect pose cancels the gaze, leaving a product without a vector part.
                // Otherwise that part is the sine of half the error, which for small angles is
                // half the error itself: 0.0026 gives 0.0052 radians, or 0.3 degrees.
                degrees.Add(float.RadiansToDegrees(2 * (pose.Turn * scene.Gaze).AsVector4().AsVector3().Length()));
                metres.Add(Vector3.Distance(pose.CameraPosition, SheetPose.ToStage(scene.Eye)));
            }
        }

        Assert.InRange(degrees.Count, 99, 100);
        // Element 50 of about 100 sorted errors is the median, so a few bad poses do not fail the
        // test. The count checked above makes sure that it exists.
        Assert.InRange(degrees.Order().ElementAt(50), 0, 0.3f);
        Assert.InRange(metres.Order().ElementAt(50), 0, 0.01f);
    }

    [Fact]
    public void A_still_sheet_gives_one_pose_and_its_cards_their_places_until_it_moves()
    {
        var tracker = new SheetTracker(MarkerBoard.Sheet);
        var frame = new CameraFrame();
        var scene = new RoomScene { Cards = [12, 13, 14, 63] };
        Sighting[] still = [.. Enumerable.Range(0, 12).Select(seed => tracker.Track(Film(scene, frame, seed)))];

        // Only the noise differs between the twelve pictures, and it must not move the pose at
        // all.
        SheetPose? held = Assert.Single(still.Select(sighting => sighting.Pose).Distinct());
        // Just the sighted codes are sorted, so the scene's cards must be listed in ascending
        // order.
        Assert.Equal(scene.Cards, still[^1].Cards.Select(card => card.Code).Order());
        Assert.All(scene.Cards.Select(RoomPainter.PlaceCard), lying =>
            Assert.InRange(
                Vector2.Distance(lying.Centre, still[^1].Cards.Single(card => card.Code == lying.Code).Centre), 0, 0.002f));
        Assert.NotEqual(held, tracker.Track(Film(scene with { Bearing = scene.Bearing + 1 }, frame, 0)).Pose);
    }

    [Fact]
    public void No_marker_is_seen_on_a_bare_table_in_a_mirror_or_among_other_squares()
    {
        var tracker = new SheetTracker(MarkerBoard.Sheet);
        var frame = new CameraFrame();
        Assert.Empty(tracker.Track(Film(new RoomScene { HasSheet = false }, frame, 0)).Markers);

        // Mirrors the frame in place. The sheet is still in full view, only the wrong way round.
        Film(new RoomScene { Cards = [12, 13] }, frame, 0).Mirror();
        Assert.Empty(tracker.Track(frame).Markers);

        var random = new Random(5);
        foreach (int side in (int[])[1, 3, 5, 9, 16])
        {
            bool[] isWhite = [.. Enumerable.Range(0, frame.Width * frame.Height).Select(_ => random.Next(5) < 3)];
            for (int index = 0; index < isWhite.Length; index++)
            {
                (int y, int x) = Math.DivRem(index, frame.Width);
                // Draws squares of the given side, about three in five of them white. With side 3,
                // the pixel at x = 7, y = 4 takes its colour from column 2, row 1.
                frame.Row(y)[x] = isWhite[y / side * frame.Width + x / side] ? uint.MaxValue : 0;
            }

            Assert.Empty(tracker.Track(frame).Markers);
        }
    }

    [Fact]
    public void A_webcams_jpeg_is_tracked_and_a_damaged_one_is_no_picture()
    {
        CameraFrame filmed = Film(new RoomScene(), new CameraFrame(), 0), decoded = new();
        byte[] jpeg = new Texture(filmed.Width, filmed.Height, filmed.Pixels).EncodeJpeg(70);

        Assert.True(Webcam.DecodeJpeg(jpeg, decoded));
        Assert.Equal(12, new SheetTracker(MarkerBoard.Sheet).Track(decoded).Markers.Count);
        // Nothing at all, little more than the start, the first half, and a file without its first
        // 100 bytes.
        Assert.All((byte[][])[[], jpeg[..20], jpeg[..(jpeg.Length / 2)], jpeg[100..]], bad =>
            Assert.False(Webcam.DecodeJpeg(bad, decoded)));
    }

    /// <summary>In grey, blurred by about a pixel, and with a noise of 4 in 255.</summary>
    private static CameraFrame Film(RoomScene scene, CameraFrame frame, int seed, bool coversHalf = false)
    {
        new RoomPainter(scene).Paint(frame);
        int width = frame.Width, first = new Random(seed).Next(Grain.Length);
        byte[] sharp = new byte[width * frame.Height], blurred = new byte[sharp.Length];
        for (int index = 0; index < sharp.Length; index++)
        {
            // Takes the second of a pixel's four bytes, the green one, as grey. The cover is an
            // even grey over the right half.
            sharp[index] = coversHalf && index % width > width / 2 ? (byte)150 : frame.Pixels[4 * index + 1];
        }

        // Blurs along the rows first and then down the columns, with weights 1, 4, 6, 4, 1 over
        // 16. The swap lets the second pass read the result of the first and leaves the final one
        // in sharp. Beside an edge from 0 to 160, the first bright pixel becomes (960 + 640 + 160)
        // / 16 = 110. The loop keeps two steps off both ends so as not to read outside the array.
        foreach (int step in (int[])[1, width])
        {
            for (int at = 2 * step; at < sharp.Length - 2 * step; at++)
            {
                int near = sharp[at - step] + sharp[at + step], far = sharp[at - 2 * step] + sharp[at + 2 * step];
                blurred[at] = (byte)((6 * sharp[at] + 4 * near + far) / 16);
            }

            (sharp, blurred) = (blurred, sharp);
        }

        Span<uint> pixels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(frame.Pixels.AsSpan());
        for (int index = 0; index < sharp.Length; index++)
        {
            // The factor puts the same grey into three channels. Without the clamp, noise could
            // carry a value over into the next channel.
            pixels[index] =
                0xFF000000 | 0x010101 * (uint)Math.Clamp(sharp[index] + Grain[(first + index) & (Grain.Length - 1)], 0, 255);
        }

        return frame;
    }

    private static sbyte[] MakeGrain()
    {
        var random = new Random(1);
        // The difference of two numbers from 0 to 9 lies between -9 and 9, averages 0 and spreads
        // by about 4.
        return [.. Enumerable.Range(0, 1 << 18).Select(_ => (sbyte)(random.Next(10) - random.Next(10)))];
    }
}
