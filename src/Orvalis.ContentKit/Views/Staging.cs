namespace Orvalis.ContentKit.Views;

/// <summary>
/// What a view puts before the user. Its timeline and its thumbnail are both made from this, so they cannot disagree.
/// </summary>
/// <param name="Solid">Objects with meshes, of both sexes; none of them is also faded.</param>
public sealed record Staging(
    BuiltScene Scene, IReadOnlyList<BuiltObject> Solid, IReadOnlyList<BuiltObject> Faded, CameraPose Camera)
{
    /// <summary>A whole body would be a thin line in a thumbnail, so that may be framed closer than the view.</summary>
    public CameraPose ThumbnailCamera { get; init; } = Camera;

    /// <summary>Of a body on the table of the lab; none for one that stands.</summary>
    public bool? LiesFaceUp { get; init; }

    public static Quaternion RigOf(bool? liesFaceUp) =>
        liesFaceUp is { } isUp ? Stage.Rotations.FromEuler(GrossAnatomyLabManager.OrientationOf(isUp)) : Quaternion.Identity;

    public string Timeline(Selections selections)
    {
        var shown = IdsOf([.. Solid, .. Faded], selections).Select(id => $"{{0||enableRender|~{id}}}");
        var faded = IdsOf(Faded, selections).Select(id => $"{{0||transparent|~{id}}}");

        // The camera comes first: "show all" replays a timeline without its first item.
        string turn = LiesFaceUp is { } isUp ? Orvalis.Views.TimelineScript.LabRotation(isUp) : "";
        return string.Concat([Camera.TimelineItem, turn, .. shown, .. faded]);
    }

    /// <summary>
    /// The IDs of what a view is about, which a tap reaches through what is only faded around it; none where everything is as much
    /// meant. What the view has faded itself is seldom looked for there.
    /// </summary>
    public IEnumerable<string> Subject(IReadOnlySet<SceneRow> about, Selections selections)
    {
        List<BuiltObject> solid = [.. Solid.Where(mesh => about.Contains(mesh.Row))];
        List<BuiltObject> meant = solid.Count > 0 ? solid : [.. Faded.Where(mesh => about.Contains(mesh.Row))];
        return meant.Count == Solid.Count + Faded.Count ? [] : IdsOf(meant, selections);
    }

    // A model has only some of the body's groups, and the ID of a missing one would show that group of the body.
    private IEnumerable<string> IdsOf(IReadOnlyList<BuiltObject> meshes, Selections selections)
    {
        if (Scene.Name != SceneBuilder.DefaultSceneName)
        {
            return meshes.Select(mesh => mesh.Id);
        }

        // Of a structure in two systems the application draws one copy, and only the first can be painted.
        HashSet<SceneRow> rows = [.. meshes.Select(mesh => mesh.Row)];
        HashSet<string> ids = [.. rows.Select(row => row.Id)];
        return selections.Topmost(rows).Where(row => row.IsFirstCopy || !ids.Contains(row.TwinId)).Select(row => row.Id);
    }
}
