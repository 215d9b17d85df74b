using SDL;
using static SDL.SDL3;

namespace Stage.Video;

/// <summary>
/// A movie's sound from one moment on: decoded ahead, and handed to the device half a second before it is due. The device stays
/// open from moment to moment, since opening it anew takes several frames.
/// </summary>
internal sealed unsafe class VideoSound : IDisposable
{
    public const int SampleRate = 48000, Channels = 2;

    private const int BytesPerSecond = SampleRate * Channels * sizeof(float);

    private readonly SDL_AudioStream* stream;
    private DecodedPieces pieces;
    private long bytesPut;

    private VideoSound(SDL_AudioStream* stream, string[] decoding)
    {
        this.stream = stream;
        pieces = Decode(decoding);
    }

    /// <summary>How much has been played; nothing while the device has run dry.</summary>
    public double? SecondsHeard =>
        SDL_GetAudioStreamQueued(stream) is > 0 and int queued ? (double)(bytesPut - queued) / BytesPerSecond : null;

    /// <summary>Nothing when there is no device. It begins paused.</summary>
    public static VideoSound? Open(string[] decoding)
    {
        SDL_AudioStream* stream = Speakers.OpenStream(Channels, SampleRate);
        return stream is null ? null : new VideoSound(stream, decoding);
    }

    /// <summary>Goes on from another moment, paused like a new one.</summary>
    public void Restart(string[] decoding)
    {
        pieces.Dispose();
        SDL_PauseAudioStreamDevice(stream);
        SDL_ClearAudioStream(stream);
        (pieces, bytesPut) = (Decode(decoding), 0);
    }

    /// <inheritdoc cref="DecodedPieces.WaitForNews"/>
    public bool WaitForNews() => pieces.WaitForNews();

    public void TopUp()
    {
        while (SDL_GetAudioStreamQueued(stream) < BytesPerSecond / 2 && pieces.TryTake(Put))
        {
        }

        if (pieces.IsOver)
        {
            SDL_FlushAudioStream(stream);
        }
    }

    public void Follow(bool isPlaying, bool isMuted)
    {
        SDL_SetAudioStreamGain(stream, isMuted ? 0 : 1);
        _ = isPlaying ? SDL_ResumeAudioStreamDevice(stream) : SDL_PauseAudioStreamDevice(stream);
    }

    public void Dispose()
    {
        pieces.Dispose();
        SDL_DestroyAudioStream(stream);
    }

    private static DecodedPieces Decode(string[] decoding) => new(decoding, BytesPerSecond / 10, piecesAhead: 8);

    private void Put(ReadOnlySpan<byte> samples)
    {
        fixed (byte* first = samples)
        {
            bytesPut += SDL_PutAudioStreamData(stream, (nint)first, samples.Length) ? samples.Length : 0;
        }
    }
}
