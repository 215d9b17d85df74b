/*
 * Pairs each action of the table with the scene built from it and makes of the two a view with a
 * text, a camera, a menu place and search words. The views are made only as the result of Read is
 * enumerated, and an action whose scene is not in the list makes First throw.
 */
namespace Orvalis.ContentKit.Actions;

/// <summary>Makes the view of each muscle action. Its text names the movers, so it cannot disagree with the scene.</summary>
internal static class ActionViews
{
    public const string Kind = "muscle_action";

    public static IEnumerable<PreparedView> Read(Sources sources, IReadOnlyList<BuiltScene> scenes) =>
        MuscleAction.ReadAll(sources)
            .Select(action => ViewOf(action, sources, scenes.First(scene => scene.Name == action.Scene)));

    private static PreparedView ViewOf(MuscleAction action, Sources sources, BuiltScene scene)
    {
        (TableRow row, string id) = (action.Source, "qv_" + action.Scene);
        HashSet<SceneRow> muscles = [.. action.Movers.Where(mover => mover.MaterialKind == "muscle")];
        // A term of the table is named only if a muscle of the scene lies under it, so one that
        // brings nothing but ligaments stays out of the text.
        SceneRow[] named = [.. row.List("movers").Select(mover => sources.Body.Find(mover)).OfType<SceneRow>()
            .Where(mover => mover.Subtree().Any(muscles.Contains))];
        // Names lose their side before Distinct, so a left and right pair gives one line.
        string TextIn(string language) => $"<b>{sources.Texts.In("action_movers", language)}</b>"
            + string.Concat(named.Select(mover => "[br]• " + sources.Names.WithoutSide(mover, language)).Distinct())
            + "[br][br]" + sources.Texts.In("action_colours", language);

        // The tab's own field finds an action by its muscles, in Latin too.
        SceneRow[] known = [.. muscles.Select(Selections.StructureOf).Union(named).Where(muscle => muscle.HasRecord)];
        // The table's own terms count beside the single muscles, so a group named there can be
        // searched for if it has a record.
        string WordsIn(string language) => string.Join('|',
            known.SelectMany(muscle => (string[])[sources.Names.WithoutSide(muscle, language), sources.Names.Latin(muscle)])
                .Distinct());

        float zoom = row.Number("zoom", 1) is > 0 and var given ? given : throw row.Error("\"zoom\" must be above 0");
        var camera = CameraPose.Framing(
            scene.Meshes(action.Framed).Select(mesh => mesh.Bounds), row.Number("yaw"), row.Number("pitch"), zoom);
        return new PreparedView
        {
            Id = id,
            EntryId = EntryIds.View(id),
            Staging = new Staging(scene, [.. scene.Objects.Where(built => built.Row.HasShape)], [], camera),
            About = muscles,
            NameKey = sources.Texts.Add(row, "view_" + id, row.Required),
            InfoKey = sources.Texts.Add(row, $"view_{id}_info", TextIn),
            System = Kind,
            Settings = Kind,
            MenuNode = (row.Required("menu"), row),
            Finish = record => record.fields.secondarySearchTerm = LocalizedString.From(WordsIn),
        };
    }
}
