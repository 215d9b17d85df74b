namespace Stage.Audio;

/// <summary>A sound, decoded whole. It may be made on any thread.</summary>
public sealed class AudioClip
{
    /// <param name="samples">From -1 to 1, the channels of each moment next to each other.</param>
    public AudioClip(string name, float[] samples, int channels, int sampleRate)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(channels);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(sampleRate);
        (Name, Samples, Channels, SampleRate) = (name, samples, channels, sampleRate);
    }

    public string Name { get; }

    public float[] Samples { get; }

    public int Channels { get; }

    public int SampleRate { get; }

    /// <summary>In seconds.</summary>
    public float Length => (float)Samples.Length / Channels / SampleRate;

    /// <summary>The sound at a resource path; null if there is none, or (with a log line) if it is broken.</summary>
    public static AudioClip? Load(string path) =>
        Resources.LoadBytes(path, ".ogg", ".mp3", ".wav") is { } content ? Decode(content, path) : null;

    /// <summary>
    /// Reads WAV, Ogg Vorbis or MP3, told apart by content. Anything else gives null and a log line with the name.
    /// </summary>
    public static AudioClip? Decode(byte[] content, string name)
    {
        try
        {
            AudioClip clip = AudioDecoder.Decode(content, name);
            return clip.Samples.Length > 0 ? clip : throw new InvalidDataException("It holds no sound.");
        }
        catch (Exception error)
        {
            // The decoders answer damaged data with whatever exception they happen to run into.
            Log.Error($"The sound {name} cannot be read: {error.Message}");
            return null;
        }
    }
}
