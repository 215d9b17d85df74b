using Orvalis.Views;

namespace Orvalis.InfoPanel;

// Where the body stood when a view was left, kept in the view's own data.
public sealed partial class RoomForBody
{
    /// <summary>In a view's custom data: the shift in heights of the window, and that window's shape.</summary>
    private const string PlaceKey = "bodyPlace";

    /// <summary>Likewise, the lens of a phone, and that window's shape.</summary>
    private const string SpreadKey = "bodySpread";

    private const float LeastSpread = 0.8f, MostSpread = 4;

    /// <summary>From here on a window counts as one of another shape.</summary>
    private const float LeastStretch = 0.02f;

    /// <summary>Whether the labels and notes of the active view were laid out in a window of another shape.</summary>
    public static bool WasArrangedInAnotherShape => Noted is { } place && Stretch(place) > LeastStretch;

    /// <summary>A new view has not been given its place yet, which takes a few frames after the camera has stopped.</summary>
    public static bool IsPlacingBody => Room is { isViewNew: true };

    private static RoomForBody? Room => InfoBox.instance?.Owner.GetAllInChildren<RoomForBody>() is [var room, ..] ? room : null;

    private static Vector3? Noted =>
        ViewManager.instance.GetCurrentActiveView() is { } view
        && Numbers.TryParse(view.GetStringValue(PlaceKey).Split('|'), out Vector3 place) ? place : null;

    /// <summary>None in a window of another shape. The number may come from a stranger's link.</summary>
    private static float? NotedSpread =>
        ViewManager.instance.GetCurrentActiveView() is { } view
        && Numbers.TryParse(view.GetStringValue(SpreadKey).Split('|'), out Vector3 noted)
        && noted.X is >= LeastSpread and < MostSpread && Stretch(noted) < LeastStretch ? noted.X : null;

    /// <summary>
    /// A view that somebody has begun to explore opens with the body where it is now; so does one with labels or notes, which lie on
    /// the screen.
    /// </summary>
    public static void NotePlace(QuickviewJSON view, bool isAnnotated)
    {
        // A slice is stored while it is still on its way to its place.
        if (Room is not { isViewNew: false } room)
        {
            return;
        }

        bool isExplored = !room.isViewUntouched && !view.IsQuiz();
        if ((isAnnotated || isExplored) && UniversalAppMaster.IsIPhone() && !view.IsQuiz())
        {
            view.AddCustomDataKeyVal(SpreadKey, Numbers.Format(new Vector3(room.spread, 0, (float)Screen.Width / Screen.Height)));
        }

        if (isAnnotated || isExplored)
        {
            view.AddCustomDataKeyVal(PlaceKey, Numbers.Format(new Vector3(room.goal, Screen.Width) / Screen.Height));
        }
        else if (view.ContainsSettingField(PlaceKey))
        {
            view.RemoveCustomDataKey(PlaceKey);
        }
    }

    /// <summary>None in a window of another shape. The numbers may come from a stranger's link.</summary>
    private static Vector2? NotedPlace(float mostStretch) =>
        Noted is { } place && Stretch(place) < mostStretch && MathF.Abs(place.X) < place.Z && MathF.Abs(place.Y) < 0.5f
            ? Vector2.Round(place.AsVector2() * Screen.Height)
            : null;

    // The active view notes each step, so its place is where the body stood a moment ago.
    private void StandAsOpened()
    {
        ViewManager.instance.GetCurrentActiveView()?.RemoveCustomDataKey(PlaceKey);
        ViewManager.instance.GetCurrentActiveView()?.RemoveCustomDataKey(SpreadKey);
        isViewNew = true;
        StartRoutine(ViewNavigationController.WaitToUpdateViewNavigatorData());
    }

    private static float Stretch(Vector3 place) => MathF.Abs(place.Z * Screen.Height / Screen.Width - 1);
}
