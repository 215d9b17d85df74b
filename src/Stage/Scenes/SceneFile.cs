using System.Text.Json;

namespace Stage.Scenes;

/// <summary>A .glb file that has been read and checked, on any thread, and can now be put into the world.</summary>
public sealed class SceneFile
{
    private const int DeepestTree = 500;

    private static readonly string[] understoodExtensions =
        ["KHR_mesh_quantization", "KHR_materials_", "KHR_texture_", "KHR_lights_"];

    private readonly List<SceneNode> nodes = [];

    /// <summary>By a node's number in the file.</summary>
    private readonly Dictionary<int, int> placeOf = [];

    private SceneFile(string path)
    {
        Path = path;
        using FileBytes? file = Directory.Exists(path) ? null : FileBytes.Read(path);
        var document = new GlbDocument(path, file?.Memory ?? default);
        JsonElement root = document.Root;
        RefuseUnknownExtensions(root);
        ReadNodes(root);

        JsonElement[] images = root.Items("images");
        JsonElement[] meshes = root.Items("meshes");
        var reader = new MeshReader(document, path);
        RequireMemory(meshes.Sum(reader.BytesClaimedBy) + images.Sum(image => Texture.BytesClaimedBy(FileOf(image, document))));

        Texture[] pictures = new Texture[images.Length];
        Parallel.For(0, images.Length, i => pictures[i] = Texture.Decode(FileOf(images[i], document), $"{path}, image {i}"));
        Textures =
            Array.ConvertAll(root.Items("textures"), texture => pictures.ElementAtOrDefault(texture.Whole("source") ?? -1));
        Materials = Array.ConvertAll(root.Items("materials"), SceneMaterial.Read);

        Meshes = new MeshPart[meshes.Length][];
        Parallel.For(0, meshes.Length, i => Meshes[i] = reader.Read(meshes[i], i));
        Channels = [.. ReadChannels(root.Items("animations").FirstOrDefault(), new AccessorReader(document))];
    }

    public string Path { get; }

    /// <summary>Whether some mesh is broken and has a stand-in.</summary>
    public bool HasBrokenMeshes => Meshes.Any(parts => parts.Any(part => part.IsStandIn));

    /// <summary>Parents stand before their children.</summary>
    internal IReadOnlyList<SceneNode> Nodes => nodes;

    internal MeshPart[][] Meshes { get; }

    /// <summary>Of the first animation.</summary>
    internal AnimationChannel[] Channels { get; }

    internal SceneMaterial[] Materials { get; }

    internal Texture?[] Textures { get; }

    /// <summary>A broken mesh or picture is logged and gets a stand-in.</summary>
    /// <exception cref="SceneFileException">Nothing of the file can be shown. That has been logged.</exception>
    public static SceneFile Read(string path)
    {
        try
        {
            return new SceneFile(path);
        }
        catch (Exception error) when (Cause(error) is var cause && (Damage.Is(cause) || cause is OutOfMemoryException))
        {
            bool isMissing = error is FileNotFoundException or DirectoryNotFoundException;
            var failure = new SceneFileException(path, isMissing ? "there is no such file" : Damage.Describe(cause), error);
            Log.Error(failure.Message);
            throw failure;
        }
    }

    /// <summary>Makes the objects, on the frame's thread.</summary>
    /// <param name="looksOnly">Leaves out the components and shaders that only the application knows.</param>
    public LoadedScene Instantiate(bool looksOnly = false) => SceneObject.Build(new SceneAssembler(this, looksOnly).Assemble);

    private static void RefuseUnknownExtensions(JsonElement root)
    {
        foreach (JsonElement required in root.Items("extensionsRequired"))
        {
            string extension = required.GetString() ?? "";
            if (!understoodExtensions.Any(known => extension.StartsWith(known, StringComparison.Ordinal)))
            {
                throw new InvalidDataException($"it needs the extension {extension}; export it without");
            }
        }
    }

    private static Exception Cause(Exception error) => error is AggregateException several ? several.InnerExceptions[0] : error;

    // A few bytes can claim gigabytes, and the system ends a program that takes them without a word. The driver keeps a copy.
    private static void RequireMemory(long bytes)
    {
        if (2 * bytes > GC.GetGCMemoryInfo().TotalAvailableMemoryBytes)
        {
            throw new InsufficientMemoryException();
        }
    }

    /// <summary>Empty when it cannot be reached, which then counts as a picture that cannot be read.</summary>
    private static ReadOnlySpan<byte> FileOf(JsonElement image, GlbDocument document)
    {
        try
        {
            return image.Text("uri") is { } uri
                ? document.Fetch(uri)
                : document.View(image.Whole("bufferView") ?? -1, out _).Span;
        }
        catch (Exception error) when (Damage.Is(error))
        {
            return default;
        }
    }

    /// <summary>A broken channel is logged; its object then stands still.</summary>
    private List<AnimationChannel> ReadChannels(JsonElement animation, AccessorReader accessors)
    {
        List<AnimationChannel> channels = [];
        JsonElement[] samplers = animation.Items("samplers");
        foreach (JsonElement channel in animation.Items("channels"))
        {
            if (!placeOf.TryGetValue(channel.Member("target").Whole("node") ?? -1, out int node)
                || channel.Member("target").Text("path") is not ((AnimationChannel.Translation or AnimationChannel.Rotation
                    or AnimationChannel.Scale or AnimationChannel.Weights) and var property))
            {
                continue;
            }

            try
            {
                channels.Add(new AnimationChannel(node, property, samplers[channel.Whole("sampler") ?? -1], accessors));
            }
            catch (Exception error) when (Damage.Is(error))
            {
                Log.Error($"{Path}: the animation of \"{nodes[node].Name}\" is broken: {Damage.Describe(error)}");
            }
        }

        return channels;
    }

    private void ReadNodes(JsonElement root)
    {
        JsonElement[] all = root.Items("nodes");
        JsonElement[] scenes = root.Items("scenes");
        IEnumerable<int> tops = scenes.Length > 0
            ? scenes[root.Whole("scene") ?? 0].Indices("nodes")
            : Enumerable.Range(0, all.Length).Except(all.SelectMany(node => node.Indices("children")));
        var isTaken = new bool[all.Length];
        foreach (int top in tops)
        {
            Take(top, parent: -1, depth: 0);
        }

        void Take(int index, int parent, int depth)
        {
            if ((uint)index >= all.Length || isTaken[index] || depth > DeepestTree)
            {
                throw new InvalidDataException($"its nodes do not form a tree at node {index}");
            }

            isTaken[index] = true;
            int place = placeOf[index] = nodes.Count;
            nodes.Add(SceneNode.Read(all[index], index, parent, Path));
            foreach (int child in all[index].Indices("children"))
            {
                Take(child, place, depth + 1);
            }
        }
    }
}
