using Orvalis.App;
using Stage.Hosting;
using Stage.Storage;

namespace Orvalis.Desktop.Viewer;

/// <summary>Shows any scene file, in a window or as one picture, without the application around it.</summary>
public static class SceneViewer
{
    /// <summary>Gives the exit code.</summary>
    public static int Run(CommandLine options)
    {
        // Reading the file and making the context take about equally long, and neither needs the other.
        Task<SceneFile> reading = Task.Run(() => SceneFile.Read(options.Scene!));
        (int width, int height) = options.Size ?? (1280, 800);
        var window = new HostOptions
        {
            Title = $"{Path.GetFileName(options.Scene)} – Orvalis",
            Width = width,
            Height = height,
            Windowless = options.Picture is not null,
        };
        try
        {
            return Host.Run(window, () => Start(reading.GetAwaiter().GetResult(), options));
        }
        catch (SceneFileException)
        {
            return 1;
        }
    }

    /// <summary>Puts the scene into the world with a camera that has all of it in view.</summary>
    /// <param name="female">Which body to show of a file that holds both in one place, as our own scenes do.</param>
    public static Turntable Show(SceneFile file, Color background, bool female = false)
    {
        LoadedScene scene = file.Instantiate(looksOnly: true);
        KeepOneBody([.. scene.Roots.SelectMany(root => root.SelfAndDescendants())], female);
        List<MeshRenderer> renderers =
            [.. scene.Roots.Where(root => root.IsActive).SelectMany(root => root.GetAllInChildren<MeshRenderer>())];
        if (renderers.Count == 0)
        {
            Log.Warning($"{file.Path}: there are no triangles in it to show");
        }

        var rig = new SceneObject("Viewer camera");
        return rig.Add(new Turntable(rig.Add(new Camera { Background = background }), renderers));
    }

    private static void KeepOneBody(SceneObject[] objects, bool female)
    {
        ILookup<int?, SceneObject> byGender = objects.ToLookup(member => Layers.OfGenderTag(member.Name));
        if (!byGender.Contains(Layers.Male) || !byGender.Contains(Layers.Female))
        {
            return;
        }

        // The glass bodies carry no tag, and lie where the skins do.
        IEnumerable<SceneObject> glass = objects.Where(member => member.Layer == Layers.GlassBody);
        foreach (SceneObject other in byGender[female ? Layers.Male : Layers.Female].Concat(glass))
        {
            other.SetActive(false);
        }
    }

    private static void Start(SceneFile file, CommandLine options)
    {
        Color background = Theme.Background(options.Start.Theme ?? Theme.White)!.Value;
        Turntable turntable = Show(file, background, female: options.Start.Gender == "female");
        if (options.Picture is { } path)
        {
            Host.DrawsOnDemand = true;
            bool isWritten = WritePicture(turntable.Camera.Render(Screen.Width, Screen.Height), path);
            Host.Quit(isWritten && !file.HasBrokenMeshes ? 0 : 1);
            return;
        }

        Resources.AddRoot(ContentPack.Locate(options.Start.ContentFolder));
        Startup.ShowIcon();
        string language = options.Start.Language ?? Device.Language;
        new SceneObject("Viewer panel")
            .Add(new ViewerPanel(turntable, Path.GetFileName(file.Path), language) { HasBrokenMeshes = file.HasBrokenMeshes });
    }

    private static bool WritePicture(Texture picture, string path)
    {
        try
        {
            SafeFile.Write(path, picture.EncodePng());
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path}: the picture cannot be written: {error.Message}");
            return false;
        }
    }
}
