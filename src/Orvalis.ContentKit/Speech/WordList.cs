namespace Orvalis.ContentKit.Speech;

/// <summary>Shows how the voice says the words that nobody has checked yet, for an author to read through.</summary>
public static class WordList
{
    /// <returns>Word and phonemes, for all names and narration.</returns>
    public static IEnumerable<string> Unlisted(BuildOptions options)
    {
        var sources = new Sources(options.ContentFolder);
        PackBuilder.WriteRecords(sources, PackBuilder.BuildScenes(sources, options), new PackFiles());
        var narration = sources.Movies.All.SelectMany(movie => movie.Script).Select(line => SpokenText.Of(line["en"]));
        var plain = sources.Read("speech/plain-words.tsv").By("word");
        return sources.SpokenNames.Texts.Concat(narration).SelectMany(SpokenText.WordsOf).Distinct()
            .Where(word => !sources.Voice.Knows(word) && !plain.ContainsKey(word)).Order(StringComparer.Ordinal)
            .AsParallel().AsOrdered().Select(word => $"{word}\t{PhonemesOf(word, sources.Voice)}");
    }

    private static string PhonemesOf(string word, Voice voice)
    {
        string scratch = Path.GetTempFileName();
        try
        {
            return voice.Speak(word, scratch);
        }
        finally
        {
            File.Delete(scratch);
        }
    }
}
