namespace Journeys.Tests.Driver;

/// <summary>Copies of the content pack for a journey to spoil and to mend.</summary>
public static class PackCopy
{
    /// <summary>Leaves out the structures' thumbnails and the extra scenes, which no start needs.</summary>
    public static void To(string folder)
    {
        string pack = ContentPack.Locate();
        foreach (string file in Directory.EnumerateFiles(pack, "*", SearchOption.AllDirectories))
        {
            string path = Path.GetRelativePath(pack, file);
            if (!path.Contains(Path.Combine("structures", "thumbs")) && (!path.EndsWith(".glb") || path.EndsWith("default.glb")))
            {
                Restore(folder, path);
            }
        }
    }

    /// <summary>Leaves the first half of a file, as a copy that broke off would.</summary>
    public static void CutShort(string folder, string path)
    {
        Restore(folder, path);
        using FileStream file = File.OpenWrite(Path.Combine(folder, path));
        file.SetLength(file.Length / 2);
    }

    public static void Restore(string folder, string path)
    {
        string target = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        File.Copy(Path.Combine(ContentPack.Locate(), path), target, overwrite: true);
    }
}
