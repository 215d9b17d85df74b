/*
 * Turns the parsed nodes, meshes and materials of a SceneFile into a LoadedScene. Assemble makes
 * the objects in file order, and MakeObject gives them renderers and notes their morphs.
 * AnimationOf then ties the channels to objects and morphs, and components come last, when the
 * scene they receive is complete. With looksOnly set, components are left out and a missing shader
 * is not reported.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Stage.Scenes;

/// <summary>Makes the objects, renderers, materials and components that a scene file describes.</summary>
internal sealed class SceneAssembler(SceneFile file, bool looksOnly)
{
    /// <summary>
    /// By number in the file, so that nodes naming the same material share one.
    /// </summary>
    private readonly Dictionary<int, Material> materials = [];
    /// <summary>
    /// Node is the object made for the file's node, even where the morph sits on a child that holds
    /// a further piece, since channels name nodes.
    /// </summary>
    private readonly List<(SceneObject Node, MeshMorph Morph)> morphs = [];

    public LoadedScene Assemble()
    {
        List<SceneObject> objects = [];
        foreach (SceneNode node in file.Nodes)
        {
            // A parent has to come before its children in the list, or this index would fail.
            // Objects keep the numbers of their nodes, on which the channels and components rely.
            objects.Add(MakeObject(node, node.Parent < 0 ? null : objects[node.Parent]));
        }

        IEnumerable<Mesh> meshes = file.Meshes.SelectMany(parts => parts).Select(part => part.Mesh);
        // The scene disposes of these on Unload. They are taken from the whole file, so coarse
        // meshes and those that no node names are included.
        var scene = new LoadedScene(objects, [.. meshes, .. file.Textures.OfType<Texture>()])
        {
            Animation = AnimationOf(objects),
        };
        for (int i = 0; i < objects.Count && !looksOnly; i++)
        {
            AddComponents(file.Nodes[i].Components, objects[i], scene);
        }

        return scene;
    }

    private SceneAnimation? AnimationOf(List<SceneObject> objects)
    {
        // A lookup gives an empty sequence for an unknown key, so a channel whose node has no
        // morphs gets an empty array.
        ILookup<SceneObject, MeshMorph> morphsOf = morphs.ToLookup(entry => entry.Node, entry => entry.Morph);
        // SceneAnimation takes the maximum over its tracks, which throws on an empty list, hence
        // null when there are no channels.
        return file.Channels.Length == 0 ? null : new SceneAnimation(Array.ConvertAll(
            file.Channels, channel => (channel, objects[channel.Node], morphsOf[objects[channel.Node]].ToArray())));
    }

    private SceneObject MakeObject(SceneNode node, SceneObject? parent)
    {
        var made = new SceneObject(node.Name, parent, node.IsActive)
        {
            Tag = node.Tag,
            LocalPosition = node.Position,
            LocalRotation = node.Rotation,
            LocalScale = node.Scale,
        };
        made.Layer = node.Layer ?? made.Layer;

        MeshPart[] parts = PartsOf(node.Mesh, node);
        MeshPart[] coarseParts = PartsOf(node.CoarseMesh == node.Mesh ? null : node.CoarseMesh, node);
        for (int i = 0; i < parts.Length; i++)
        {
            MeshPart part = parts[i];
            if (coarseParts.Length == parts.Length && !part.IsStandIn && !coarseParts[i].IsStandIn)
            {
                part.Mesh.Coarse = coarseParts[i].Mesh;
            }

            // A renderer has one material, so the further pieces of a mesh become children of the same name.
            var renderer = new MeshRenderer { Mesh = part.Mesh };
            // As a uint, -1 becomes 4294967295, so one comparison refuses negative numbers as well
            // as those too large.
            if (part.Material is int index && (uint)index < file.Materials.Length)
            {
                renderer.SharedMaterial = MaterialAt(index);
            }

            (i == 0 ? made : new SceneObject(node.Name, made)).Add(renderer);
            if (part.Targets.Length > 0)
            {
                MeshMorph morph = renderer.Owner.Add(new MeshMorph(renderer, part.Mesh, part.Targets));
                // Poses the mesh before any animation runs. If all weights are 0, Mix finds no
                // change and leaves the mesh as it is.
                morph.Mix(part.Weights);
                morphs.Add((made, morph));
            }
        }

        return made;
    }

    private MeshPart[] PartsOf(int? mesh, SceneNode node)
    {
        if (mesh is not int index)
        {
            return [];
        }

        if ((uint)index < file.Meshes.Length)
        {
            return file.Meshes[index];
        }

        Log.Error($"{file.Path}: \"{node.Name}\" names mesh {index}, which is not there");
        // A small box marks the spot, so a wrong number costs neither the node nor its children.
        return [new MeshPart(Mesh.Box(new Vector3(0.1f)), null, IsStandIn: true)];
    }

    private Material MaterialAt(int index)
    {
        if (!materials.TryGetValue(index, out Material? material))
        {
            SceneMaterial source = file.Materials[index];
            // The material is stored under its number as it is made. A source without a texture
            // asks for element -1, which gives null.
            materials[index] = material = new Material(ShaderOf(source), source.Name)
            {
                Kind = source.Kind,
                Color = source.Color,
                Gloss = source.Gloss,
                Fibres = source.Fibres,
                Texture = file.Textures.ElementAtOrDefault(source.Texture ?? -1),
            };
        }

        return material;
    }

    private Shader ShaderOf(SceneMaterial source)
    {
        if (source.ShaderName is null)
        {
            return source.PlainShader;
        }

        Shader? shader = Shader.Find(source.ShaderName);
        if (shader is null && !looksOnly)
        {
            Log.Once(LogLevel.Warning, $"{file.Path}: there is no shader \"{source.ShaderName}\"");
        }

        return shader ?? source.PlainShader;
    }

    private void AddComponents(JsonElement components, SceneObject owner, LoadedScene scene)
    {
        if (components.ValueKind != JsonValueKind.Object)
        {
            return;
        }

        foreach (JsonProperty component in components.EnumerateObject())
        {
            // A component whose value is not an object is still added, with empty settings.
            JsonObject? settings = component.Value.ValueKind == JsonValueKind.Object ? JsonObject.Create(component.Value) : null;
            SceneComponents.Add(component.Name, owner, settings ?? [], scene, file.Path);
        }
    }
}
