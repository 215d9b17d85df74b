/*
 * Replaces the plain views of muscles by detailed ones with four steps: attachments, blood supply,
 * innervation and all details. The constructor reads the supply table into a map from muscle to
 * arteries and nerves, for both sides, and AddTo needs nothing else from that table. AddTo picks
 * the muscles and small groups to show, finds the surroundings of all of them in one batch, and
 * then builds the views in parallel. ViewOf makes one view: its steps share the same bones, veils
 * and direction of sight, and differ in what is added solid or faded. The view dictionary is
 * written only after all views are built.
 */
namespace Orvalis.ContentKit.Attachments;

/// <summary>Gives each muscle a view of its attachments, its blood supply, its innervation, and all of them together.</summary>
internal sealed class MuscleViews
{
    /// <summary>A group of no more muscles than this, such as the heads of the biceps, is shown like one muscle.</summary>
    private const int MostParts = 4;

    /// <summary>Only the chief arteries or nerves are labelled.</summary>
    private const int MostLabels = 4;

    private const float Zoom = 0.88f;

    /// <summary>Small muscles are seen with at least this much around them: two and a half centimetres each way.</summary>
    private const float LeastRoom = 0.125f;

    /// <summary>A muscle that ends within a centimetre of its insertion looks attached.</summary>
    private const float LongestGap = 0.05f;

    private readonly Sources sources;
    private readonly BuiltScene body;
    private readonly Dictionary<SceneRow, BuiltObject> objects;
    private readonly AttachmentTable attachments;
    /// <summary>
    /// The keys also tell a muscle from a group: PartsOf takes an owner that is no key here to be a
    /// group and returns its children. Only the constructor writes to it, so the parallel calls of
    /// ViewOf can read it without a lock.
    /// </summary>
    private readonly Dictionary<SceneRow, (Supply Arteries, Supply Nerves)> supplies = [];

    public MuscleViews(Sources sources, BuiltScene body, AttachmentTable attachments)
    {
        (this.sources, this.body, this.attachments) = (sources, body, attachments);
        objects = body.Objects.ToDictionary(built => built.Row);
        var sides = new Sides(sources.Body);
        foreach (TableRow line in sources.Read("muscles/supply.tsv").By("muscle").Values)
        {
            Supply arteries = Supply.In(line, "arteries", "artery trunks", "arteries", sides);
            Supply nerves = Supply.In(line, "nerves", "nerve trunks", "nervous", sides);
            SceneRow muscle = sides.In(line, "muscle") is [var one] && attachments.ByMuscle.Contains(one)
                ? one
                : throw line.Error("\"muscle\" must be one muscle that has lines in attachments.tsv");
            // The indexer overwrites and TryAdd does not, so a muscle's own line wins over what is
            // mirrored from the other side, whichever comes first. A muscle that is its own
            // opposite keeps what was read.
            supplies[muscle] = (arteries, nerves);
            supplies.TryAdd(sides.Opposite(muscle), (arteries.Opposite(sides), nerves.Opposite(sides)));
        }
    }

    /// <param name="views">The plain views, which give the direction to look from and are then replaced.</param>
    public void AddTo(OrderedDictionary<SceneRow, PreparedView> views, BodyMeshes meshes)
    {
        // Sorted by line because the order goes into the cache key of Surroundings.Of, and decides
        // which result belongs to which owner.
        SceneRow[] muscles = [.. supplies.Keys.Where(views.ContainsKey).OrderBy(muscle => muscle.Source.Line)];
        // A group counts only if each of its children is in the list above: with three heads of
        // which one has no supply line, no group view is made. The pattern also drops a null
        // parent.
        var groups = muscles.Select(muscle => muscle.Parent!).Distinct().Where(group =>
            group is { HasRecord: true, Children.Count: <= MostParts } && group.Children.All(muscles.Contains));
        List<SceneRow> owners = [.. muscles, .. groups];
        // The direction is read here, before the loop below replaces the plain views. A group is
        // looked at from the direction of its first part.
        List<Surroundings.Muscle> subjects = owners.ConvertAll(owner => new Surroundings.Muscle(
            MeshesOf(PartsOf(owner)),
            MeshesOf(PlacesOf(owner).Select(place => place.Host).OfType<SceneRow>()),
            views[PartsOf(owner)[0]].Staging!.Camera));
        // Surroundings.Of returns one result per subject in the same order, which Zip relies on.
        // ToList finishes the parallel work before the dictionary is changed.
        var made = owners.Zip(Surroundings.Of(subjects, body, meshes), subjects).AsParallel().AsOrdered()
            .Select(each => ViewOf(each.First, each.Second, each.Third.Camera)).ToList();
        foreach (PreparedView view in made)
        {
            // The parts of one muscle share its view; the muscles of a group keep theirs.
            SceneRow owner = view.Explored!;
            owner.Subtree().Where(row => row == owner || views.GetValueOrDefault(row)?.Explored == owner).ToList()
                .ForEach(row => views[row] = view);
        }
    }

    /// <summary>In a column at the left, clear of the open tray.</summary>
    private static string? LabelsOf(BuiltObject[] structures)
    {
        var labels = new StructureTagDataList(structures.Length);
        foreach ((int index, BuiltObject built) in structures.Index())
        {
            // From top to bottom the labels stand at 0.72, 0.57, 0.42 and 0.27. A larger
            // MostLabels needs a smaller step, as a sixth label would fall below zero.
            labels.SetListData(index, new StructureTagData(built.Id, built.Id, rectX: 0.15f, rectY: 0.72f - 0.15f * index));
        }

        return structures.Length > 0 ? labels.ConvertToJSON() : null;
    }

