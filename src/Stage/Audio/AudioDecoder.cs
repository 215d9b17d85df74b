/*
 * Chooses a decoder by the first four bytes: RIFF goes to SDL, OggS to NVorbis, and everything
 * else is tried as MP3 by NLayer. Each way ends in interleaved floats inside an AudioClip.
 * Failures leave as exceptions, which AudioClip.Decode turns into a log line and null.
 */
using NLayer;
using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Stage.Audio;

/// <summary>Turns the bytes of a sound file into samples.</summary>
internal static class AudioDecoder
{
    private const int FramesPerRead = 4096;

    /// <summary>Five minutes in stereo. A small file can unpack to hours of silence.</summary>
    private const int MostSamples = 30_000_000;

    public static AudioClip Decode(byte[] content, string name)
    {
        if (content.AsSpan().StartsWith("RIFF"u8))
        {
            return DecodeWave(content, name);
        }

        if (content.AsSpan().StartsWith("OggS"u8))
        {
            using var vorbis = new VorbisReader(new MemoryStream(content));
            return new AudioClip(name, ReadAll(vorbis.ReadSamples, vorbis.Channels), vorbis.Channels, vorbis.SampleRate);
        }

        using var mpeg = new MpegFile(new MemoryStream(content));
        return new AudioClip(name, ReadAll(mpeg.ReadSamples, mpeg.Channels), mpeg.Channels, mpeg.SampleRate);
    }

    /// <summary>
    /// Reads until the decoder returns 0; a short piece does not end the loop, and only its first
    /// count floats are kept. The limit counts the samples of all channels together, so mono may
    /// last twice as long as stereo.
    /// </summary>
    private static float[] ReadAll(Func<float[], int, int, int> read, int channels)
    {
        List<float> samples = [];
        float[] piece = new float[FramesPerRead * channels];
        while (read(piece, 0, piece.Length) is int count and > 0)
        {
            samples.AddRange(piece.AsSpan(0, count));
            if (samples.Count > MostSamples)
            {
                throw new InvalidDataException("It is too long.");
            }
        }

        return [.. samples];
    }

    private static unsafe AudioClip DecodeWave(byte[] content, string name)
    {
        SDL_AudioSpec stored;
        // Both start as null so that the finally block can free them even when loading fails;
        // SDL_free ignores null.
        byte* raw = null;
        byte* converted = null;
        uint rawLength;
        int convertedLength;
        try
        {
            // The bytes need pinning only during the load, since SDL puts the samples in a buffer
            // of its own.
            fixed (byte* start = content)
            {
                Check(SDL_LoadWAV_IO(SDL_IOFromConstMem((nint)start, (nuint)content.Length), true, &stored, &raw, &rawLength));
            }

            SDL_AudioSpec wanted = stored with { format = SDL_AudioFormat.SDL_AUDIO_F32LE };
            Check(SDL_ConvertAudioSamples(&stored, raw, (int)rawLength, &wanted, &converted, &convertedLength));
            // The length is in bytes, so 4000 bytes give 1000 floats. ToArray copies them before
            // the native buffer is freed.
            float[] samples = new Span<float>(converted, convertedLength / sizeof(float)).ToArray();
            return new AudioClip(name, samples, stored.channels, stored.freq);
        }
        finally
        {
            SDL_free((nint)raw);
            SDL_free((nint)converted);
        }
    }

    private static void Check(bool succeeded)
    {
        if (!succeeded)
        {
            throw new InvalidDataException(SDL_GetError());
        }
    }
}
