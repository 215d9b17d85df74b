/*
 * Measures what stays in memory after windows change size, native buffers are freed and views are
 * left. The first two tests compare the working set of the process with a baseline taken in the
 * same journey; the third asks a weak reference whether a structure of a left view could be
 * collected.
 */
using System.Runtime.CompilerServices;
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
            // Shifting by 20 bits turns bytes into megabytes.
            return Environment.WorkingSet >> 20;
        }

        // Both series end with 900, 880 and 860, so the larger sizes in the second are what could
        // make the difference.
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
        // Writing to the buffers brings their pages into the working set. Of these 300 MB at most
        // 100 may remain in the end.
        Array.ForEach(buffers, buffer => Marshal.Copy(content, 0, buffer, Megabyte));
        Array.ForEach(buffers, Marshal.FreeHGlobal);
        user.Resize(1200, 800);
        user.Seconds(5);

        Assert.InRange(Environment.WorkingSet / Megabyte, 0, before + 100);
    });

    [Fact]
    public void A_movement_that_was_left_gives_up_its_scene_whatever_was_selected_there() => Journey.Run(user =>
    {
        const string Humerus = "000796";
        user.CloseEyes();
        WeakReference left = Visit("qv_action_shoulder_elbow_flexion");
        Visit("skull");
        user.OpenView("heart");
        GC.Collect();
        Assert.False(left.IsAlive);

        // Inlined, the local variable could keep the structure reachable from the caller's frame
        // during the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Visit(string view)
        {
            user.OpenView(view);
            SceneObject shown = KestruneSceneManager.instance.GetStructureByID(Humerus)!;
            SelectionFunctions.instance.selectObject(shown);
            user.Settle();
            SelectionFunctions.instance.deselectAll();
            user.Settle();
            return new WeakReference(shown);
        }
    });
}
