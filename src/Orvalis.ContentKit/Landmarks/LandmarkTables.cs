namespace Orvalis.ContentKit.Landmarks;

/// <summary>Reads where the landmarks lie.</summary>
internal static class LandmarkTables
{
    private static readonly string[] BoneTables = ["axial", "limbs"];

    /// <summary>Known before the body is made.</summary>
    public static IEnumerable<string> NamesToSpeak(Sources sources) =>
        TextTables(sources).SelectMany(table => table.Rows).Select(row => row[Languages.English]);

    public static List<LandmarkGroup> Read(Sources sources, BodyMeshes meshes)
    {
        var texts = new LandmarkTexts(TextTables(sources));
        var sides = new Sides(sources.Body);
        List<LandmarkGroup> groups =
        [
            .. BoneTables.SelectMany(name => sources.Read($"landmarks/{name}.tsv").Rows)
                .GroupBy(line => line.Required("bone name").Replace(", female", "").Replace(", male", ""))
                .Select(lines => GroupOf([.. lines], sides, texts)),
            .. ToothTable.Read(sources, meshes, texts),
        ];
        texts.RequireAllUsed();
        return groups;
    }

    private static IEnumerable<Table> TextTables(Sources sources) =>
        BoneTables.Append("teeth").Select(name => sources.Read($"landmarks/{name}-texts.tsv"));

    private static LandmarkGroup GroupOf(List<TableRow> lines, Sides sides, LandmarkTexts texts)
    {
        List<Landmark> landmarks = texts.Of(lines);
        List<SceneRow> meshes = [];
        List<Coat> coats = [];
        foreach (TableRow line in lines)
        {
            line.Required("bone");
            line.Required("region");
            SceneRow[] bones = sides.In(line, "bone");
            meshes.AddRange(bones.Except(meshes).ToList());
            if (bones.Any(bone =>
                bone.IsMirrored || Atlas.NameFor(bone) is null || Atlas.NameFor(bone) != Atlas.NameFor(meshes[0])))
            {
                throw line.Error("\"bone\" must be meshes of the left side or the midline, and of one group of maps");
            }

            Region region = Region.OfBalls(Region.BallsIn(line)).Facing(Region.FacingIn(line));
            Stage.Color colour = landmarks.First(landmark => landmark.Key == line["landmark"]).Colour;
            coats.AddRange(
                from shape in bones.Select(bone => bone.Shape).Distinct()
                from each in line.IsYes("mirror") ? [region, region.Mirrored()] : (Region[])[region]
                select new Coat(shape, each, colour));
        }

        // The hip bone is three meshes in each sex.
        SceneRow[] parts =
            [.. meshes.Where(mesh => mesh.Sex != Sex.Female).DefaultIfEmpty(meshes[0]).Select(Selections.StructureOf)];
        SceneRow whole = parts is [var only] ? only : parts[0].Parent!;
        return new LandmarkGroup(LandmarkGroup.Bony, whole, meshes, landmarks, lines, () => coats);
    }
}
