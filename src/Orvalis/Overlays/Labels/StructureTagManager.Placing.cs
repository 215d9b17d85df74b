using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Overlays;

// Whenever body and panels have come to rest, all labels that nobody has dragged are placed anew. No place is remembered: what comes
// back, such as a language, a closed panel or an undone turn, brings the places back as well.
public sealed partial class StructureTagManager
{
    /// <summary>In canvas units: so much farther a label goes to leave a spot in sight.</summary>
    private const float WorthOfSpot = 20;

    /// <summary>The info box of a phone leaves little room, and is soon closed.</summary>
    private static bool IsCramped => UniversalAppMaster.IsIPhone() && BoxOnScreen is not null;

    private void PlaceAll()
    {
        TagArea area = TagArea.Current;
        foreach (StructureTag tag in Tags)
        {
            tag.IsWaiting = false;
            tag.UpdateDisplay();
        }

        StructureTag[] shown = [.. Tags.Where(tag => tag.Owner.IsActive)];
        List<Rect> panels = Panels();
        List<PlacedTag> pinned = [];
        foreach (StructureTag tag in shown.Where(StaysWhereDragged))
        {
            tag.Place = PlaceOfDragged(tag, [.. panels, .. pinned.Select(other => other.Card)]);
            pinned.Add(new(tag.Card, tag.leaderLine.Target));
        }

        // Until there is more room, only what shows is named.
        StructureTag[] own = [.. shown.Where(tag => !StaysWhereDragged(tag))];
        Array.ForEach(own, tag => tag.IsWaiting = IsCramped && tag.isStructureObscured);
        own = Array.FindAll(own, tag => !tag.IsWaiting);
        if (own.Length > 0)
        {
            SpotMap looked = MapOf(SpotsLookedAt()), subject = MapOf(surroundings.Subject is { } spokenOf ? SpotsOf(spokenOf) : []);
            var layout = new TagLayout(area, panels, pinned, card => WorthOfSpot * looked.CountIn(card)) { ShareOfSubject = subject.ShareIn };
            PlacedTag[] labels = Array.ConvertAll(own, tag => new PlacedTag(tag.Card, tag.leaderLine.Target));
            PlacedTag[] placed;
            if (IsCramped)
            {
                // Those that stay have the room of the others.
                bool isLastAskedFor = Shown(own[^1]) is { } named && surroundings.Subject?.IsWithin(named) == true;
                (int[] staying, placed) = layout.AsManyAsFit(labels, isLastAskedFor);
                Array.ForEach([.. own.Where((_, index) => !staying.Contains(index))], tag => tag.IsWaiting = true);
                own = Array.FindAll(own, tag => !tag.IsWaiting);
                labels = [.. staying.Select(index => labels[index])];
            }
            else
            {
                placed = UniversalAppMaster.IsIPhone() ? layout.BesideBody(labels) : layout.InColumn(labels, ColumnStart);
            }

            foreach ((StructureTag tag, PlacedTag label) in own.Zip(placed))
            {
                tag.GlideTo(label.Card.Min);
            }

            if (!labels.SequenceEqual(placed) && !ViewManager.instance.CurrentlyLoadingView())
            {
                ViewNavigationController.UpdateViewNavigatorData();
            }
        }

        Array.ForEach(shown, tag => tag.UpdateDisplay());

        SpotMap MapOf(IEnumerable<(TagSpot Spot, Vector2 Place)> spots) =>
            new(area.Screen, spots.Select(spot => spot.Place).Where(area.Free.Contains));
    }

    /// <summary>What was dragged on a wide screen, or on the phone held the other way, would cover the body of an upright one.</summary>
    private static bool StaysWhereDragged(StructureTag tag) =>
        tag.Wanted is not null && (tag.IsWantedInThisWindow || !UniversalAppMaster.IsIPhone());

    // A place that was free in another window may lie behind a panel of this one, and so may one at a stop of a tour, whose box is
    // always open.
    private static Vector2 PlaceOfDragged(StructureTag tag, List<Rect> taken)
    {
        TagArea area = TagArea.Current;
        Vector2 place = area.PlaceAt(tag.Wanted!.Value, tag.Card.Size);
        var card = Rect.At(place, tag.Card.Size);
        Rect words = card.Grown(-Space.Small);
        bool mayMove = !tag.IsWantedInThisWindow || ViewSettings.IsFeatureOn(ViewSettings.INFO_BOX_IS_ALWAYS_ON_TOUR);
        return mayMove && (taken.Exists(words.Overlaps) || words.Contains(tag.leaderLine.Target))
            ? TagColumns.NearestPlace(area, card, tag.leaderLine.Target, taken) ?? place
            : place;
    }

    private static IEnumerable<(TagSpot Spot, Vector2 Place)> SpotsLookedAt()
    {
        SceneObject?[] besides =
        [
            ViewManager.instance.GetTrackedObject(), CrossSectionController.instance?.Slice, DrawingParent.instance.Owner,
            instance.surroundings.Subject,
        ];
        return instance.Tags.Select(Shown).Concat(besides).OfType<SceneObject>().Distinct().SelectMany(SpotsOf);
    }

    /// <summary>The info box, the buttons over the body, the note, the tray and the panel of a slice.</summary>
    private static List<Rect> Panels()
    {
        float scale = ScalingManager.ScaleFactor;
        IEnumerable<Rect> panels = new[] { BoxOnScreen, NoteOnScreen, TrayOnScreen }.OfType<Rect>().Concat(RoomForBody.Free.Buttons ?? [])
            .Select(panel => Rect.Between(panel.Min / scale, panel.Max / scale));
        return SlicePanelEdge > 0 ? [.. panels, new Rect(0, 0, SlicePanelEdge, ScalingManager.ScaledScreenHeight)] : [.. panels];
    }

    /// <summary>What labels make way for.</summary>
    /// <param name="Subject">
    /// What the info box of a phone speaks of. On a wide screen labels would move with every tap, so there it is what was searched for.
    /// </param>
    private readonly record struct Surroundings(TagArea Area, Rect? Box, Rect? Note, float Column, SceneObject? Subject)
    {
        public static Surroundings Now => new(TagArea.Current, BoxOnScreen, NoteOnScreen, ColumnStart(default).X,
            SelectionFunctions.instance.LastSelectedObject is { } selected && (IsCramped || RoomForBody.TappedSpot is null)
                ? VisibilityFunctions.CopyInUse(selected) : null);
    }
}
