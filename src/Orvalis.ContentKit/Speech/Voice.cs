using System.Text.RegularExpressions;
using Stage.Audio;
using Stage.Hosting;

namespace Orvalis.ContentKit.Speech;

/// <summary>Flite, with our lexicon of the words that it would say wrongly.</summary>
public sealed partial class Voice
{
    public const int SampleRate = 16000;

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
    public string Speak(string spoken, string wavPath)
    {
        string words = wavPath + ".lexicon";
        File.WriteAllLines(words, EntriesFor(spoken));
        string phonemes = ExternalTool.Run("flite", [.. Manner, "-add_lex", words, "-ps", "-t", spoken, "-o", wavPath]);
        File.Delete(words);

        // For a voice that it lacks it silently takes a poorer one.
        return AudioClip.Decode(File.ReadAllBytes(wavPath), spoken)?.SampleRate == SampleRate
            ? phonemes.Replace("pau", "").Trim()
            : throw new IOException("flite lacks the voice \"rms\".");
    }

    [GeneratedRegex("^((aa|ae|ah|ao|aw|ax|ay|eh|er|ey|ih|iy|ow|oy|uh|uw)[01]|[bdfgklmnprstvwyz]|ch|dh|hh|jh|ng|sh|th|zh)$")]
    private static partial Regex Phoneme();

    private IEnumerable<string> EntriesFor(string spoken) =>
        SpokenText.WordsOf(spoken).Distinct().Where(Knows).Select(word => $"{word} : {lexicon[word]["phonemes"]}");
}
