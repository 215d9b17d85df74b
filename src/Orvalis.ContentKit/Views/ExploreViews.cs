namespace Orvalis.ContentKit.Views;

/// <summary>
/// Gives structures a view of their own by the rules of explore.tsv: a muscle on its bones, a bone among its neighbours.
/// </summary>
public sealed class ExploreViews(Sources sources, BuiltScene body)
{
    private const string Settings = "explore";
    private const float Zoom = 0.92f;

    /// <summary>Boxes nearer to each other than this touch: four millimetres.</summary>
    private const float Touch = 0.02f;

    /// <summary>Small things are seen with at least this much around them: five centimetres.</summary>
    private const float LeastFrame = 0.25f;

    private readonly OrderedDictionary<SceneRow, PreparedView> views = [];

    /// <returns>By structure; the parts of an organ share its view.</returns>
    public IReadOnlyDictionary<SceneRow, PreparedView> Read()
    {
        Selections selections = sources.Selections;
        foreach (TableRow rule in sources.Read("views/explore.tsv").Rows)
        {
            List<BuiltObject> beside = body.Meshes(selections.In(rule, "beside"));
            List<BuiltObject> faded = body.Meshes(selections.In(rule, "fade"));
            var each = body.Meshes(selections.In(rule, "each")).Select(mesh => Selections.StructureOf(mesh.Row));
            var whole = rule.List("whole", ';').SelectMany(name => sources.Names.Called(name, rule));
            foreach (SceneRow structure in each.Concat(whole).Where(structure => !views.ContainsKey(structure)))
            {
                PreparedView view = ViewOf(structure, rule, beside, faded);
                foreach (SceneRow part in structure.Subtree().Where(part => part.HasRecord))
                {
                    views.TryAdd(part, view);
                }
            }
        }

        return views;
    }

    private static bool Touches(Bounds one, Bounds other) =>
        Vector3.LessThanAll(Vector3.Max(one.Min - other.Max, other.Min - one.Max), new Vector3(Touch));

    /// <summary>Leaves out their counterparts too, which stand in the same place: fading one would fade both.</summary>
    internal static IEnumerable<BuiltObject> Besides(List<BuiltObject> meshes, List<BuiltObject> leftOut) =>
        meshes.Where(mesh => !leftOut.Exists(other => other == mesh || other.Row.CounterpartId == mesh.Row.Id));

    private PreparedView ViewOf(SceneRow structure, TableRow rule, List<BuiltObject> beside, List<BuiltObject> fade)
    {
        HashSet<SceneRow> about = [.. sources.Selections.MeshesOf(structure)];
        List<BuiltObject> own = body.Meshes(about);
        Bounds box = Bounds.Around(own.Select(mesh => mesh.Bounds));
        List<BuiltObject> solid = Touching(beside), faded = Touching(fade);
        float yaw = rule.Number("yaw") * (SidedName.Of(structure).Side == "right" ? -1 : 1);
        Bounds least = new Bounds(box.Center, box.Center).Grown(LeastFrame / 2);
        var camera = CameraPose.Framing([least, .. own.Select(mesh => mesh.Bounds)], yaw, rule.Number("pitch"), Zoom);
        return new PreparedView
        {
            Id = "explore_" + structure.Id,
            EntryId = EntryIds.View("explore_" + structure.Id),
            Staging = new Staging(body, [.. own, .. solid], [.. Besides(faded, [.. own, .. solid])], camera),
            About = about,
            NameKey = "menu_explore",
            System = structure.Systems[0],
            Settings = Settings,

            // Without a counterpart there would be nothing to see in the other body.
            Sex = structure.CounterpartId == "" ? structure.Sex : Sex.Both,
            Explored = structure,
        };

        // A structure of several meshes comes whole or not at all.
        List<BuiltObject> Touching(List<BuiltObject> candidates)
        {
            var near = candidates.Except(own).Where(mesh => Touches(mesh.Bounds, box));
            var structures = near.Select(mesh => Selections.StructureOf(mesh.Row));
            return body.Meshes(structures.SelectMany(sources.Selections.MeshesOf).ToHashSet());
        }
    }
}
