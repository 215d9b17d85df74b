using System.Diagnostics;
using System.Runtime.InteropServices;
using SDL;
using Stage.Audio;

namespace Journeys.Tests.Media;

public sealed class SpokenNameJourneys
{
    private static AnimatedButton Listen => MainButtonsControl.instance!.pronunciationButton;

    private static AudioSource Source => PronunciationManager.instance!.soundSource!;

    [Fact]
    public void The_device_gets_the_name_of_the_selected_structure_and_the_button_is_lit_meanwhile() => Journey.Run(user =>
    {
        string recording = Path.Combine(DataFolder.Location, "heard.raw");
        SDL3.SDL_SetHint("SDL_AUDIO_DRIVER", "disk");
        SDL3.SDL_SetHint("SDL_AUDIO_DISK_OUTPUT_FILE", recording);
        (string Id, string Clip)[] names = [(BoxUser.LeftFemur, "femur"), ("001002", "hip_bone"), ("001063", "mandible")];
        var clips = names.ToDictionary(name => name.Clip, name => AudioClip.Load(ContentPaths.Pronunciation(name.Clip))!);
        foreach ((string id, string clip) in names)
        {
            Say(user, id);
            float[] heard = Outline(Recorded(recording, clips[clip].Length + 1));
            Assert.Equal(clip, clips.MinBy(other => Difference(Outline(other.Value.Samples), heard)).Key);
            Assert.InRange(Difference(Outline(clips[clip].Samples), heard), 0, 0.2f);
            while (Source.IsPlaying)
            {
                Assert.True(Listen.IsOn());
                user.Frames();
            }

            user.Frames();
            Assert.True(!Listen.IsOn() && Source.Clip is null);
            user.Seconds(1.5f);
            File.Delete(recording);
        }

        // A second press begins anew; another selection puts the light out.
        Say(user, "001063");
        user.Seconds(0.4f);
        Press(user);
        user.Until(() => Source.Position < 0.3f);
        Assert.True(Listen.IsOn() && Source.IsPlaying);
        BoxUser.Choose(BoxUser.LeftFemur);
        user.Frames(2);
        Assert.False(Listen.IsOn());
    }, BoxUser.OnSkeleton());

    [Fact]
    public void A_clip_that_is_damaged_or_missing_gives_a_message_and_leaves_the_button_off()
    {
        using var pack = new ScratchFolder();
        PackCopy.To(pack.Path);
        File.WriteAllText(pack[ContentPaths.Pronunciation("femur") + ".mp3"], "no sound");
        File.Delete(pack[ContentPaths.Pronunciation("mandible") + ".mp3"]);
        Journey.Run(user =>
        {
            user.ExpectAnyComplaints();
            foreach ((string id, string message) in ((string, string)[])[(BoxUser.LeftFemur, "cannot be played"),
                ("001063", "install flite")])
            {
                BoxUser.Choose(id);
                user.Settle();
                user.Click(Listen.Owner);
                Assert.Contains(user.Read(), text => text.Contains(message));
                Assert.False(Listen.IsOn());
            }
        }, BoxUser.OnSkeleton() with { ContentFolder = pack.Path });
    }

    private static void Say(User user, string id)
    {
        BoxUser.Choose(id);
        user.Settle();
        Press(user);
        user.Until(() => Source.IsPlaying);
    }

    private static void Press(User user)
    {
        SyntheticInput.Click(Listen.Owner.Rect.ScreenRect.Center);
        SyntheticInput.RunUntilTaken();
        user.Frames();
    }

    /// <summary>The device writes by the wall's clock, so no frame runs until it has enough.</summary>
    private static float[] Recorded(string path, float seconds)
    {
        for (var watch = Stopwatch.StartNew(); new FileInfo(path).Length < seconds * 48000 * 2 * sizeof(float); Thread.Sleep(20))
        {
            Assert.True(watch.Elapsed.TotalMinutes < 1, "The device took no sound.");
        }

        return MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(path)).ToArray();
    }

    /// <summary>The loudness in thirty steps from the first sound to the last, whatever the rate and the channels.</summary>
    private static float[] Outline(float[] samples)
    {
        float[] sound =
            samples[Array.FindIndex(samples, sample => sample > 0.03f)..Array.FindLastIndex(samples, sample => sample > 0.03f)];
        return [.. sound.Chunk(sound.Length / 30).Take(30).Select(piece => piece.Average(Math.Abs))];
    }

    private static float Difference(float[] some, float[] others) =>
        some.Zip(others, (a, b) => Math.Abs(a - b)).Sum() / some.Sum();
}
