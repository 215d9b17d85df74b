namespace Orvalis.ContentKit.Views;

/// <summary>Gives structures a view of their own by the rules of explore.tsv: a muscle on its bones, a bone among its neighbours.</summary>
public sealed class ExploreViews(Sources sources, BuiltScene body)
{
    private const string Settings = "explore";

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
            List<BuiltObject> beside = body.Meshes(selections.In(rule, "beside")), faded = body.Meshes(selections.In(rule, "fade"));
            var each = body.Meshes(selections.In(rule, "each")).Select(mesh => Selections.StructureOf(mesh.Row));
            var whole = rule.List("whole", ';').SelectMany(name => sources.Names.Called(name, rule));
            foreach (SceneRow structure in each.Concat(whole).Where(structure => !views.ContainsKey(structure)))
            {
                PreparedView view = ViewOf(structure, beside, faded);
                foreach (SceneRow part in structure.Subtree().Where(part => part.HasRecord))
                {
                    views.TryAdd(part, view);
                }
            }
        }

        return views;
    }

    // From the side on which the structure lies outermost, so that its bones are behind it. Organs are seen from the front.
    private static float YawFor(Bounds structure, List<BuiltObject> neighbours)
    {
        if (neighbours.Count == 0)
        {
            return -20;
        }

        Vector3 outwards = neighbours
            .Select(neighbour => structure.Center - Within(neighbour.Bounds, structure).Center)
            .Aggregate(Vector3.Add);
        float yaw = float.RadiansToDegrees(MathF.Atan2(-outwards.X, -outwards.Z));
        return MathF.Round(yaw / 15) * 15;
    }

    private static bool Touches(Bounds one, Bounds other) =>
        Vector3.LessThanAll(Vector3.Max(one.Min - other.Max, other.Min - one.Max), new Vector3(Touch));

    private static Bounds Within(Bounds box, Bounds heights) => new(
        box.Min with { Y = heights.Min.Y }, box.Max with { Y = heights.Max.Y });

    private PreparedView ViewOf(SceneRow structure, List<BuiltObject> beside, List<BuiltObject> fade)
    {
        HashSet<SceneRow> about = [.. sources.Selections.MeshesOf(structure)];
        List<BuiltObject> own = body.Meshes(about);
        Bounds box = Bounds.Around(own.Select(mesh => mesh.Bounds));
        List<BuiltObject> solid = Touching(beside), faded = Touching(fade);
        bool isBone = faded.Count > 0;
        float yaw = isBone ? BoneYaw(box) : YawFor(box, structure.Systems.Contains("muscular") ? solid : []);
        Bounds least = new Bounds(box.Center, box.Center).Grown(LeastFrame / 2);
        var camera = CameraPose.Framing([least, .. own.Select(mesh => mesh.Bounds)], yaw, 5, 0.92f);
        return new PreparedView
        {
            Id = "explore_" + structure.Id,
            EntryId = EntryIds.View("explore_" + structure.Id),
            Staging = new Staging(body, [.. own, .. solid], [.. faded.Except(solid)], camera),
            About = about,
            NameKey = "menu_explore",
            System = structure.Systems[0],
            Settings = Settings,
            Explored = structure,
        };

        // A structure of several meshes comes whole or not at all.
        List<BuiltObject> Touching(List<BuiltObject> candidates)
        {
            var near = candidates.Except(own).Where(mesh => Touches(mesh.Bounds, box));
            return body.Meshes(near.SelectMany(mesh => sources.Selections.MeshesOf(Selections.StructureOf(mesh.Row))).ToHashSet());
        }
    }

    // Half from the front, on the bone's own side; one that is deep rather than wide is seen more from the side.
    private static float BoneYaw(Bounds bone) => (bone.Center.X < -Touch ? 1 : -1) * (bone.Size.Z > 1.3f * bone.Size.X ? 65 : 25);
}
