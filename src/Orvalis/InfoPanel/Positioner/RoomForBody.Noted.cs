using Orvalis.Accounts;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

// Where the body stood when a view was left, kept in the view's own data.
public sealed partial class RoomForBody
{
    /// <summary>In a view's custom data: the shift in heights of the window, and that window's shape.</summary>
    private const string PlaceKey = "bodyPlace";

    /// <summary>Likewise, the lens of a phone, what the box left free of the window's width, and that window's shape.</summary>
    private const string SpreadKey = "bodySpread";

    /// <summary>Likewise, the lower left corner of what the panels left free, and how high that was.</summary>
    private const string RoomKey = "bodyRoom";

    /// <summary>Likewise, where the selection was tapped, in the world.</summary>
    private const string SpotKey = "bodySpot";

    /// <summary>Likewise, the structure that was found there, also once it has been let go.</summary>
    private const string FindKey = "bodyFind";

    /// <summary>Likewise, that nobody had moved the body there.</summary>
    private const string FreshKey = "bodyIsFresh";

    /// <summary>Of the width: a box that had been tucked away, and is open when the view comes back, takes more.</summary>
    private const float MostChangeOfRoom = 0.1f;

    /// <summary>In heights of the window. In a room that differs by no more the body stands just as it was left.</summary>
    private const float SameRoom = 0.002f;

    /// <summary>From here on a window counts as one of another shape.</summary>
    private const float LeastStretch = 0.02f;

    /// <summary>A body without notes beside it may come back to its place in a window that differs by this much.</summary>
    private const float MostStretch = 0.2f;

    /// <summary>In heights of the window, and sideways in twice its widths: so far the target may have made way for something.</summary>
    private const float MostShift = 2;

    /// <summary>What the view had noted when it was opened, to which a reset leads back.</summary>
    private (Vector3? Place, Vector3? Spread, Vector3? Room, Vector3? Spot, string? Find, bool IsFresh) opened;

    private bool isReset;

    /// <summary>Whether the labels and notes of the active view were laid out in a window of another shape.</summary>
    public static bool WasArrangedInAnotherShape => Noted(PlaceKey) is { } place && Stretch(place) > LeastStretch;

    /// <summary>Somebody has left the active view with the body in its place.</summary>
    public static bool IsPlaceNoted => Noted(PlaceKey) is not null;

    /// <summary>A new view has not been given its place yet, which takes a few frames after the camera has stopped.</summary>
    public static bool IsPlacingBody => Room is { isViewNew: true };

    /// <summary>It will stand elsewhere in a moment.</summary>
    public static bool IsBodyOnItsWay => CameraFunctions.instance.animating || Room is { isViewNew: true } or { Lens.IsMoving: true };

    private SceneObject? FoundAsOpened =>
        opened.Find is { Length: > 0 } id ? KestruneSceneManager.instance.GetStructureByID(id) : null;

    private static RoomForBody? Room
    {
        get => field.OrNull();
        set;
    }

