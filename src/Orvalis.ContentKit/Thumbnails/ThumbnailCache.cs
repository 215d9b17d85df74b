/*
 * Refreshes a folder of PNG pictures, each with a fingerprint file, and adds the pictures to the
 * pack. Write finds the thumbnails whose fingerprint differs, hands them to Photographer.Take,
 * whose callback stores each picture from a worker thread, and then packs what lies on disk.
 * OpenGraphics and ReadAhead are optional head starts; ReadAhead fills a plain dictionary that
 * Read consults during the taking, so its calls must be over before Write begins.
 */
using Stage.Hosting;
using Stage.Scenes;

namespace Orvalis.ContentKit.Thumbnails;

/// <summary>Keeps the last picture of each thumbnail beside its fingerprint, and takes only those that no longer match.</summary>
public sealed class ThumbnailCache(BuildOptions options)
{
    private readonly string folder = Path.Combine(options.CacheFolder, "thumbnails");
    private readonly Dictionary<string, Task<SceneFile>> readAhead = [];

    /// <summary>Returns at once. If the machine cannot draw, <see cref="Write"/> is the one to say so.</summary>
    public void OpenGraphics()
    {
        if (options.TakesThumbnails)
        {
            Task.Factory.StartNew(() => HostThread.Run(() => { }), TaskCreationOptions.LongRunning);
        }
    }

    public void ReadAhead(BuiltScene scene)
    {
        if (options.TakesThumbnails)
        {
            // Reading may begin at once, so the scene's file must be complete by now.
            readAhead[scene.Path] = Task.Run(() => SceneFile.Read(scene.Path));
        }
    }

    public void Write(IReadOnlyList<Thumbnail> thumbnails, PackFiles files)
    {
        List<Thumbnail> outdated = [.. thumbnails.AsParallel().AsOrdered().Where(thumbnail => !IsCurrent(thumbnail))];
        if (outdated.Count > 0 && TryToTake(outdated) is { } reason)
        {
            // Counted by what is on disk after the attempt: of five outdated thumbnails, two
            // without a picture give "2 are missing and 3 out of date".
            int missing = outdated.Count(thumbnail => !File.Exists(PictureOf(thumbnail)));
            options.Report($"Thumbnails: {missing} are missing and {outdated.Count - missing} out of date, because {reason}");
        }

        // An outdated picture is packed too, so a build that takes none still ships the last ones;
        // only missing pictures are left out.
        foreach (Thumbnail thumbnail in thumbnails.Where(thumbnail => File.Exists(PictureOf(thumbnail))))
        {
            files.Add(thumbnail.Resource + ".png", File.ReadAllBytes(PictureOf(thumbnail)));
        }
    }

    /// <summary>
    /// Waits for a read that is still running, and reads a scene here that was not announced.
    /// </summary>
    private SceneFile Read(string path) => readAhead.GetValueOrDefault(path)?.Result ?? SceneFile.Read(path);

    private string PictureOf(Thumbnail thumbnail) => Path.Combine(folder, thumbnail.Resource + ".png");

    private string FingerprintOf(Thumbnail thumbnail) => Path.Combine(folder, thumbnail.Resource + ".fingerprint");

    private bool IsCurrent(Thumbnail thumbnail) => File.Exists(PictureOf(thumbnail))
        && File.Exists(FingerprintOf(thumbnail))
        && File.ReadAllText(FingerprintOf(thumbnail)) == thumbnail.Fingerprint();

    /// <returns>Why they could not be taken, or null.</returns>
    private string? TryToTake(List<Thumbnail> thumbnails)
    {
        if (!options.TakesThumbnails)
        {
            return "none were to be taken.";
        }

        Action<int> count = options.Progress.Begin("thumbnails", thumbnails.Count);
        try
        {
            Photographer.Take(thumbnails, Read, (thumbnail, picture) =>
            {
                Keep(thumbnail, picture);
                count(1);
            });
            return null;
        }
        catch (StartupException error)
        {
            // The reason ends a one-line report, so line breaks in the message become spaces.
            return "this machine cannot draw. " + error.Message.ReplaceLineEndings(" ");
        }
    }

    // The fingerprint goes first and comes last, so that it never vouches for half a picture.
    private void Keep(Thumbnail thumbnail, byte[] picture)
    {
        // Made from the picture's full path, since a resource name may contain folders. It must
        // come before the deletion, which tolerates a missing file but not a missing folder.
        Directory.CreateDirectory(Path.GetDirectoryName(PictureOf(thumbnail))!);
        File.Delete(FingerprintOf(thumbnail));
        File.WriteAllBytes(PictureOf(thumbnail), picture);
        File.WriteAllText(FingerprintOf(thumbnail), thumbnail.Fingerprint());
    }
}
