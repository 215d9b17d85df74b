using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Stage.Hosting;

namespace Orvalis.ContentKit.Speech;

/// <summary>
/// Gathers the English names that records want spoken and makes a clip of each. Clips are kept under a hash of the text
/// and its words in the lexicon. Names that sound the same, as those of both sides do, share one.
/// </summary>
public sealed class SpokenNames(Voice voice)
{
    /// <summary>Starting the encoder costs more than encoding a name.</summary>
    private const int ClipsPerCall = 50;

    private static readonly string[] Encoding32k = ["-c:a", "libmp3lame", "-b:a", "32k", "-fflags", "+bitexact"];

    private readonly ConcurrentDictionary<string, string> spokenByClip = [];
    private readonly ConcurrentDictionary<string, string> clipByName = [];

    public IEnumerable<string> Texts => spokenByClip.Values;

    /// <summary>What a record holds to name the clip. Any thread may ask.</summary>
    public ContentfulAssetEntryJSON For(string englishName) =>
        new() { fields = { file = new() { fileName = clipByName.GetOrAdd(englishName, Take) + ".mp3" } } };

    /// <summary>Adds the clips of all names asked for so far. Those that cannot be made are left out.</summary>
    public void Write(BuildOptions options, PackFiles files)
    {
        string? shared = Environment.GetEnvironmentVariable("ORVALIS_SHAPE_CACHE");
        string folder = Path.Combine(string.IsNullOrEmpty(shared) ? options.CacheFolder : shared, "speech");
        var clips = spokenByClip.Select(clip => new Clip(clip.Key, clip.Value + ".", PathOf(clip.Value + ".", folder))).ToList();
        List<Clip> missing = clips.FindAll(clip => !File.Exists(clip.Path));
        if (missing.Count > 0 && options.TakesThumbnails && Voice.IsInstalled)
        {
            options.Report($"Speaking {missing.Count} names");
            Directory.CreateDirectory(folder);
            Parallel.ForEach(missing.Chunk(ClipsPerCall), new() { MaxDegreeOfParallelism = Environment.ProcessorCount }, Make);
        }
        else if (missing.Count > 0 && options.TakesThumbnails)
        {
            options.Report($"{missing.Count} names stay unspoken: that needs the programs flite and ffmpeg");
        }

        foreach (Clip clip in clips.Where(clip => File.Exists(clip.Path)))
        {
            files.Add(ContentPaths.Pronunciation(clip.Name) + ".mp3", File.ReadAllBytes(clip.Path));
        }
    }

    private string Take(string englishName)
    {
        string spoken = SpokenText.Of(englishName), clip = string.Join('_', SpokenText.WordsOf(spoken));
        spokenByClip.AddOrUpdate(clip, spoken, (_, other) => string.CompareOrdinal(spoken, other) < 0 ? spoken : other);
        return clip;
    }

    private string PathOf(string spoken, string folder)
    {
        byte[] recipe = Encoding.UTF8.GetBytes(voice.RecipeOf(spoken) + string.Concat(Encoding32k));
        return Path.Combine(folder, Convert.ToHexStringLower(SHA256.HashData(recipe), 0, 16) + ".mp3");
    }

    // Drafts have names of their own, since several builds may share the folder.
    private void Make(Clip[] clips)
    {
        string draft = $"-{Guid.NewGuid():N}";
        try
        {
            Array.ForEach(clips, clip => voice.Speak(clip.Spoken, clip.Path + draft + ".wav"));
            ExternalTool.Run("ffmpeg",
            [
                "-nostdin", "-v", "error",
                .. clips.SelectMany(clip => (string[])["-i", $"file:{clip.Path}{draft}.wav"]),
                .. clips.SelectMany((clip, index) =>
                    (string[])["-map", $"{index}:a", .. Encoding32k, $"file:{clip.Path}{draft}.mp3"]),
            ]);
            Array.ForEach(clips, clip => File.Move(clip.Path + draft + ".mp3", clip.Path, overwrite: true));
        }
        finally
        {
            Array.ForEach(clips, clip => File.Delete(clip.Path + draft + ".wav"));
        }
    }

    private sealed record Clip(string Name, string Spoken, string Path);
}
