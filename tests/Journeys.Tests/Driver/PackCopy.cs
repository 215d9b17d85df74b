namespace Journeys.Tests.Driver;

/// <summary>Copies of the content pack for a journey to spoil and to mend.</summary>
public static class PackCopy
{
    /// <summary>Leaves out the thumbnails and the extra scenes, which no start needs.</summary>
    public static void To(string folder)
    {
        string pack = ContentPack.Locate();
        foreach (string file in Directory.EnumerateFiles(pack, "*", SearchOption.AllDirectories))
        {
            string path = Path.GetRelativePath(pack, file);
            if (!path.Contains("thumbs") && (!path.EndsWith(".glb") || path.EndsWith("default.glb")))
            {
                Restore(folder, path);
            }
        }
    }

    public static void Restore(string folder, string path)
    {
        string target = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        File.Copy(Path.Combine(ContentPack.Locate(), path), target, overwrite: true);
    }
}
