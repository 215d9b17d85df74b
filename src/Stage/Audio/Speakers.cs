using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Stage.Audio;

/// <summary>The sound device, held only while something plays. Without one, or without a real window, all is silent.</summary>
internal static unsafe class Speakers
{
    private static readonly Dictionary<AudioSource, nint> streams = [];
    private static bool? hasDriver;

    public static void Start(AudioSource source, AudioClip clip, float fromSeconds)
    {
        Stop(source);
        SDL_AudioStream* stream = OpenStream(clip.Channels, clip.SampleRate);
        if (stream is null)
        {
            return;
        }

        int skipped = Math.Min((int)(fromSeconds * clip.SampleRate) * clip.Channels, clip.Samples.Length);
        fixed (float* samples = clip.Samples)
        {
            SDL_PutAudioStreamData(stream, (nint)(samples + skipped), (clip.Samples.Length - skipped) * sizeof(float));
        }

        streams[source] = (nint)stream;
        FollowMute(source);
        SDL_FlushAudioStream(stream);
        SDL_ResumeAudioStreamDevice(stream);
    }

    public static void FollowMute(AudioSource source)
    {
        if (streams.TryGetValue(source, out nint stream))
        {
            SDL_SetAudioStreamGain((SDL_AudioStream*)stream, source.IsMuted ? 0 : 1);
        }
    }

    public static void Stop(AudioSource source)
    {
        if (streams.Remove(source, out nint stream))
        {
            SDL_DestroyAudioStream((SDL_AudioStream*)stream);
        }
    }

    public static void Close()
    {
        Array.ForEach([.. streams.Keys], Stop);
        hasDriver = null;
    }

    /// <summary>A paused stream of floats, which the caller destroys; null where nothing can be heard.</summary>
    public static SDL_AudioStream* OpenStream(int channels, int sampleRate)
    {
        // Whoever names a driver wants sound even without a window, as a test does that records it.
        if (!Window.Exists && SDL_GetHint(SDL_HINT_AUDIO_DRIVER) is null)
        {
            return null;
        }

        hasDriver ??= StartDriver();
        var layout = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = channels, freq = sampleRate };
        SDL_AudioStream* stream =
            hasDriver.Value ? SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &layout, null, 0) : null;
        AudioSource.DeviceIsMissing = stream is null;
        if (stream is null)
        {
            Log.Once(LogLevel.Info, "There is no sound device, so sounds play silently.");
        }

        return stream;
    }

    private static bool StartDriver()
    {
        // Without a sound card ALSA prints a screenful of complaints at every attempt.
        if (NativeLibrary.TryLoad("libasound.so.2", out nint alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out nint setHandler))
        {
            ((delegate* unmanaged<delegate* unmanaged<void>, int>)setHandler)(&IgnoreComplaint);
        }

        return SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    [UnmanagedCallersOnly]
    private static void IgnoreComplaint() { }
}
