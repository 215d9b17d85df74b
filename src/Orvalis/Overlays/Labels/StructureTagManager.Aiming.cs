using Orvalis.Anatomy;
using Orvalis.InfoPanel;

namespace Orvalis.Overlays;

// The middle of a long nerve or vessel often lies outside a close-up or below a muscle. Its label then points at a part that
// can be seen.
public sealed partial class StructureTagManager
{
    /// <summary>Each costs a little pick, so many labels at once have to share.</summary>
    private const int SpotsToTry = 200;

    private const int MostSpotsOfOne = 60;

    /// <summary>Of spots that are nearer to each other, one is enough. In canvas units.</summary>
    private const float Grain = 12;

    /// <summary>Of a finer mesh only every so many vertices are looked at.</summary>
    private static int VerticesToPlace => 15_000 / Math.Max(10, instance.Tags.Count);

    /// <summary>In the world: what is nearer has only been rounded.</summary>
    private const float SameSpot = 0.001f;

    /// <summary>
    /// A label that always pointed at its usual anchor stays with it while the body is turned, and is dimmed when that is covered.
    /// </summary>
    private void AimAtWhatShows()
    {
        List<(StructureTag Tag, Aim Aim)> aims = [];
        foreach (StructureTag tag in Tags)
        {
            Vector3? last = tag.IsNew ? tag.NotedSpot : tag.leaderLine.Spot?.Position;
            tag.AimAt(null);
            bool isInWindow = TagArea.Current.Free.Contains(tag.leaderLine.Target);
            if (!tag.leaderLine.IsTargetBehindCamera && (tag.IsNew || tag.IsSeeking || !isInWindow))
            {
                IEnumerable<Aim> usual = isInWindow ? [new(null, tag.leaderLine.Target, IsPreferred: true)] : [];
                aims.AddRange(usual.Concat(AimsInWindow(tag, last)).Select(aim => (tag, aim)));
            }

            tag.IsNew &= RoomForBody.IsBodyOnItsWay;
        }

        if (aims.Count == 0)
        {
            return;
        }

        SceneObject?[] met = SecretColorManager.instance.GetStructuresAtScreenPoints(
            aims.Select(one => one.Aim.Place * ScalingManager.ScaleFactor), BodyCamera,
            ViewSettings.GetBoolValue(ViewSettings.LABELS_SEE_THROUGH_FADED));
        foreach (var ofTag in aims.Zip(met, (one, found) => (one.Tag, one.Aim, Found: found)).GroupBy(one => one.Tag))
        {
            SceneObject structure = Shown(ofTag.Key)!;
            Aim[] clear = [.. ofTag.Where(one => one.Found?.IsWithin(structure) == true).Select(one => one.Aim)];
            ofTag.Key.AimAt((clear.Length == 0 ? ofTag.First().Aim : BestOf(clear)).Spot);
        }
    }

    private static SceneObject? Shown(StructureTag tag) =>
        KestruneSceneManager.instance.GetStructureByID(tag.GetStructureID()) is { } structure
            ? VisibilityFunctions.CopyInUse(structure)
            : null;

    /// <summary>
    /// Without a preferred one, that with the most of the structure around it: where something lies across, this is in the midst of
    /// the larger part that shows, and not at the edge of one.
    /// </summary>
    private static Aim BestOf(Aim[] clear)
    {
        float reach = clear.Max(aim => Vector2.Distance(aim.Place, clear[0].Place)) / 3 + 1;
        return clear.MaxBy(aim => aim.IsPreferred
            ? float.MaxValue
            : clear.Sum(other => Math.Max(0, reach - Vector2.Distance(aim.Place, other.Place))));
    }

    /// <param name="last">Preferred, so that the line stays put.</param>
    private List<Aim> AimsInWindow(StructureTag tag, Vector3? last)
    {
        Rect free = TagArea.Current.Free;
        List<Rect> taken = TakenBesides([tag]);
        IEnumerable<Aim> aims = (Shown(tag) is { } structure ? SpotsOf(structure) : [])
            .Where(aim => free.Contains(aim.Place) && !taken.Exists(panel => panel.Contains(aim.Place)))
            .Select(aim => aim with
            {
                IsPreferred = last is { } spotBefore && Vector3.Distance(aim.Spot!.Value.Position!.Value, spotBefore) < SameSpot,
            });

        // A mesh is finer in some places, and what counts is how much of each shows.
        Aim[] spread = [.. aims.OrderByDescending(aim => aim.IsPreferred).DistinctBy(aim => Vector2.Round(aim.Place / Grain))];
        int step = spread.Length / Math.Min(MostSpotsOfOne, SpotsToTry / Tags.Count + 1) + 1;
        return [.. spread.Where((_, index) => index % step == 0)];
    }

    private static IEnumerable<Aim> SpotsOf(SceneObject structure)
    {
        var window = Rect.Between(Vector2.Zero, Screen.Size);
        foreach (MeshRenderer part in structure.GetAllInChildren<MeshRenderer>()
            .Where(part => Framing.OnScreen(part.Bounds, BodyCamera)?.Overlaps(window) != false))
        {
            int count = part.Mesh?.Positions.Length ?? 0;
            for (int vertex = 0; vertex < count; vertex += count / VerticesToPlace + 1)
            {
                var spot = new TagSpot(part, vertex);
                Vector3 pixel = BodyCamera.WorldToScreenPoint(spot.Position!.Value);
                if (pixel.Z > 0)
                {
                    yield return new Aim(spot, pixel.AsVector2() / ScalingManager.ScaleFactor, IsPreferred: false);
                }
            }
        }
    }

    /// <param name="Spot">None for the usual anchor.</param>
    /// <param name="Place">In canvas units.</param>
    private readonly record struct Aim(TagSpot? Spot, Vector2 Place, bool IsPreferred);
}
