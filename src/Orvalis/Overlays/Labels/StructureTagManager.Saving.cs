using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Overlays;

// Labels belong to the view: they are stored with it, go when it is left and come back when it is launched.
public sealed partial class StructureTagManager
{
    /// <summary>In a view's custom data, for each label that does not point at the usual anchor: the structure's ID, and where in the world.</summary>
    private const string SpotsKey = "labelSpots";

    private readonly Stack<StructureTagDataList> savedTagListStack = [];

    /// <summary>Lines come back to where they pointed. Several spots are often as good, and a hair's breadth would decide anew.</summary>
    public static void NoteSpots(QuickviewJSON view)
    {
        string[] spots =
        [
            .. from tag in instance?.Tags ?? []
               where tag.leaderLine.Spot?.Position is not null
               select $"{tag.originalStructureID}:{Numbers.Format(tag.leaderLine.Spot!.Value.Position!.Value)}",
        ];
        view.Note(SpotsKey, spots.Length > 0 ? string.Join(';', spots) : null);
    }

    /// <summary>None while no label is open.</summary>
    public StructureTagDataList? ConvertAllTagsToDataList()
    {
        var list = new StructureTagDataList(tags.Count);
        foreach ((int index, StructureTag tag) in Tags.Index())
        {
            list.SetListData(index, tag.GetStructureTagData());
        }

        return HasAnyTags() ? list : null;
    }

    public string? GetConvertedStructureTagDataListJSON() => ConvertAllTagsToDataList()?.ConvertToJSON();

    public void LoadTagsFromJSON(string text) => savedTagListStack.Push(StructureTagDataList.CreateFromJSON(text));

    /// <summary>Replaces the open labels by the list that was put aside last.</summary>
    public void ReloadAllSavedTags(bool saveTags)
    {
        RemoveAllTags();
        savedTagListStack.TryPop(out StructureTagDataList? list);
        foreach (StructureTagData entry in list?.structureTagList ?? [])
        {
            CreateTag(entry.originalStructureID, new Vector2(entry.rectX, entry.rectY), entry.manualWidthOverride, false);
        }

        StructureTagsControl.instance?.DetermineActiveState();
        if (saveTags)
        {
            StartRoutine(RecordAtEndOfFrame());
        }
    }

    [Promised]
    public void SaveAllTags()
    {
        if (ConvertAllTagsToDataList() is { } list)
        {
            savedTagListStack.Push(list);
        }
    }

    [Promised]
    public void SaveAndClearAllTags()
    {
        savedTagListStack.Push(ConvertAllTagsToDataList() ?? new StructureTagDataList());
        RemoveAllTags();
    }

    public void DeleteSavedTags() => savedTagListStack.Clear();

    private void OnPrepareForNewView()
    {
        RemoveAllTags();
        DeleteSavedTags();
        placesLeft.Clear();
    }

    private IEnumerator OnLaunchQuickview(bool isSubview, bool isDefaultSubview)
    {
        if (ViewManager.instance.GetCurrentActiveView() is { fields.structureTagData: { Length: > 0 } text } view)
        {
            LoadTagsFromJSON(text);
            ReloadAllSavedTags(saveTags: false);
            string[] spots = view.GetStringValue(SpotsKey).Split(';');
            foreach (StructureTag tag in Tags)
            {
                string? noted = Array.Find(spots, spot => spot.StartsWith(tag.originalStructureID + ":", StringComparison.Ordinal));
                tag.NotedSpot = Numbers.TryParse(noted?.Split(':')[^1].Split('|') ?? [], out Vector3 place) ? place : null;
            }

            // A view that suits both bodies names the structures of one.
            MoveTagsToThisBody(saveTags: false);

            // At a stop of a tour the info box is open, though it may not have been when the view was saved.
            // The application's own labels are laid out for wide windows.
            bool isReshaped = RoomForBody.WasArrangedInAnotherShape || (UniversalAppMaster.IsIPhone() && !RoomForBody.IsPlaceNoted);
            if (isReshaped || ViewSettings.IsFeatureOn(ViewSettings.INFO_BOX_IS_ALWAYS_ON_TOUR))
            {
                StartRoutine(Uncover([.. Tags], alsoStructures: isReshaped));
            }
        }

        yield break;
    }

    // Places that were free in a wide window may lie behind the panels of a narrower one, on top of each other or on their structures.
    private IEnumerator Uncover(List<StructureTag> arrived, bool alsoStructures = true)
    {
        yield return RoomForBody.WaitForArrival();
        if (alsoStructures && UniversalAppMaster.IsIPhone())
        {
            yield return Wait.While(() => RoomForBody.IsBodyOnItsWay || surroundingsBefore.Box != BoxOnScreen);
            PlaceBesideBody(arrived.Where(Tags.Contains));
            ViewNavigationController.UpdateViewNavigatorData();
            yield break;
        }

        foreach (StructureTag tag in arrived.Where(Tags.Contains))
        {
            Uncover(tag, alsoStructures);
        }
    }

    /// <param name="alsoStructures">A label on its own structure moves too.</param>
    private void Uncover(StructureTag tag, bool alsoStructures = true)
    {
        var words = Rect.Between(tag.Card.Min + new Vector2(Space.Small), tag.Card.Max - new Vector2(Space.Small));
        List<Rect> taken = TakenBesides([tag]);
        if (SlicePanelEdge > 0)
        {
            taken.Add(new Rect(0, 0, SlicePanelEdge, ScalingManager.ScaledScreenHeight));
        }

        Rect[] structure = alsoStructures && Shown(tag) is { } shown
            && Framing.BoundsOf([shown]) is { } box && Framing.OnScreen(box, BodyCamera) is { } seen
            ? [Rect.Between(seen.Min / ScalingManager.ScaleFactor, seen.Max / ScalingManager.ScaleFactor)]
            : [];
        if (!taken.Concat(structure).Any(words.Overlaps))
        {
            return;
        }

        TagArea area = TagArea.Current;
        if ((TagColumns.NearestPlace(area, tag.Card, tag.leaderLine.Target, [.. taken, .. structure])
            ?? (taken.Exists(words.Overlaps) ? TagColumns.NearestPlace(area, tag.Card, tag.leaderLine.Target, taken) : null)) is { } place)
        {
            tag.StandAside(place);
            tag.IsInColumn = false;
            UpdateAllTags();
        }
    }

    // The launch does not wait for the camera: back, forward and the info box would be dead for that second.
    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        StartRoutine(WaitForCameraToUpdateObscured());
        yield break;
    }
}
