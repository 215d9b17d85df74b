using System.Globalization;
using System.Text.RegularExpressions;
using Stage.Audio;
using Stage.Hosting;

namespace Orvalis.ContentKit.Speech;

/// <summary>Flite, with our lexicon of the words that it would say wrongly.</summary>
public sealed partial class Voice
{
    public const int SampleRate = 16000;

    /// <summary>It speaks in whole frames of five milliseconds.</summary>
    private const int FramesPerSecond = 200;

    private static readonly string[] Manner = ["-voice", "rms", "--setf", "duration_stretch=1.1"];

    private readonly OrderedDictionary<string, TableRow> lexicon;

    /// <exception cref="TableException">A word has a sound that does not exist, or not exactly one stress.</exception>
    public Voice(Table table)
    {
        lexicon = table.By("word");
        foreach (TableRow row in lexicon.Values)
        {
            string[] sounds = row.List("phonemes", ' ');
            if (!sounds.All(Phoneme().IsMatch) || sounds.Count(sound => sound[^1] == '1') != 1)
            {
                throw row.Error("the phonemes must be ARPAbet, every vowel with a digit, and exactly one of these a 1");
            }
        }
    }

    public static bool IsInstalled => ExternalTool.Locate("flite") is not null && ExternalTool.Locate("ffmpeg") is not null;

    public bool Knows(string word) => lexicon.ContainsKey(word);

    /// <summary>All that the sound of a text depends on.</summary>
    public string RecipeOf(string spoken) => string.Join('\n', [.. Manner, spoken, .. EntriesFor(spoken)]);

    /// <summary>Writes a WAV file.</summary>
    /// <returns>The phonemes that it spoke.</returns>
    /// <exception cref="IOException">Flite is missing or complains; it ends as if all were well even then.</exception>
    public string Speak(string spoken, string wavPath) => Run(spoken, wavPath, "-ps").Printed.Replace("pau", "").Trim();

    /// <summary>The sound of each text, from one run of Flite, which takes longer to start than to say a name.</summary>
    /// <param name="wavPath">For its own use.</param>
    /// <inheritdoc cref="Speak" path="/exception"/>
    public List<ArraySegment<float>> SpeakEach(string[] texts, string wavPath)
    {
        (string printed, float[] samples) = Run(string.Join("\n\n", texts), wavPath, "-psdur");
        string[] sentences = printed.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (texts.Length == 1)
        {
            return [samples];
        }

        // It has taken one of the texts for two sentences.
        if (sentences.Length != texts.Length)
        {
            return [.. SpeakEach(texts[..(texts.Length / 2)], wavPath), .. SpeakEach(texts[(texts.Length / 2)..], wavPath)];
        }

        // The printed times are rounded and now and then a frame off. Stretched to the whole, the cuts fall well within the pauses.
        long[] frames = [.. sentences.Select(sentence =>
            (long)(decimal.Parse(sentence[(sentence.LastIndexOf(':') + 1)..], CultureInfo.InvariantCulture) * FramesPerSecond))];
        int EndOf(int count) => (int)(frames.Take(count).Sum() * samples.Length / frames.Sum());
        return [.. texts.Select((_, i) => new ArraySegment<float>(samples, EndOf(i), EndOf(i + 1) - EndOf(i)))];
    }

    [GeneratedRegex("^((aa|ae|ah|ao|aw|ax|ay|eh|er|ey|ih|iy|ow|oy|uh|uw)[01]|[bdfgklmnprstvwyz]|ch|dh|hh|jh|ng|sh|th|zh)$")]
    private static partial Regex Phoneme();

    private (string Printed, float[] Samples) Run(string spoken, string wavPath, string printing)
    {
        (string words, string text) = (wavPath + ".lexicon", wavPath + ".txt");
        File.WriteAllLines(words, EntriesFor(spoken));
        File.WriteAllText(text, spoken);
        string[] source = spoken.Contains('\n') ? ["-f", text] : ["-t", spoken];
        string printed = ExternalTool.Run("flite", [.. Manner, "-add_lex", words, printing, .. source, "-o", wavPath], yields: true);
        File.Delete(words);
        File.Delete(text);

        // For a voice that it lacks it silently takes a poorer one.
        return AudioClip.Decode(File.ReadAllBytes(wavPath), wavPath) is { SampleRate: SampleRate } clip
            ? (printed, clip.Samples)
            : throw new IOException("flite lacks the voice \"rms\".");
    }

    private IEnumerable<string> EntriesFor(string spoken) =>
        SpokenText.WordsOf(spoken).Distinct().Where(Knows).Select(word => $"{word} : {lexicon[word]["phonemes"]}");
}
