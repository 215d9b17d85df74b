using System.Text.Json.Nodes;
using Stage;

namespace Orvalis.ContentKit.Sections;

/// <summary>Makes a view of every slice. Each has the whole series as its subviews and opens on its own.</summary>
internal sealed class SectionViews
{
    public const string Kind = "cross_section";

    /// <summary>The panel with the scan takes almost half of the window, and the info box a corner of the rest.</summary>
    private const float FaceZoom = 0.88f, StackZoom = 0.62f;

    /// <summary>Of a slice's longer side. With a shorter side beyond that it fits neither beside the box nor below.</summary>
    private const float Squarest = 0.76f;

    private readonly Sources sources;
    private readonly List<Series> all;

    /// <summary>Takes in the names, so it comes before the texts are written.</summary>
    public SectionViews(Sources sources)
    {
        (this.sources, all) = (sources, Series.ReadAll(sources));
        foreach (TableRow row in all.SelectMany(series => series.Slices.Select(slice => slice.Source).Prepend(series.Source)))
        {
            sources.Texts.Add(row, "view_" + row["id"], row.Required);
        }

        Views = [.. all.SelectMany(series => series.Slices.Select(slice => ViewOf(series, slice)))];
    }

    /// <summary>They get their subviews from <see cref="Cut"/>.</summary>
    public IReadOnlyList<PreparedView> Views { get; }

    public void Cut(BuiltScene body, PackFiles files, Progress? progress)
    {
        var meshes = new BodyMeshes(sources.BodyTables, ShapeCache.Open(SceneBuilder.ShapeFolderBeside(body.Path)));
        var cutter = new SeriesCutter(sources, body, meshes, new TissueTable(sources));
        Action<int>? count = progress?.Begin("cross sections", all.Count);

        // The slices of a series are cut side by side, and each takes some hundred megabytes meanwhile.
        Together.ForEach(all, series =>
        {
            AddSubviews(series, cutter.Write(series, files));
            count?.Invoke(1);
        }, threads: Math.Max(1, Environment.ProcessorCount / 4));
    }

    /// <summary>Where a box of the stack lies in the world while the stack is turned so.</summary>
    private static Bounds Turned(Bounds box, Quaternion rotation)
    {
        Quaternion all = Rotations.FromEuler(0, 180, 0) * rotation;
        return Bounds.Empty.With(all.Turn(box.Min)).With(all.Turn(box.Max));
    }

    private static string Script(CameraPose camera, IEnumerable<Slice> shown) =>
        camera.TimelineItem + string.Concat(shown.Select(slice => $"{{0||enableRender|~{slice.GroupId}}}"));

    private static string ScanOf(Series series) => series.IsCT ? "ct_scan" : "mri_scan";

    private static string SubviewIdOf(Slice slice) => slice.Id + "_subview";

    private static PreparedView ViewOf(Series series, Slice slice) => new()
    {
        Id = slice.Id,
        EntryId = EntryIds.View(slice.Id),
        NameKey = "view_" + slice.Id,
        About = slice.Shows.SelectMany(meshes => meshes).Where(mesh => mesh.Sex.IsIn(series.Sex)).ToHashSet(),
        System = "all_systems",
        Settings = Kind,
        SubviewInterface = Kind,
        MenuNode = ("orvalis_cross_section_" + series.Id, series.Source),
        CustomData = new JsonObject
        {
            [ViewSettings.FIRST_SUBVIEW] = SubviewIdOf(slice),
            [ViewSettings.PRESERVE_NOTEPAD_BETWEEN_SUBVIEWS] = true,
            [ViewSettings.SLICE_VIEWER_IMAGE] = ScanOf(series),
        }.ToText(),
        Finish = record => (record.fields.scene, record.fields.thumbnails) = (series.Id, [SeriesCutter.ThumbnailOf(slice)]),
    };

    private void AddSubviews(Series series, Bounds[] boxes)
    {
        (float yaw, float pitch) =
            series.Plane == CutPlane.Transverse ? (-20, 20) : series.Plane == CutPlane.Coronal ? (-55, 10) : (-35, 10);
        string stack = Script(CameraPose.Framing(boxes.Select(box => Turned(box, Quaternion.Identity)), yaw, pitch, StackZoom),
            series.Slices);
        List<PreparedView> subviews = series.Slices.ConvertAll(slice => SubviewOf(series, slice, boxes[slice.Index], stack));
        foreach (Slice slice in series.Slices)
        {
            Views.First(view => view.Id == slice.Id).Subviews.AddRange(subviews);
        }
    }

    private PreparedView SubviewOf(Series series, Slice slice, Bounds box, string stack)
    {
        string Face(bool isBottom)
        {
            Bounds face = Turned(box, CrossSectionController.GetTargetRotationForAxis(series.Plane.Axis, isBottom));
            float oblong = MathF.Max(face.Size.X / face.Size.Y, face.Size.Y / face.Size.X);
            return Script(CameraPose.Framing([face], 0, 0, FaceZoom * MathF.Min(1, Squarest * oblong)), [slice]);
        }

        (string bottom, string top) = series.Plane == CutPlane.Transverse ? ("below", "above")
            : series.Plane == CutPlane.Coronal ? ("front", "back") : ("right", "left");
        return new PreparedView
        {
            Id = SubviewIdOf(slice),
            EntryId = EntryIds.View(SubviewIdOf(slice)),
            NameKey = "view_" + slice.Id,
            System = "all_systems",
            Settings = Kind,
            CustomData = new JsonObject
            {
                [ViewSettings.AXIS] = series.Plane.Axis,
                [ViewSettings.BOTTOM_FLIP_NAME] = sources.Texts.Key(series.Source, "section_from_" + bottom),
                [ViewSettings.TOP_FLIP_NAME] = sources.Texts.Key(series.Source, "section_from_" + top),
                [ViewSettings.BOTTOM_TIMELINE] = Face(isBottom: true),
                [ViewSettings.TOP_TIMELINE] = Face(isBottom: false),
                [ViewSettings.SLICE_VIEWER_IMAGE] = ScanOf(series),
                [ViewSettings.SLICE_VIEWER_BOTTOM] = SeriesCutter.ImageOf(slice, isBottom: true),
                [ViewSettings.SLICE_VIEWER_TOP] = SeriesCutter.ImageOf(slice, isBottom: false),
                [ViewSettings.CROSS_SECTION_FLIP_STATE] = SeriesCutter.OpensOnBottom(series),
                [ViewSettings.SLICE_VIEWER_OPENS_IN_LANDSCAPE] = true,
            }.ToText(),
            Finish = record => (record.fields.scene, record.fields.timeline, record.fields.relatedContentQuickviews) =
                (series.Id, stack, null),
        };
    }
}
