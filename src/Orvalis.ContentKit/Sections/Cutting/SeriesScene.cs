using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Sections;

/// <summary>
/// Writes the scene of a series. The controller's rotations are made for a camera on the far side, so the stack is stored
/// turned about the vertical, under a root that turns it back.
/// </summary>
internal sealed class SeriesScene
{
    private readonly GlbWriter file = new();
    private readonly Series series;
    private readonly Matrix4x4 frame;
    private readonly List<string> anchors = [];

    /// <param name="kind">Lends the slabs its gloss.</param>
    public SeriesScene(Series series, IReadOnlyList<CutSlice> slices, SceneRow glass, ShapeMesh glassMesh, MaterialKind kind)
    {
        this.series = series;
        Bounds stack = Bounds.Around(slices.Select(BoundsOf));
        frame = Matrix4x4.CreateTranslation(-stack.Center) * Matrix4x4.CreateScale(
            new Vector3(-1, 1, -1) / SceneFrame.MillimetresPerUnit);
        JsonObject root = AddNode(series.Id, null), holder = AddNode("Slices", root);
        root["rotation"] = new JsonArray(0, 1, 0, 0);
        holder["extras"] = Component(nameof(CrossSectionController), []);
        foreach (CutSlice slice in slices)
        {
            AddSlice(slice, holder, kind);
        }

        // The shell is that of the body that was cut, whichever the user has chosen.
        var material = new SceneMaterial(glass.MaterialName, kind, IsTransparent: true, HasVertexColours: false, default);
        file.Materials.Add(material.ToJson());
        int shell = file.AddMesh(glass.Name, new DrawnMesh(glassMesh, frame, material, 1), file.Materials.Count - 1);
        JsonObject outline = AddNode(glass.Parent!.Name, root), settings = new() { ["glassBodyDefaultState"] = true };
        foreach (string skin in (string[])["maleSkin", "femaleSkin"])
        {
            JsonObject node = AddNode(skin, outline);
            (node["mesh"], node["extras"], settings[skin]) = (shell, new JsonObject { ["layer"] = glass.Layer }, skin);
        }

        AddNode("ARConfig", root);
        root["extras"] = Component(nameof(SceneParent), settings);
    }

    /// <summary>Where labels point, as a scene's settings have it.</summary>
    public string Anchors => string.Join('\n', anchors);

    /// <summary>In the coordinates of the stack, as the application has them.</summary>
    public Bounds InStack(CutSlice slice)
    {
        (Vector3 min, Vector3 max) = BoundsOf(slice);
        return Bounds.Empty.With(InStack(min)).With(InStack(max));
    }

    public byte[] Save()
    {
        using var stream = new MemoryStream();
        file.Save(stream);
        return stream.ToArray();
    }

    private static JsonObject Component(string type, JsonObject settings) =>
        new() { ["components"] = new JsonObject { [type] = settings } };

    private static Bounds BoundsOf(CutSlice slice) => Bounds.Around(slice.Parts.Select(part => part.Mesh.MeasureBounds()));

    private static SceneRow GroupOf(HashSet<SceneRow> meshes)
    {
        SceneRow group = meshes.First();
        while (!meshes.IsSubsetOf(group.Subtree()))
        {
            group = group.Parent!;
        }

        return group;
    }

    private Vector3 InStack(Vector3 millimetres) => Vector3.Transform(millimetres, frame) * new Vector3(1, 1, -1);

    private JsonObject AddNode(string name, JsonObject? parent)
    {
        var node = new JsonObject { ["name"] = name };
        if (parent is not null)
        {
            ((JsonArray)(parent["children"] ??= new JsonArray())).Add(file.Nodes.Count);
        }

        file.Nodes.Add(node);
        return node;
    }

    /// <summary>The pieces hang in the body's own tree, so that groups and the breadcrumb work as they do there.</summary>
    private void AddSlice(CutSlice cut, JsonObject holder, MaterialKind kind)
    {
        Slice slice = cut.Slice;
        var material = new SceneMaterial(slice.Id, kind, false, false, default);
        JsonObject look = material.ToJson();
        look["pbrMetallicRoughness"]!["baseColorFactor"] = new JsonArray(1, 1, 1, 1);
        look["pbrMetallicRoughness"]!["baseColorTexture"] =
            new JsonObject { ["index"] = file.AddJpeg(cut.Pictures.SlabTexture()) };
        file.Materials.Add(look);

        JsonObject top = AddNode(App.UtilityFunctions.DefaultSceneRootName, AddNode($"{slice.Id}#dummy~{slice.GroupId}", holder));
        Dictionary<SceneRow, JsonObject> nodes = [];
        JsonObject NodeOf(SceneRow row) => row.Parent is null ? top : nodes.GetValueOrDefault(row)
            ?? (nodes[row] = AddNode($"{row.Name.Split('#')[0]}#{(row.HasShape ? "" : "dummy")}~{row.Id}{slice.Suffix}",
                NodeOf(row.Parent)));
        HashSet<string> anchored = [];
        foreach (SlabPart part in cut.Parts.OrderByDescending(part => (cut.Pins.Contains(part), part.Depth)))
        {
            JsonObject node = part.Piece.Row is { } row ? NodeOf(row)
                : AddNode($"Filler#~{part.Piece.Id}{slice.Suffix}", part.Piece.Walls is { } walls ? NodeOf(GroupOf(walls)) : top);
            var mesh = new DrawnMesh(part.Mesh, frame, material, 1, isInAtlas: true);
            node["mesh"] = file.AddMesh(part.Piece.Id, mesh, file.Materials.Count - 1);
            if (anchored.Add(part.Piece.StructureId))
            {
                Vector3 anchor = Rounding.Position(InStack(series.Plane.InBody(part.Middle, slice.Level)));
                anchors.Add($"{part.Piece.StructureId}{slice.Suffix}|{Numbers.Format(anchor)}");
            }
        }
    }
}
