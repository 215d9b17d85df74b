using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>Where the body stood when a view was left, as the view's own data keeps it. The numbers may come from a stranger's link.</summary>
/// <param name="Place">The shift in heights of the window, and that window's shape.</param>
/// <param name="Spread">How much the lens took in, what the box left free of the window's width, and that window's shape.</param>
/// <param name="Room">The lower left corner of what the panels left free, and how high that was.</param>
/// <param name="Spot">In the world: where the selection was tapped.</param>
/// <param name="IsFresh">Nobody had moved the body there.</param>
internal sealed record NotedPlace(Vector3? Place, Vector3? Spread, Vector3? Room, Vector3? Spot, bool IsFresh)
{
    public static readonly NotedPlace None = new(null, null, null, null, IsFresh: false);

    private const string PlaceKey = "bodyPlace", SpreadKey = "bodySpread", RoomKey = "bodyRoom", SpotKey = "bodySpot", FreshKey = "bodyIsFresh";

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

    private const char Separator = ';';

    private static readonly string[] Keys = [PlaceKey, SpreadKey, RoomKey, SpotKey, FreshKey];

    /// <summary>That of the active view.</summary>
    public static NotedPlace Current => Read(TextsOf(ActiveView));

    /// <summary>With which the active view had opened before anybody changed it, and to which a reset leads back.</summary>
    public static NotedPlace Prepared => ActiveView is { } view && view.GetCustomData().Has(ViewSettings.PREPARED_PLACE)
        ? Read(view.GetStringValue(ViewSettings.PREPARED_PLACE).Split(Separator))
        : Current;

    public bool IsOfAnotherShape => Place is { } place && Stretch(place) > LeastStretch;

    private static QuickviewJSON? ActiveView => ViewManager.instance.GetCurrentActiveView();

    /// <summary>Before the place is written over for the first time.</summary>
    public static void KeepPrepared(QuickviewJSON view)
    {
        if (!view.GetCustomData().Has(ViewSettings.PREPARED_PLACE))
        {
            // In a session of an earlier version it has been written over already.
            bool isLost = view.GetCustomData().Has(ViewSettings.PREPARED_TIMELINE);
            view.AddCustomDataKeyVal(ViewSettings.PREPARED_PLACE, isLost ? "" : string.Join(Separator, TextsOf(view)));
        }
    }

    public static void Remove(QuickviewJSON view) => Array.ForEach([PlaceKey, RoomKey, SpotKey, FreshKey], key => view.Note(key, null));

    /// <param name="edge">Where the info box begins once hidden menus are back, in canvas units; none while they are not hidden.</param>
    public static void Write(QuickviewJSON view, BodyPlace place, FreeArea room, float? edge, Vector3? spot, bool isFresh)
    {
        float aspect = (float)Screen.Width / Screen.Height, share = ShareBesideBox(room, edge * ScalingManager.ScaleFactor);
        Vector2 shift = Vector2.Round(place.Target - MiddleBesideTray(room)) / Screen.Height;
        view.Note(PlaceKey, Numbers.Format(new Vector3(shift, aspect)));
        view.Note(SpreadKey, Numbers.Format(new Vector3(place.Spread, share, aspect)));
        view.Note(RoomKey, Numbers.Format(Measure(room)));
        view.Note(SpotKey, spot is { } tapped ? Numbers.Format(tapped) : null);
        view.Note(FreshKey, isFresh ? ViewSettings.YES : null);
    }

    /// <summary>None unless it was noted in a window of this shape, with about as much room.</summary>
    public Standing? In(FreeArea room, bool isThingSelected)
    {
        float mostStretch = !room.IsBesideCard || room.IsUprightPhone ? MostStretch : LeastStretch;
        if (Place is not { } place || Stretch(place) >= mostStretch
            || MathF.Abs(place.X) >= 2 * MostShift * place.Z || MathF.Abs(place.Y) >= MostShift
            || (Spread is { Y: > 0 and var share } && share - ShareBesideBox(room) > MostChangeOfRoom))
        {
            return null;
        }

        float spread = Spread is { X: >= BodyPlace.LeastSpread and <= BodyPlace.MostSpread } noted && Stretch(noted) < LeastStretch ? noted.X : 1;
        var left = new BodyPlace(MiddleBesideTray(room) + Vector2.Round(place.AsVector2() * Screen.Height), spread);
        bool isSameRoom = !IsOfAnotherShape && Room is { } former && Vector3.Distance(former, Measure(room)) < SameRoom;
        return Standing.Of(left, room, IsFresh) with { Spot = Spot, Goal = isSameRoom && isThingSelected ? left : null };
    }

    private static string[] TextsOf(QuickviewJSON? view) => Array.ConvertAll(Keys, key => view?.GetStringValue(key) ?? "");

    private static NotedPlace Read(string[] texts)
    {
        static Vector3? Noted(string text) => Numbers.TryParse(text.Split('|'), out Vector3 noted) ? noted : null;
        return texts is [var place, var spread, var room, var spot, var isFresh]
            ? new(Noted(place), Noted(spread), Noted(room), Noted(spot), Json.IsTrue(isFresh))
            : None;
    }

    // The tray may be open when a view is left and closed when it comes back.
    private static Vector2 MiddleBesideTray(FreeArea room) =>
        LensMover.MiddleOfView + new Vector2(room.Between.X - ObjectInspectionCamera.instance.mainCamera.PixelRect.X, 0) / 2;

    private static Vector3 Measure(FreeArea room) => new Vector3(room.Rect.Min, room.Rect.Height) / Screen.Height;

    /// <param name="edge">Of the box, where it is not where it will be.</param>
    private static float ShareBesideBox(FreeArea room, float? edge = null) =>
        ((edge ?? room.Panel?.X ?? room.Between.Max.X) - room.Between.X) / Screen.Width;

    private static float Stretch(Vector3 noted) => MathF.Abs(noted.Z * Screen.Height / Screen.Width - 1);
}
