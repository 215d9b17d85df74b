using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Overlays;

// A phone has no room for a column of labels beside the body. There each stands where it covers least of what is looked at.
public sealed partial class StructureTagManager
{
    /// <summary>Between the places that are tried, in canvas units.</summary>
    private const float PlaceStep = 16;

    /// <summary>In canvas units: so much farther a label goes to leave a spot in sight, or not to cross the line of another.</summary>
    private const float WorthOfSpot = 20, WorthOfLine = 200;

    /// <summary>
    /// Labels stay put while the body is turned, so who hides the menus or turns the phone and comes back would find them elsewhere.
    /// </summary>
    private readonly Dictionary<Surroundings, Dictionary<StructureTag, Vector2>> placesLeft = [];

    /// <param name="homeless">All find a place anew, the one that points highest first.</param>
    /// <param name="isForGood">Unless the phone has been turned, they belong there from now on.</param>
    /// <param name="known">Where some of them stood before, and stand again.</param>
    private void PlaceBesideBody(
        IEnumerable<StructureTag> homeless, bool isForGood = true, IReadOnlyDictionary<StructureTag, Vector2>? known = null)
    {
        var waiting = new Queue<StructureTag>(homeless.OrderByDescending(tag => AnchorOf(tag).Y));
        Vector2[] spots = waiting.Count == 0 ? [] : SpotsOfAll(Tags.Select(Shown).Concat(LookedAt()));
        while (waiting.TryPeek(out StructureTag? tag))
        {
            tag.StandAside(known?.TryGetValue(tag, out Vector2 place) == true ? place : PlaceBeside(tag, spots, waiting));
            if (isForGood && tag.IsAtHome)
            {
                tag.Settle();
            }

            tag.IsInColumn ??= true;
            tag.IsNew = needsRefresh = needsObscuredTest = true;
            waiting.Dequeue();
        }

        isNewInColumn = false;
    }

    private static Vector2[] SpotsOfAll(IEnumerable<SceneObject?> things) =>
        [.. things.OfType<SceneObject>().Distinct().SelectMany(SpotsOf).Select(spot => Vector2.Round(spot.Place / Grain) * Grain).Distinct()];

    private static SceneObject?[] LookedAt() =>
        [ViewManager.instance.GetTrackedObject(), CrossSectionController.instance?.Slice, DrawingParent.instance.Owner];

    private Vector2 PlaceBeside(StructureTag tag, Vector2[] spots, IReadOnlyCollection<StructureTag> waiting)
    {
        (Vector2 size, Vector2 target, Vector2 gap) = (tag.Card.Size, AnchorOf(tag), new(Space.Tight));
        var free = Rect.Between(TagArea.Current.Free.Min + gap, TagArea.Current.Free.Max - gap);
        List<Rect> taken = TakenBesides(waiting).ConvertAll(panel => Rect.Between(panel.Min - gap, panel.Max + gap));
        Vector2[][] lines = [.. Tags.Except(waiting).Select(other => LineFrom(other.Card, AnchorOf(other)))];
        Vector2 steps = Vector2.Max((free.Size - size) / PlaceStep, Vector2.Zero);
        (int columns, int rows) = ((int)steps.X + 1, (int)steps.Y + 1);
        return Enumerable.Range(0, columns * rows)
            .Select(index => free.Min + new Vector2(index % columns, index / columns) * PlaceStep)
            .MinBy(place =>
            {
                var card = Rect.Between(place, place + size);
                Vector2[] line = LineFrom(card, target);
                float covered = taken.Select(panel => FreeArea.Common(panel, card)).Sum(common => common.Width * common.Height);
                return (covered, Vector2.Distance(card.Center, target)
                    + WorthOfSpot * spots.Count(card.Contains) + WorthOfLine * lines.Count(other => TagOrder.Cross(line, other)));
            });
    }

    /// <summary>
    /// The middle of what shows of its structure, even where that is a ring around it: the spot nearest to it would be on another side
    /// after the least turn. Where its line ends depends on where the label has stood before.
    /// </summary>
    private static Vector2 AnchorOf(StructureTag tag)
    {
        Rect free = TagArea.Current.Free;
        Vector2[] seen = Shown(tag) is { } structure ? [.. SpotsOf(structure).Select(spot => spot.Place).Where(free.Contains)] : [];
        return seen.Length == 0 ? tag.leaderLine.Target : seen.Aggregate(Vector2.Zero, (sum, spot) => sum + spot) / seen.Length;
    }

    private void RememberPlaces()
    {
        if (!mustMakeWay)
        {
            placesLeft[surroundingsBefore] = placesBefore;
        }
    }

    /// <summary>The body has made room for something, or the info box has another height, or all is as it was.</summary>
    private void MakeWay()
    {
        if (!UniversalAppMaster.IsIPhone())
        {
            return;
        }

        StructureTag[] own = [.. Tags.Where(tag => tag is { IsInColumn: true, IsAtHome: true })];
        Vector2[] before = Array.ConvertAll(own, tag => tag.Place);
        Array.ForEach(own, tag => tag.GoHome());
        Vector2[] lookedAt = own.Length == 0 ? [] : SpotsOfAll(LookedAt());
        Dictionary<StructureTag, Vector2> known = placesLeft.GetValueOrDefault(Surroundings.Now) is { } left && left.Count == Tags.Count
            && Tags.Except(own).All(tag => left.GetValueOrDefault(tag) == tag.Place) ? left : [];
        PlaceBesideBody(
            [.. own.Where(tag => known.TryGetValue(tag, out Vector2 place) ? place != tag.Place : IsInTheWay(tag))], isForGood: false, known);
        if (!before.SequenceEqual(own.Select(tag => tag.Place)))
        {
            ViewNavigationController.UpdateViewNavigatorData();
        }

        bool IsInTheWay(StructureTag tag) => TakenBesides([tag]).Exists(tag.Card.Overlaps) || lookedAt.Any(tag.Card.Contains)
            || (Shown(tag) is { } structure && SpotsOf(structure).Any(spot => tag.Card.Contains(spot.Place)));
    }

    private static Vector2[] LineFrom(Rect card, Vector2 target) => TagLeaderLine.PathFrom(card.Center, target);

    /// <summary>What labels make way for, the info box and the body as the camera shows it, and what their own size depends on.</summary>
    private readonly record struct Surroundings(Rect? Box, Ray Corner, string Language, int TextSize)
    {
        public static Surroundings Now => new(
            BoxOnScreen, BodyCamera.ScreenPointToRay(Vector2.Zero), LocalizationManager.Language, UniversalAppMaster.GetAppSettingScaledFontSize());
    }
}
