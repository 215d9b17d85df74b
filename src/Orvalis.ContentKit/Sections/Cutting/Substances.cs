namespace Orvalis.ContentKit.Sections;

/// <summary>Gives the pieces of a slice the insides that meshes lack: wall and core, cortex and marrow, gas and sulci.</summary>
internal sealed class Substances
{
    private const float SulcusDepth = 14, WidestShaft = 15.5f, GasShare = 0.3f, LoopWidth = 24;

    private readonly LabelPicture picture;
    private readonly Grid grid;
    private readonly float[] depth;
    private readonly float[] deepest;
    private readonly float[] inBrain;
    private readonly float gasLevel;
    private readonly bool grazesCortex;
    private readonly Look air, fluid, marrow, blood, white, fascia;

    /// <param name="grazesCortex">The plane runs within the cortex of the wall between the hemispheres.</param>
    public Substances(LabelPicture picture, TissueTable tissues, bool grazesCortex)
    {
        (this.picture, grid, this.grazesCortex) = (picture, picture.Grid, grazesCortex);
        (air, fluid, marrow) = (tissues["air"], tissues["fluid"], tissues["marrow"]);
        (blood, white, fascia) = (tissues["blood"], tissues["white"], tissues["fascia"]);
        int[] labels = picture.Labels;
        bool[] isBrain = [.. picture.Pieces.Select(piece => piece.Tissue.Is(Traits.Brain))];
        inBrain = grid.DistanceTo(pixel => !isBrain[labels[pixel]] && !IsVentricle(pixel));

        // Pieces of one mass have no wall between them.
        int[] mass = [.. picture.Pieces.Select((piece, label) => label == LabelPicture.Outside ? -1
            : piece.Tissue.Is(Traits.Joined) ? -3 - piece.Tissue.Order
            : picture.Pieces.Index().Skip(1).First(other => other.Item.StructureId == piece.StructureId).Index)];
        depth = grid.DepthWithin((a, b) => mass[labels[a]] != mass[labels[b]]
            && (!(isBrain[labels[a]] || isBrain[labels[b]]) || IsBrainSurface(a, b)));
        grid.Blur(depth, 0.5f);
        deepest = new float[picture.Pieces.Count];
        (float front, float back) = (float.MaxValue, float.MinValue);
        for (int pixel = 0; pixel < grid.Count; pixel++)
        {
            deepest[labels[pixel]] = MathF.Max(deepest[labels[pixel]], depth[pixel]);
            if (picture.IsCore[pixel] && picture.TissueAt(pixel).Is(Traits.Level))
            {
                (front, back) = (MathF.Min(front, grid.PlaceOf(pixel).Y), grid.PlaceOf(pixel).Y);
            }
        }

        gasLevel = front + (back - front) * GasShare;
    }

    public Look At(int pixel, Vector2 place, int seed)
    {
        Tissue tissue = picture.TissueAt(pixel);
        float deep = depth[pixel];
        if (tissue.Is(Traits.Folded))
        {
            return Cortex(tissue, pixel, place, seed);
        }

        if (tissue.Is(Traits.Layered))
        {
            float leaf = MathF.Sin(deep * 2.1f + 2.5f * Noise.Smooth(place, 9, seed));
            return leaf > 0.8f && deep > 3 ? white : leaf < -0.94f ? fluid : tissue.Wall;
        }

        if (tissue.Is(Traits.Shaft) && deepest[picture.Labels[pixel]] is < WidestShaft and var radius)
        {
            return deep < radius * 0.45f ? tissue.Wall : marrow;
        }

        if (tissue.Is(Traits.Coiled))
        {
            // The model is one long tube whose loops have melted together.
            (float nearest, float second, _) =
                Noise.Cells(place + new Vector2(3 * Noise.Smooth(place, 12, seed)), LoopWidth, seed);
            float between = (second - nearest) / 2;
            deep = -2 * MathF.Log(MathF.Exp(-deep / 2) + MathF.Exp(-between / 2));
            return deep < 0.3f ? fascia : deep < tissue.WallThickness + Noise.Smooth(place, 1.8f, seed) ? tissue.Wall
                : tissue.Core;
        }

        if (tissue.Is(Traits.Hollow) && tissue.WallThickness == 0 ? !picture.IsCore[pixel] : deep < tissue.WallThickness)
        {
            return tissue.Wall;
        }

        if ((tissue.Is(Traits.Level) && place.Y < gasLevel) || (tissue.Is(Traits.Gas) && Noise.Smooth(place, 8, seed) > 0.4f))
        {
            return air;
        }

        return tissue.Is(Traits.Marked) && Noise.Cells(place, 9, seed) is var (gap, _, lot)
            && gap < MathF.Min(deep / 14, 1.5f) * lot * lot + 0.2f ? blood : tissue.Core;
    }

    private bool IsVentricle(int pixel) => picture.Pieces[picture.Labels[pixel]] is { Row: not null } piece
        && (piece.Tissue.Core == fluid || piece.Tissue.Is(Traits.Vessel));

    /// <summary>The borders between gyri are sulci, as far as they lie near the surface.</summary>
    private bool IsBrainSurface(int a, int b) => MathF.Min(inBrain[a], inBrain[b]) == 0
        || picture.TissueAt(a).Is(Traits.Vessel | Traits.Layered) || picture.TissueAt(b).Is(Traits.Vessel | Traits.Layered)
        || (picture.TissueAt(a).Is(Traits.Folded) && picture.TissueAt(b).Is(Traits.Folded) && inBrain[a] < SulcusDepth);

    private Look Cortex(Tissue tissue, int pixel, Vector2 place, int seed)
    {
        // The model names the large sulci; the small ones wind between them.
        Vector2 wound = place + 5.5f * new Vector2(Noise.Smooth(place, 13, seed), Noise.Smooth(place, 13, seed + 1))
            + 1.5f * new Vector2(Noise.Smooth(place, 5, seed + 2), Noise.Smooth(place, 5, seed + 3));
        (float nearest, float second, _) = Noise.Cells(wound, grazesCortex ? 19 : 21, seed);
        float tooDeep = grazesCortex ? 0 : MathF.Max(0, inBrain[pixel] - 11 - 3 * Noise.Smooth(place, 14, seed));
        float toSulcus = MathF.Min(depth[pixel], float.Hypot((second - nearest) / 2, tooDeep));
        bool isBuried = !picture.IsCore[pixel] && inBrain[pixel] > SulcusDepth + 3;
        return toSulcus < 0.5f ? fluid
            : grazesCortex || isBuried || toSulcus < tissue.WallThickness ? tissue.Wall : tissue.Core;
    }
}
