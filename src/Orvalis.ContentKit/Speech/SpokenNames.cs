using System.Collections.Concurrent;
using System.Runtime.InteropServices;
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
    /// <summary>Starting voice and encoder costs more than a name does. Far more would not fit a command line on Windows.</summary>
    private const int ClipsPerCall = 70;

    /// <summary>A single voice has bits to spare, so the encoder need not try as hard as it could, which takes twice as long.</summary>
    private static readonly string[] Encoding32k =
        ["-c:a", "libmp3lame", "-compression_level", "7", "-b:a", "32k", "-fflags", "+bitexact"];

    private readonly ConcurrentDictionary<string, string> spokenByClip = [];
    private readonly ConcurrentDictionary<string, string> clipByName = [];

    public IEnumerable<string> Texts => spokenByClip.Values;

    /// <summary>What a record holds to name the clip. Any thread may ask.</summary>
    public ContentfulAssetEntryJSON For(string englishName) =>
        new() { fields = { file = new() { fileName = clipByName.GetOrAdd(englishName, Take) + ".mp3" } } };

    /// <summary>Makes the clips of names that will be asked for, whenever the making of the body leaves a core idle.</summary>
    public void Prepare(IEnumerable<string> englishNames, BuildOptions options, CancellationToken cancel)
    {
        var coming = new SpokenNames(voice);
        englishNames.ToList().ForEach(name => coming.For(name));
        coming.MakeMissing(options, cancel);
    }

    /// <summary>Adds the clips of all names asked for so far. Those that cannot be made are left out.</summary>
    public void Write(BuildOptions options, PackFiles files)
    {
        ILookup<bool, Clip> isMade = MakeMissing(options).ToLookup(clip => File.Exists(clip.Path));
        if (isMade[false].Any() && options.TakesThumbnails)
        {
            options.Report($"{isMade[false].Count()} names stay unspoken: that needs the programs flite and ffmpeg");
        }

        foreach (Clip clip in isMade[true])
        {
            files.Add(ContentPaths.Pronunciation(clip.Name) + ".mp3", File.ReadAllBytes(clip.Path));
        }
    }

    /// <returns>All clips.</returns>
    private List<Clip> MakeMissing(BuildOptions options, CancellationToken cancel = default)
    {
        string? shared = Environment.GetEnvironmentVariable("ORVALIS_SHAPE_CACHE");
        string folder = Path.Combine(string.IsNullOrEmpty(shared) ? options.CacheFolder : shared, "speech");
        List<Clip> clips = [.. spokenByClip.OrderBy(clip => clip.Key, StringComparer.Ordinal)
            .Select(clip => new Clip(clip.Key, clip.Value + ".", PathOf(clip.Value + ".", folder)))];
        if (options.TakesThumbnails && Voice.IsInstalled)
        {
            List<Clip> missing = clips.FindAll(clip => !File.Exists(clip.Path));
            Action<int> count = options.Progress.Begin("spoken names", missing.Count);
            Together.ForEach([.. missing.Chunk(ClipsPerCall)], batch =>
            {
                cancel.ThrowIfCancellationRequested();
                Make(batch, folder);
                count(batch.Length);
            });
        }

        return clips;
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

    // Drafts have a folder of their own, since several builds may share the cache.
    private void Make(Clip[] clips, string folder)
    {
        DirectoryInfo drafts = Directory.CreateDirectory(Path.Combine(folder, Path.GetRandomFileName()));
        string Draft(int index, string kind) => Path.Combine(drafts.FullName, $"{index}.{kind}");
        try
        {
            var sounds = voice.SpeakEach(Array.ConvertAll(clips, clip => clip.Spoken), Draft(0, "wav"));
            List<int> all = [.. Enumerable.Range(0, clips.Length)];
            all.ForEach(i => File.WriteAllBytes(Draft(i, "raw"), MemoryMarshal.AsBytes(sounds[i].AsSpan())));
            ExternalTool.Run("ffmpeg",
            [
                "-nostdin", "-v", "error", "-filter_threads", "1",
                .. all.SelectMany(i => (string[])["-f", "f32le", "-ar", $"{Voice.SampleRate}", "-i", "file:" + Draft(i, "raw")]),
                .. all.SelectMany(i => (string[])["-map", $"{i}:a", .. Encoding32k, "file:" + Draft(i, "mp3")]),
            ], yields: true);
            all.ForEach(i => File.Move(Draft(i, "mp3"), clips[i].Path, overwrite: true));
        }
        finally
        {
            drafts.Delete(recursive: true);
        }
    }

    private sealed record Clip(string Name, string Spoken, string Path);
}
