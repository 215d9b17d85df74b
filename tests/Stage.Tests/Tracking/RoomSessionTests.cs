/*
 * Checks that a RoomSession which finds no markers does not leave its webcam picture mirrored. A
 * fake source hands out frames that are white at the left and keeps hold of each one, and the test
 * drives the session until 40 of them have been looked at again.
 */
using Stage.Tracking;

namespace Stage.Tests.Tracking;

public sealed class RoomSessionTests : StageTest
{
    [Fact]
    public void A_room_without_markers_is_never_shown_mirrored()
    {
        var webcam = new HalfLitRoom();
        using var session = new RoomSession(webcam);
        while (webcam.Seen.Count < 40)
        {
            session.Update();
            RunFrames();
            Thread.Sleep(1);
        }

        Assert.All(webcam.Seen, isLitAtLeft => Assert.True(isLitAtLeft));
    }

    /// <summary>Light at the left, dark at the right. It notes how each frame looked when the session had done with it.</summary>
    private sealed class HalfLitRoom : IFrameSource
    {
        private CameraFrame? last;

        public List<bool> Seen { get; } = [];

        public bool IsAvailable => true;

        public SourceState State => SourceState.Running;

        public void Open() { }

        public void Close() { }

        public Exposure Take()
        {
            // A new request means that the session is done with the previous frame, so its top
            // left pixel now tells whether it was mirrored: white if not, black if so.
            if (last is not null)
            {
                Seen.Add(last.Row(0)[0] == uint.MaxValue);
            }

            return frame =>
            {
                frame.Resize(320, 180);
                for (int y = 0; y < frame.Height; y++)
                {
                    frame.Row(y)[..160].Fill(uint.MaxValue);
                    frame.Row(y)[160..].Fill(0xFF000000);
                }

                // Keeps the frame itself and not a copy, since what the session does to it later
                // is what counts.
                last = frame;
                return true;
            };
        }
    }
}
