namespace Orvalis.ContentKit.Sections;

// The meshes leave room between each other that a body does not have: as cut, they are islands in a sea of fat.
internal sealed partial class LabelPicture
{
    private const int Subcutis = 2, Fluid = 3;
    private const float FasciaRadius = 22, LeastSubcutis = 3.5f, VesselSheath = 1.3f, DuraSheath = 2.5f, OrganSeam = 0.9f;

    /// <summary>So wide an opening still counts as shut: a valve between chambers, a crack between two parts of a wall.</summary>
    private const float ChamberOpening = 13, WallOpening = 1.5f;

    private void FillHollows()
    {
        foreach (Tissue tissue in pieces.Select(piece => piece.Tissue).Where(one => one.Is(Traits.Hollow)).Distinct().ToList())
        {
            bool isHeart = tissue.Is(Traits.Chamber);
            bool[] walls = Grid.Map(pixel => ReferenceEquals(TissueAt(pixel), tissue));
            bool[] whole = Grid.Filled(Grid.Closed(
                pixel => walls[pixel] || (isHeart && TissueAt(pixel).Is(Traits.Chamber)), isHeart ? ChamberOpening : WallOpening));

            // The closing also bridges the grooves on the outside, which are shallow or narrow.
            float[] depth = Grid.DistanceTo(pixel => !whole[pixel]);
            float[] room = Grid.DistanceTo(pixel => Labels[pixel] != Gap);
            float least = isHeart ? 3 : 1;
            bool[] lumen = Grid.Flood(
                Enumerable.Range(0, Grid.Count).Where(pixel => depth[pixel] > 2 * least && room[pixel] > least / 2),
                pixel => Labels[pixel] == Gap && depth[pixel] > least);
            int[] nearest = Grid.Nearest(walls);
            for (int pixel = 0; pixel < Grid.Count; pixel++)
            {
                if (lumen[pixel] && nearest[pixel] >= 0)
                {
                    (Labels[pixel], IsLumen[pixel]) = (Labels[nearest[pixel]], true);
                }
            }
        }
    }

    private void CloseGaps()
    {
        bool[] inFascia = Grid.Closed(pixel => TissueAt(pixel).Is(Traits.Flesh | Traits.Bone), FasciaRadius);
        float[] toVessel = Grid.DistanceTo(pixel => TissueAt(pixel).Is(Traits.Vessel));
        float[] toDura = Grid.DistanceTo(pixel => inDura[pixel]);

        Grow(tissue => tissue.Is(Traits.Brain), pixel => inDura[pixel]);
        Grow(tissue => !tissue.Is(Traits.Flesh | Traits.Brain), pixel => toDura[pixel] > 0 && toVessel[pixel] > OrganSeam);
        float[] toOrgan = Grid.DistanceTo(pixel => Labels[pixel] > Fluid && !TissueAt(pixel).Is(Traits.Flesh | Traits.Bone));
        Grow(tissue => tissue.Is(Traits.Flesh), pixel =>
            inFascia[pixel] && toDura[pixel] > DuraSheath && toVessel[pixel] > VesselSheath && toOrgan[pixel] > OrganSeam);

        bool[] deep = Grid.Filled(inFascia);
        Labels = Grid.Map(pixel => Labels[pixel] != Gap ? Labels[pixel] : inDura[pixel] ? Fluid : deep[pixel] ? Gap : Subcutis);
    }

    /// <summary>Gives each pixel of a gap to the nearest of these tissues that reaches it and has a clear way there.</summary>
    private void Grow(Func<Tissue, bool> takesPart, Func<int, bool> mayEnter)
    {
        bool[] grows = [.. pieces.Select(piece => piece.Tissue.Growth > 0 && takesPart(piece.Tissue))];
        if (!grows.Contains(true))
        {
            return;
        }

        int[] nearest = Grid.Nearest(Grid.Map(pixel => grows[Labels[pixel]]));
        Labels = Grid.Map(pixel =>
            Labels[pixel] == Gap && nearest[pixel] is >= 0 and var source && underSkin[pixel] > LeastSubcutis
            && Grid.Between(pixel, source) <= TissueAt(source).Growth && mayEnter(pixel)
            && IsClear(pixel, source) ? Labels[source] : Labels[pixel]);
    }

    private bool IsClear(int pixel, int source)
    {
        (Vector2 from, Vector2 to) = (Grid.PlaceOf(pixel), Grid.PlaceOf(source));
        float steps = Vector2.Distance(from, to);
        for (int step = 1; step < steps; step++)
        {
            int passed = Grid.PixelAt(Vector2.Lerp(from, to, step / steps));
            if (Labels[passed] != Gap && Labels[passed] != Labels[source] && !TissueAt(passed).Is(Traits.Vessel))
            {
                return false;
            }
        }

        return true;
    }
}