    /// <summary>A view that somebody has begun to explore or to take apart opens with the body where it is now.</summary>
    /// <param name="isArranged">So does one that nobody has touched.</param>
    public static void NotePlace(QuickviewJSON view, bool isArranged)
    {
        // A slice is stored while it is still on its way to its place, and shows in the whole window while its thumbnail is taken. Who
        // draws on a phone does not see his note, beside which the body belongs.
        if (Room is not { isViewNew: false } room || ShareableContentManager.instance.IsTakingScreenshot || !DrawManager.Instance.IsOff())
        {
            return;
        }

        if (!isArranged && !room.isExplored && !HistoryManager.instance.HasChangedModel)
        {
            Array.ForEach([PlaceKey, RoomKey, SpotKey, FindKey, FreshKey], key => view.Note(key, null));
            return;
        }

        float aspect = (float)Screen.Width / Screen.Height;
        Vector2 shift = Vector2.Round(room.goal.Target - MiddleBesideTray(room.known.Room)) / Screen.Height;
        view.Note(PlaceKey, Numbers.Format(new Vector3(shift, aspect)));
        view.Note(RoomKey, Numbers.Format(Measure(room.known.Room)));
        view.Note(SpotKey, room.tappedSpot is { } spot ? Numbers.Format(spot) : null);
        view.Note(FindKey, room.found.OrNull() is { } found ? UtilityFunctions.getID(found) : null);
        view.Note(FreshKey, room.standing.IsFresh ? ViewSettings.YES : null);
        if (UniversalAppMaster.IsIPhone())
        {
            // Hidden menus are back when the view is, and push nothing aside.
            float share = room.Positioner.LeftEdgeOnceBack is { } edge
                ? edge / ScalingManager.ScaledScreenWidth
                : ShareBesideBox(room.known.Room);
            view.Note(SpreadKey, Numbers.Format(new Vector3(room.goal.Spread, share, aspect)));
        }
    }

    // The tray may be open when a view is left and closed when it comes back.
    private static Vector2 MiddleBesideTray(FreeArea room) =>
        LensMover.MiddleOfView + new Vector2(room.Between.X - Orbit.mainCamera.PixelRect.X, 0) / 2;

    private static Vector3 Measure(FreeArea room) => new Vector3(room.Rect.Min, room.Rect.Height) / Screen.Height;

    private static float ShareBesideBox(FreeArea room) => ((room.Panel?.X ?? room.Between.Max.X) - room.Between.X) / Screen.Width;

    private static Vector3? Noted(string key) =>
        ViewManager.instance.GetCurrentActiveView() is { } view
        && Numbers.TryParse(view.GetStringValue(key).Split('|'), out Vector3 noted) ? noted : null;

    private static float Stretch(Vector3 noted) => MathF.Abs(noted.Z * Screen.Height / Screen.Width - 1);

    // The active view notes each step, so what it says by now is where the body stood a moment ago.
    private void StandAsOpened()
    {
        isViewNew = isReset = true;
        StartRoutine(ViewNavigationController.WaitToUpdateViewNavigatorData());
    }

    /// <summary>None unless it was noted in a window of this shape. The numbers may come from a stranger's link.</summary>
    private Standing? Opened(FreeArea room, bool isThingSelected)
    {
        QuickviewJSON? view = ViewManager.instance.GetCurrentActiveView();
        opened = isReset ? opened : (Noted(PlaceKey), Noted(SpreadKey), Noted(RoomKey), Noted(SpotKey),
            view?.GetStringValue(FindKey), view?.GetBoolValue(FreshKey) == true);
        isReset = false;
        float mostStretch = room.BesideCard is null || room.IsUprightPhone ? MostStretch : LeastStretch;
        if (opened.Place is not { } place || Stretch(place) >= mostStretch
            || MathF.Abs(place.X) >= 2 * MostShift * place.Z || MathF.Abs(place.Y) >= MostShift)
        {
            return null;
        }

        if (opened.Spread is { Y: > 0 and var share } && share - ShareBesideBox(room) > MostChangeOfRoom)
        {
            return null;
        }

        bool hasSpread = opened.Spread is { X: >= BodyPlace.LeastSpread and <= BodyPlace.MostSpread } noted && Stretch(noted) < LeastStretch;
        Vector2 shift = Vector2.Round(place.AsVector2() * Screen.Height);
        var left = new BodyPlace(MiddleBesideTray(room) + shift, hasSpread ? opened.Spread!.Value.X : 1);
        bool isSameRoom = Stretch(place) < LeastStretch && opened.Room is { } former && Vector3.Distance(former, Measure(room)) < SameRoom;
        return Standing.Of(left, room, opened.IsFresh) with { Spot = opened.Spot, Goal = isSameRoom && isThingSelected ? left : null };
    }
}
