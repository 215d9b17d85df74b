using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Keeps meshes on disk under a hash of all they were made from. Several builds may share one folder at once.</summary>
internal sealed class ShapeCache(string folder)
{
    private static readonly TimeSpan KeepUnused = TimeSpan.FromDays(14);

    /// <summary>
    /// The kit carries the sources of its mesh makers, so that a change in them, and only that, ends all entries.
    /// </summary>
    private static readonly string MethodHash = HashOfSources("method/");

    private readonly ConcurrentDictionary<string, Lazy<Levels>> inMemory = [];
    private int madeCount;

    /// <summary>How many entries were not found and had to be made.</summary>
    public int MadeCount => madeCount;

    /// <summary>
    /// The cache where ORVALIS_SHAPE_CACHE says, which lets several checkouts share one; else in the usual folder.
    /// </summary>
    public static ShapeCache Open(string usualFolder) =>
        new(Environment.GetEnvironmentVariable("ORVALIS_SHAPE_CACHE") is { Length: > 0 } chosen ? chosen : usualFolder);

    public static string KeyOf(params IEnumerable<string> ingredients)
    {
        byte[] text = Encoding.UTF8.GetBytes(string.Join('\n', ingredients.Prepend(MethodHash)));
        return Convert.ToHexStringLower(SHA256.HashData(text), 0, 16);
    }

    public bool Has(string key) => File.Exists(PathOf(key));

    public Levels Get(string key, Func<Levels> make) =>
        inMemory.GetOrAdd(key, new Lazy<Levels>(() => Load(key) ?? Store(key, make()))).Value;

    /// <summary>Keeps any file that is derived from meshes. Its key must cover them, and the code that makes it.</summary>
    public byte[] GetFile(string key, Func<byte[]> make)
    {
        string path = PathOf(key) + "-file";
        if (File.Exists(path) && File.ReadAllBytes(path) is { Length: > 0 } known)
        {
            return known;
        }

        byte[] made = make();
        string draft = $"{path}-{Guid.NewGuid():N}";
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(draft, made);
        File.Move(draft, path, overwrite: true);
        return made;
    }

    public void RemoveOldEntries()
    {
        foreach (FileInfo file in Directory.CreateDirectory(folder).EnumerateFiles("*.shape*"))
        {
            if (!inMemory.ContainsKey(Path.GetFileNameWithoutExtension(file.Name))
                && DateTime.UtcNow - file.LastWriteTimeUtc > KeepUnused)
            {
                file.Delete();
            }
        }
    }

    /// <summary>Of the source files that the project file embeds under this prefix.</summary>
    public static string HashOfSources(string prefix)
    {
        Assembly kit = typeof(ShapeCache).Assembly;
        IEnumerable<string> hashes = kit.GetManifestResourceNames()
            .Where(name => name.StartsWith(prefix, StringComparison.Ordinal))
            .Order(StringComparer.Ordinal)
            .Select(name => Convert.ToHexString(SHA256.HashData(kit.GetManifestResourceStream(name)!)));
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(string.Concat(hashes))));
    }

    private static void Write<T>(BinaryWriter writer, T[] items) where T : struct
    {
        writer.Write(items.Length);
        writer.Write(MemoryMarshal.AsBytes(items.AsSpan()));
    }

    private static T[] Read<T>(BinaryReader reader) where T : struct
    {
        int count = reader.ReadInt32();
        T[] items = count >= 0 && count <= reader.BaseStream.Length ? new T[count] : throw new EndOfStreamException();
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(items.AsSpan()));
        return items;
    }

    private string PathOf(string key) => Path.Combine(folder, key + ".shape");

    private Levels? Load(string key)
    {
        if (!Has(key))
        {
            return null;
        }

        try
        {
            using var reader = new BinaryReader(File.OpenRead(PathOf(key)));
            return new Levels(new ShapeMesh(Read<Vertex>(reader), Read<int>(reader)),
                new ShapeMesh(Read<Vertex>(reader), Read<int>(reader)));
        }
        catch (IOException)
        {
            // Cut short by a full disk or a crash: it is simply made again.
            return null;
        }
    }

    private Levels Store(string key, Levels levels)
    {
        Interlocked.Increment(ref madeCount);
        Directory.CreateDirectory(folder);
        string draft = $"{PathOf(key)}-{Guid.NewGuid():N}";
        using (var writer = new BinaryWriter(File.Create(draft)))
        {
            Write(writer, levels.Fine.Vertices);
            Write(writer, levels.Fine.Indices);
            Write(writer, levels.Coarse.Vertices);
            Write(writer, levels.Coarse.Indices);
        }

        File.Move(draft, PathOf(key), overwrite: true);
        return levels;
    }
}
