/*
 * Turns the rows of two tables into landmark groups, one for each left tooth of a crown row and
 * each kind of line that names it. Read parses the lines and looks up their landmarks at once, but
 * a group measures its tooth and builds its coats only when its function is called. FrameOf then
 * finds the tooth's directions from its neighbours, and each line places its region in that frame.
 */
namespace Orvalis.ContentKit.Landmarks;

/// <summary>Reads teeth.tsv, whose regions are told in each tooth's own directions and so fit every tooth of a kind.</summary>
internal static class ToothTable
{
    public static readonly string[] Kinds = ["fossae", "cusps", "surfaces", "standard"];

    public static IEnumerable<LandmarkGroup> Read(Sources sources, BodyMeshes meshes, LandmarkTexts texts)
    {
        var lines = sources.Read("landmarks/teeth.tsv").Rows.Select(line => new Line(line, sources)).ToList();
        // ToDictionary throws if two kinds yield the same landmark key.
        var landmarks = lines.GroupBy(line => line.Kind).SelectMany(kind => texts.Of(kind.Select(line => line.Source)))
            .ToDictionary(landmark => landmark.Key);
        // Several lines may share a landmark: each gives its own coat, but Distinct lists the
        // landmark once. Groups follow the order of the lines, not that of Kinds.
        return
            from crown in sources.Read("landmarks/crowns.tsv").Rows
            from tooth in sources.Names.Called(crown.Required("tooth"), crown).Where(Sides.IsLeft)
            let height = crown.Number("height")
            from kind in lines.Where(line => line.Teeth.Contains(tooth)).GroupBy(line => line.Kind)
            select new LandmarkGroup(kind.Key, tooth, [tooth], [.. kind.Select(line => landmarks[line.Key]).Distinct()],
                [crown.Text, .. kind.Select(line => line.Source.Text)],
                () => CoatsOf(tooth, FrameOf(tooth, height, meshes), kind));

        IEnumerable<Coat> CoatsOf(SceneRow tooth, ToothFrame frame, IEnumerable<Line> own) =>
            own.Select(line => new Coat(tooth.Shape, line.RegionIn(frame), landmarks[line.Key].Colour));
    }

    // The arch runs through the teeth before and behind; before the first stands its twin of the other side.
    private static ToothFrame FrameOf(SceneRow tooth, float crownHeight, BodyMeshes meshes)
    {
        List<SceneRow> arch = [.. tooth.Parent!.Children.Where(Sides.IsLeft)];
        int place = arch.IndexOf(tooth);
        Vector3 MiddleOf(int index) => meshes.FineOf(arch[Math.Clamp(index, 0, arch.Count - 1)]).MeasureBounds().Center;

        // The difference points from the tooth behind to the one before, towards the midline as
        // ToothFrame expects, so the children must be listed from the midline back. For the last
        // of eight, place 7, index 8 is clamped to 7 and its own centre stands in for the one
        // behind.
        Vector3 before = place == 0 ? MiddleOf(0).Mirrored() : MiddleOf(place - 1);
        return new ToothFrame(meshes.FineOf(tooth), before - MiddleOf(place + 1), IsUpper(tooth), crownHeight);
    }

    /// <summary>A chewing surface is looked onto; the back of a front tooth is seen more level.</summary>
    public static float PitchFor(SceneRow tooth) => (IsUpper(tooth) ? -1 : 1) * (tooth.DisplayName.Contains("molar") ? 62 : 30);

    private static bool IsUpper(SceneRow tooth) => tooth.DisplayName.StartsWith("Upper", StringComparison.Ordinal);

    private sealed class Line(TableRow source, Sources sources)
    {
        /// <summary>
        /// Three pairs of from and to: mesial, vestibular, deep. With -1 1 -1 1 0 1 the box spans
        /// the whole crown from biting end to neck.
        /// </summary>
        private readonly float[] limits = source.ParseNumbers(source["region"], "region", 6);
        private readonly Vector3 facing = Region.FacingIn(source);
        private readonly bool isRound = source.OneOf("shape", "box", "oval") == "oval";

        public TableRow Source => source;

        public string Key => source["landmark"];

        public string Kind { get; } = source.OneOf("subview", Kinds);

        public HashSet<SceneRow> Teeth { get; } = sources.Selections.In(source, "teeth");

        public Region RegionIn(ToothFrame frame) => frame.RegionOf(limits, facing, isRound);
    }
}
