using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Overlays;

// Labels belong to the view: they are stored with it, go when it is left and come back when it is launched.
public sealed partial class StructureTagManager
{
    /// <summary>In a view's custom data, for each label that does not point at the usual anchor: the structure's ID, and where in the world.</summary>
    private const string SpotsKey = "labelSpots";

    private readonly Stack<StructureTagDataList> savedTagListStack = [];

    /// <summary>
    /// Also, which labels nobody has dragged. Lines come back to where they pointed: several spots are often as good, and a hair's breadth
    /// would decide anew.
    /// </summary>
    public static void NoteSpots(QuickviewJSON view)
    {
        string[] spots =
        [
            .. from tag in instance?.Tags ?? []
               where tag.leaderLine.Spot?.Position is not null
               select $"{tag.originalStructureID}:{Numbers.Format(tag.leaderLine.Spot!.Value.Position!.Value)}",
        ];
        view.Note(SpotsKey, spots.Length > 0 ? string.Join(';', spots) : null);
        string[] free = [.. from tag in instance?.Tags ?? [] where tag.Wanted is null select tag.originalStructureID];
        view.Note(ViewSettings.FREE_LABELS, free.Length > 0 ? string.Join(';', free) : null);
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
    }

    private IEnumerator OnLaunchQuickview(bool isSubview, bool isDefaultSubview)
    {
        if (ViewManager.instance.GetCurrentActiveView() is { fields.structureTagData: { Length: > 0 } text } view)
        {
            LoadTagsFromJSON(text);
            ReloadAllSavedTags(saveTags: false);
            // The application's own labels are laid out for wide windows.
            bool isReshaped = RoomForBody.WasArrangedInAnotherShape || (UniversalAppMaster.IsIPhone() && !RoomForBody.IsPlaceNoted);
            string[] spots = view.GetStringValue(SpotsKey).Split(';');
            string[] free = view.GetStringValue(ViewSettings.FREE_LABELS).Split(';');
            foreach (StructureTag tag in Tags)
            {
                string? noted = Array.Find(spots, spot => spot.StartsWith(tag.originalStructureID + ":", StringComparison.Ordinal));
                tag.LastSpot = Numbers.TryParse(noted?.Split(':')[^1].Split('|') ?? [], out Vector3 place) ? place : null;

                // Older views do not tell, but for the place in the column.
                bool isFree = free.Contains(tag.originalStructureID) || Math.Abs(tag.Place.X - GetDefaultTagPosition(tag).X) < 1;
                tag.Want(isFree ? null : tag.Wanted, isOfThisWindow: !isReshaped);
            }

            // A view that suits both bodies names the structures of one.
            MoveTagsToThisBody(saveTags: false);
        }

        yield break;
    }

    // The launch does not wait for the camera: back, forward and the info box would be dead for that second.
    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        StartRoutine(WaitForCameraToUpdateObscured());
        yield break;
    }
}
