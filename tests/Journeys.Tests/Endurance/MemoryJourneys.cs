using System.Runtime.InteropServices;

namespace Journeys.Tests.Endurance;

[Trait(Slow.Name, Slow.Value)]
public class MemoryJourneys
{
    [Fact]
    public void The_pictures_of_former_window_sizes_are_given_up() => Journey.Run(user =>
    {
        Host.DrawsOnDemand = false;
        long MegabytesAfter(params int[] widths)
        {
            foreach (int width in widths)
            {
                Screen.Resize(width, width * 9 / 16);
                user.Until(() => SceneRenderer.IsSettled);
            }

            user.Seconds(5);
            return Environment.WorkingSet >> 20;
        }

        long before = MegabytesAfter(900, 880, 860);
        Assert.InRange(MegabytesAfter(1920, 1900, 900, 880, 860), 0, before + 60);
    });

    [Fact]
    public void Freed_buffers_go_back_to_the_system_once_the_window_rests() => Journey.Run(user =>
    {
        const int Megabyte = 1 << 20;
        SceneRenderer.Quality = PictureQuality.Draft;
        Host.DrawsOnDemand = false;
        user.Seconds(5);
        long before = Environment.WorkingSet / Megabyte;

        // They stand for the driver's, whose sizes differ from machine to machine.
        byte[] content = new byte[Megabyte];
        nint[] buffers = [.. Enumerable.Range(0, 300).Select(_ => Marshal.AllocHGlobal(Megabyte))];
        Array.ForEach(buffers, buffer => Marshal.Copy(content, 0, buffer, Megabyte));
        Array.ForEach(buffers, Marshal.FreeHGlobal);
        user.Resize(1200, 800);
        user.Seconds(5);

        Assert.InRange(Environment.WorkingSet / Megabyte, 0, before + 100);
    });
}