    private List<BuiltObject> MeshesOf(IEnumerable<SceneRow> structures) =>
        body.Meshes(structures.SelectMany(sources.Selections.MeshesOf).ToHashSet());

    private IReadOnlyList<SceneRow> PartsOf(SceneRow owner) => supplies.ContainsKey(owner) ? [owner] : owner.Children;

    private IEnumerable<Attachment> PlacesOf(SceneRow owner) => PartsOf(owner).SelectMany(part => attachments.ByMuscle[part]);

    /// <summary>The neighbours whose mesh holds a tendon that this muscle shares, and that its own mesh stops short of.</summary>
    private IEnumerable<SceneRow> TendonBearers(SceneRow owner)
    {
        // Tests the grown box around each mesh, not its surface. The point is in millimetres and
        // has to be converted before it is compared with the bounds.
        bool Reaches(SceneRow muscle, Attachment place) => MeshesOf([muscle])
            .Exists(mesh => mesh.Bounds.Grown(LongestGap).Contains(SceneFrame.InApplication(place.Point)));
        // Takes the first sibling that reaches the insertion and has a place at exactly the same
        // point. The points are compared without tolerance, so muscles that share a tendon must
        // have the same numbers in the table.
        return PlacesOf(owner).Where(place => place is { IsOrigin: false, IsOnBone: true } && !Reaches(owner, place))
            .Select(place => owner.Parent!.Children.FirstOrDefault(other => Reaches(other, place)
                && attachments.ByMuscle[other].Any(shared => shared.Point == place.Point)))
            .OfType<SceneRow>();
    }

    private PreparedView ViewOf(SceneRow owner, Surroundings around, CameraPose direction)
    {
        IReadOnlyList<SceneRow> parts = PartsOf(owner);
        List<BuiltObject> own = MeshesOf(parts);
        Vector3 middle = Bounds.Around(own.Select(mesh => mesh.Bounds)).Center;
        // The box around the middle sets the least size of the picture, and the points keep pins
        // in it that lie beyond the mesh.
        IEnumerable<Bounds> framed = [new Bounds(middle, middle).Grown(LeastRoom), .. own.Select(mesh => mesh.Bounds),
            .. PlacesOf(owner).Select(place => Bounds.Empty.With(SceneFrame.InApplication(place.Point)))];
        var camera = CameraPose.Framing(framed, direction.Yaw, direction.Pitch, Zoom);

        List<BuiltObject> bones = MeshesOf(around.Solid), veils = MeshesOf([.. around.InTheWay, .. TendonBearers(owner)]);
        Staging Stage(IEnumerable<BuiltObject> solid, IEnumerable<BuiltObject> faded) =>
            new(body, [.. bones.Union(solid)], [.. ExploreViews.Besides([.. veils.Union(faded)], [.. bones, .. solid])], camera);

        // Merges the parts of a group. An artery that is a branch of one part and a trunk of
        // another counts as a branch only.
        Supply arteries = Supply.Of(parts.Select(part => supplies[part].Arteries));
        Supply nerves = Supply.Of(parts.Select(part => supplies[part].Nerves));
        var view = new DetailView("qv_muscle_" + owner.Id, owner, Stage(own, []), own.Select(mesh => mesh.Row).ToHashSet(),
            "muscle_details", "big_icons");
        void AddSupply(string name, string nameKey, string what, Supply supply)
        {
            // The first four are taken before sorting, so the order of the supply decides which
            // are labelled, and the height only how they are stacked.
            BuiltObject[] named = [.. supply.Own.Where(row => row.HasRecord && row.Sex != Sex.Female).Take(MostLabels)
                .Select(row => objects[row]).OrderByDescending(built => built.Anchor.Y)];
            // Framed anew so that the labelled anchors fit in, but with the same yaw and pitch, so
            // that the muscle does not turn between steps.
            Staging staging = Stage(MeshesOf(supply.Own), [.. own, .. MeshesOf(supply.Trunks)]) with
            {
                Camera = CameraPose.Framing(framed.Concat(named.Select(built => Bounds.Empty.With(built.Anchor))),
                    camera.Yaw, camera.Pitch, Zoom),
            };
            view.Add(name, nameKey, staging, supply.PromptFor(what), record =>
            {
                record.AddCustomDataKeyVal(ViewSettings.THUMB_UP_STATE_COLOR, name);
                record.AddCustomDataKeyVal(ViewSettings.FREE_LABELS, string.Join(';', named.Select(built => built.Id)));
                record.fields.structureTagData = LabelsOf(named);
            });
        }

        view.Add("attachments", "attachments", Stage(own, []), "select_pin", record => DetailView.AddPins(record, parts));
        AddSupply("blood_supply", "bloodsupply", "arteries", arteries);
        AddSupply("innervation", "innervation", "nerves", nerves);
        // Trunks are left out here, as they do not belong to the muscle alone.
        view.Add("details", "details", Stage([.. own, .. MeshesOf([.. arteries.Own, .. nerves.Own])], []),
            "label_select_structure", record => DetailView.AddPins(record, parts));
        return view.Root;
    }
}
