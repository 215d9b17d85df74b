using System.Collections.Concurrent;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Hands out the finished meshes of the body's shapes, each made once and lying under the skins it must fit.</summary>
internal sealed class ShapeLibrary
{
    private const float FineDepth = 0.8f, CoarseDepth = 1.6f;

    private readonly ShapeCache cache;
    private readonly Skin[] skins;
    private readonly ConcurrentDictionary<(ShapeRow, float), string> keys = [], plainKeys = [];

    public ShapeLibrary(IEnumerable<ShapeRow> shapes, ShapeCache cache)
    {
        this.cache = cache;
        skins = [.. shapes.Where(row => row.Kind == ShapeKind.Skin).Select(row => new Skin(row, PlainKey(row, 0),
            new(() => new SkinFitter(Plain(row, 0).Fine, FineDepth)),
            new(() => new SkinFitter(Plain(row, 0).Coarse, CoarseDepth))))];
    }

    /// <summary>Changes whenever the finished mesh could.</summary>
    public string KeyOf(ShapeRow row, float grow) => keys.GetOrAdd((row, grow), _ => SkinsOver(row) is { Length: > 0 } over
        ? ShapeCache.KeyOf([PlainKey(row, grow), .. over.Select(skin => skin.Key)])
        : PlainKey(row, grow));

    /// <summary>The skins that the shape must lie under.</summary>
    public IEnumerable<ShapeRow> SkinRowsOver(ShapeRow row) => SkinsOver(row).Select(skin => skin.Row);

    public bool HasFinished(ShapeRow row, float grow) => cache.Has(KeyOf(row, grow));

    public bool HasPlain(ShapeRow row, float grow) => cache.Has(PlainKey(row, grow));

    /// <summary>As it is before any skin presses it.</summary>
    public Levels Plain(ShapeRow row, float grow) => cache.Get(PlainKey(row, grow), () => Make(row, grow));

    /// <summary>Makes a skin ready for pressing, which otherwise the first shape under it does.</summary>
    public void Index(ShapeRow skinRow)
    {
        Skin skin = skins.First(each => each.Row == skinRow);
        _ = (skin.Fine.Value, skin.Coarse.Value);
    }

    public Levels Finished(ShapeRow row, float grow)
    {
        Skin[] over = SkinsOver(row);
        return cache.Get(KeyOf(row, grow), () => over.Length == 0 ? Make(row, grow) : new Levels(
            Fitted(Plain(row, grow).Fine, [.. over.Select(skin => skin.Fine.Value)], bothWays: false),
            Fitted(Plain(row, grow).Coarse, [.. over.Select(skin => skin.Coarse.Value)], bothWays: row.IsPair)));
    }

    /// <param name="bothWays">The mirror image must fit as well; a coarse skin is not quite the same on its two sides.</param>
    private static ShapeMesh Fitted(ShapeMesh plain, SkinFitter[] fitters, bool bothWays)
    {
        ShapeMesh mesh = plain.Copy();
        bool hasMoved = false;
        for (int side = 0; side < (bothWays ? 2 : 1); side++)
        {
            hasMoved |= fitters.Count(fitter => fitter.Fit(mesh)) > 0;
            mesh = bothWays ? mesh.Mirrored() : mesh;
        }

        if (hasMoved)
        {
            mesh.ComputeNormals();
        }

        return mesh;
    }

    private Levels Make(ShapeRow row, float grow) => ShapeMaker.Make(row, grow, new Neighbours(other => Plain(other, 0).Fine));

    private string PlainKey(ShapeRow row, float grow) => plainKeys.GetOrAdd((row, grow), _ =>
    {
        IEnumerable<ShapeRow> rows = row.Mass is { } mass ? [row, mass, .. mass.Parts] : [row];
        IEnumerable<TableRow> lines = rows.SelectMany(each => each.Strokes.Select(stroke => stroke.Source).Prepend(each.Source));
        return ShapeCache.KeyOf([.. lines.Select(line => line.Text), .. row.Needs.Select(needed => PlainKey(needed, 0)),
            FormattableString.Invariant($"{grow}")]);
    });

    private Skin[] SkinsOver(ShapeRow row) => row.System == "integumentary" || row.StrokesOf(StrokeKind.Bare).Any()
        ? []
        : Array.FindAll(skins, skin => row.Sex == Sex.Both || row.Sex == skin.Row.Sex);

    private sealed record Skin(ShapeRow Row, string Key, Lazy<SkinFitter> Fine, Lazy<SkinFitter> Coarse);
}
