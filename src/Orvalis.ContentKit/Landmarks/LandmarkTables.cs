/*
 * Turns the tables of bone marks and teeth into the groups from which maps and views are made.
 * Read gives one LandmarkTexts to both kinds, so colours and used texts are tracked together, and
 * GroupOf joins the marks of one bone. NamesToSpeak needs the text tables only.
 */
namespace Orvalis.ContentKit.Landmarks;

/// <summary>Reads where the landmarks lie.</summary>
internal static class LandmarkTables
{
    /// <summary>Known before the body is made.</summary>
    public static IEnumerable<string> NamesToSpeak(Sources sources) =>
        TextTables(sources).SelectMany(table => table.Rows).Select(row => row[Languages.English]);

    public static List<LandmarkGroup> Read(Sources sources, BodyMeshes meshes)
    {
        var texts = new LandmarkTexts(TextTables(sources));
        // Marks are grouped without the sex in the bone name, so "x, female" and "x, male" both go
        // to "x".
        List<LandmarkGroup> groups =
        [
            .. BonyMark.ReadAll(sources)
                .GroupBy(mark => mark.Line.Required("bone name").Replace(", female", "").Replace(", male", ""))
                .Select(marks => GroupOf([.. marks], texts)),
            .. ToothTable.Read(sources, meshes, texts),
        ];
        // Must follow the list above, which runs both readers to their end; texts count as used
        // only once a group has asked for them.
        texts.RequireAllUsed();
        return groups;
    }

    private static IEnumerable<Table> TextTables(Sources sources) =>
        BonyMark.TextTables(sources).Append(sources.Read("landmarks/teeth-texts.tsv"));

    private static LandmarkGroup GroupOf(List<BonyMark> marks, LandmarkTexts texts)
    {
        List<Landmark> landmarks = texts.Of(marks.Select(mark => mark.Line));
        List<SceneRow> meshes = [];
        List<Coat> coats = [];
        foreach (BonyMark mark in marks)
        {
            // Adds only new meshes, and before the test below, which measures them against the
            // first one. The group takes its atlas, and so its map, from that mesh.
            meshes.AddRange(mark.Bones.Except(meshes).ToList());
            if (mark.Bones.Any(bone =>
                bone.IsMirrored || Atlas.NameFor(bone) is null || Atlas.NameFor(bone) != Atlas.NameFor(meshes[0])))
            {
                throw mark.Line.Error("\"bone\" must be meshes of the left side or the midline, and of one group of maps");
            }

            Region region = Region.OfBalls(mark.Balls).Facing(mark.Facing);
            Stage.Color colour = landmarks.First(landmark => landmark.Key == mark.Key).Colour;
            // Bones that share a shape get one coat between them. A mark on two shapes with a
            // mirror image gives four coats.
            coats.AddRange(
                from shape in mark.Bones.Select(bone => bone.Shape).Distinct()
                from each in mark.HasMirrorImage ? [region, region.Mirrored()] : (Region[])[region]
                select new Coat(shape, each, colour));
        }

        // The hip bone is three meshes in each sex.
        SceneRow[] parts =
            [.. meshes.Where(mesh => mesh.Sex != Sex.Female).DefaultIfEmpty(meshes[0]).Select(Selections.StructureOf)];
        // Female meshes count only if there are no others. A single part is the structure itself;
        // several, such as the three of the hip bone, stand for their parent, which must exist.
        SceneRow whole = parts is [var only] ? only : parts[0].Parent!;
        return new LandmarkGroup(LandmarkGroup.Bony, whole, meshes, landmarks,
            [.. marks.Select(mark => mark.PlaceText)], () => coats);
    }
}
