using System.IO.Compression;
using System.Runtime.InteropServices;

namespace Orvalis.ContentKit.Sections;

/// <summary>Cuts a series out of the body, or finds it in the cache, and hands over its files.</summary>
internal sealed class SeriesCutter(Sources sources, BuiltScene body, BodyMeshes meshes, TissueTable tissues)
{
    /// <summary>Not for the pack: the box of each slice, for the cameras.</summary>
    private const string BoxesFile = "boxes";

    private const float MostTendonInFlesh = 0.6f, MedialWall = 4;

    private static readonly string Method = ShapeCache.HashOfSources("sections/");

    public static string ThumbnailOf(Slice slice) => ViewRecords.ThumbnailFolder + slice.Id;

    public static string ImageOf(Slice slice, bool isBottom) => slice.Id + (isBottom ? "_bottom" : "_top");

    /// <summary>Sagittal scans are read from the left, which is the top face.</summary>
    public static bool OpensOnBottom(Series series) => series.Plane != CutPlane.Sagittal;

    /// <returns>The box of each slice within the stack.</returns>
    public Bounds[] Write(Series series, PackFiles files)
    {
        List<SceneRow>[] met = [.. series.Slices.Select(slice => body.Objects
            .Where(built => built.Row.HasShape && built.Row.Sex.IsIn(series.Sex) && tissues.Of(built.Row) is not null
                && series.Plane.Meets(SceneFrame.InMillimetres(built.Bounds), LevelOf(built.Row, series, slice)))
            .Select(built => built.Row).ToList())];
        List<SceneRow> rows = [.. met.SelectMany(some => some).Distinct()];
        string key = ShapeCache.KeyOf([
            Method, tissues.Key, meshes.KeyOf(rows), Kind.Source.Text,
            .. series.Slices.Select(slice => slice.Source).Prepend(series.Source).Select(RecipeIn),
            .. rows.Select(row => $"{tissues.Of(row)!.Order} {PathOf(row)}")]);

        Bounds[] boxes = [];
        using var archive = new ZipArchive(new MemoryStream(meshes.Cache.GetFile(key, () => Make(series, met))));
        foreach (ZipArchiveEntry entry in archive.Entries)
        {
            byte[] bytes = new byte[entry.Length];
            using Stream stream = entry.Open();
            stream.ReadExactly(bytes);
            if (entry.FullName == BoxesFile)
            {
                boxes = MemoryMarshal.Cast<byte, Bounds>(bytes).ToArray();
            }
            else
            {
                files.Add(entry.FullName, bytes);
            }
        }

        return boxes;
    }

    private MaterialKind Kind => sources.BodyTables.Material("bare", sources.Body.Root.Source);

    private static string RecipeIn(TableRow row) =>
        string.Join('\t', ((string[])["id", "plane", "sex", "scan", "level", "fat", "shows", "beside"]).Select(column => row[column]));

    private static string PathOf(SceneRow? row) => row is null ? "" : PathOf(row.Parent) + row.Name;

    private static void AddImages(Series series, CutSlice cut, PackFiles files)
    {
        string scan = ContentPaths.SliceImage(cut.Slice.Id + "_scan");
        string photograph = ContentPaths.SliceImage(cut.Slice.Id + "_photograph");
        files.Add(scan + SliceImageJSON.PictureExtension, cut.Pictures.Scan());
        files.Add(photograph + SliceImageJSON.PictureExtension, cut.Pictures.Photograph());
        files.Add(ThumbnailOf(cut.Slice) + ".png", cut.Pictures.Thumbnail(isMirrored: !OpensOnBottom(series)));
        SlicePin[] pins = [.. cut.Pins.Select(pin =>
            new SlicePin(pin.Piece.StructureId + cut.Slice.Suffix, (pin.Middle - cut.Grid.Corner) / cut.Grid.Size))];
        foreach (bool isBottom in (bool[])[true, false])
        {
            var image = new SliceImageJSON(scan, photograph, IsMirrored: !isBottom, pins);
            files.AddRecord(ContentPaths.SliceImage(ImageOf(cut.Slice, isBottom)), image.ToJson());
        }
    }

    /// <summary>
    /// A median plane runs in the fissure between the hemispheres, and meets only the gyri that bulge most. Those are cut a little
    /// further in, so that the slice shows the whole wall, as a scan does.
    /// </summary>
    private float LevelOf(SceneRow row, Series series, Slice slice) =>
        series.ShowsMedialWall(slice) && tissues.Of(row)!.Is(Traits.Folded) ? slice.Level + MedialWall : slice.Level;

    private (Piece, List<(Vector2, Vector2)>) Cut(SceneRow row, CutPlane plane, float level)
    {
        (ShapeMesh mesh, Tissue tissue) = (meshes.FineOf(row), tissues.Of(row)!);
        bool isTendon = plane == CutPlane.Transverse && tissue.Is(Traits.Sinewy)
            && plane.TendonShare(mesh, level) > MostTendonInFlesh;
        return (new Piece(row.Id, row, isTendon ? tissues.MusclesTendon : tissue), plane.Cut(mesh, level));
    }

    private byte[] Make(Series series, List<SceneRow>[] met)
    {
        var files = new PackFiles();
        var slices = new CutSlice[met.Length];
        Together.ForEach(series.Slices, slice =>
        {
            var cuts = met[slice.Index].ConvertAll(row => Cut(row, series.Plane, LevelOf(row, series, slice)));
            AddImages(series, slices[slice.Index] = new CutSlice(series, slice, tissues, cuts), files);
        }, threads: (Environment.ProcessorCount / 4) + 1);

        SceneRow glass =
            sources.Body.Rows.First(row => row is { Kind: SceneRowKind.Helper, HasShape: true } && row.Sex == series.Sex);
        var scene = new SeriesScene(series, slices, glass, meshes.CoarseOf(glass), Kind);
        files.Add(App.ContentPack.ScenePath(series.Id) + ".glb", scene.Save());
        var settings = new SceneSettingsJSON(series.Id) { EntryID = EntryIds.Scene(series.Id) };
        (settings.fields.id, settings.fields.meshCenterPositionOverride) = (series.Id, scene.Anchors);
        settings.fields.structureGroupData = "{}";
        files.AddRecord(ContentPaths.SceneSettings(series.Id), settings);
        files.Add(BoxesFile, MemoryMarshal.AsBytes(slices.Select(scene.InStack).ToArray().AsSpan()).ToArray());

        using var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create))
        {
            foreach ((string path, byte[] bytes) in files.Contents)
            {
                using Stream stream = archive.CreateEntry(path, CompressionLevel.NoCompression).Open();
                stream.Write(bytes);
            }
        }

        return packed.ToArray();
    }
}
