using System.Runtime.CompilerServices;
using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// Notices when something new is asked for or the room has changed, has <see cref="BodyPlace"/> decide where the body is to stand, and
/// sends it there.
/// </summary>
public sealed class RoomForBody : Component
{
    /// <summary>A view that begins with a flight has loaded this long before.</summary>
    private const int FramesToTakeOff = 2;

    private readonly Hand hand = new();

    /// <summary>For each view, whose steps can still be undone when it is opened again.</summary>
    private readonly ConditionalWeakTable<QuickviewJSON, PlacesLeft> leftIn = [];

    private readonly QuickviewJSON noView = new();

    private Situation known;
    private BodyPlace goal = new(default, 1);

    /// <summary>From here the body makes way for what is selected now, and comes back when it need not any more.</summary>
    private Standing standing = new(default, 1, IsFresh: true);

    /// <summary>Where the selection was tapped, at the depth of the camera's target.</summary>
    private Vector3? tappedSpot;

    /// <summary>Somebody has touched the body, or asked for some part of it, since the view was opened.</summary>
    private bool isExplored;

    /// <summary>What the view had noted when it was opened or reset.</summary>
    private NotedPlace opened = NotedPlace.None;

    /// <summary>The selection with which somebody had left the view, as long as nothing else has been asked for.</summary>
    private object? leftSelected;

    private bool isViewNew, isReset, hasComeBack, hasPictureTaken;
    private int framesSinceLoading;

    public required InfoBoxPositioner Positioner { get; init; }

    /// <summary>What the panels leave to the body; nothing before there is an info box.</summary>
    public static FreeArea Free => Room is { } room ? FreeArea.Measure(room.Positioner) : default;

    /// <summary>Where what was tapped shows once the body has made way, in pixels.</summary>
    public static Rect? TappedSpot =>
        Room is { } room && Asked.Around(room.tappedSpot, room.Lens.Place) is { } spot ? room.goal.Showing(spot) : null;

    /// <summary>Whether the labels and notes of the active view were laid out in a window of another shape.</summary>
    public static bool WasArrangedInAnotherShape => NotedPlace.Current.IsOfAnotherShape;

    /// <summary>Somebody has left the active view with the body in its place.</summary>
    public static bool IsPlaceNoted => NotedPlace.Current.Place is not null;

    /// <summary>A new view has not been given its place yet, which takes a few frames after the camera has stopped.</summary>
    public static bool IsPlacingBody => Room is { isViewNew: true };

    /// <summary>It will stand elsewhere in a moment.</summary>
    public static bool IsBodyOnItsWay => CameraFunctions.instance.animating || Room is { isViewNew: true } or { Lens.IsMoving: true };

    internal static PlacesLeft.Place? PlaceNow => Room?.Left.Here;

    private static RoomForBody? Room
    {
        get => field.OrNull();
        set;
    }

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    // Also a view that is loading, and the camera's own moves.
    private static bool IsArranging => CameraFunctions.instance.animating || ViewManager.instance.CurrentlyLoadingView()
        || RoomClaim.Any(claim => claim.IsArranging);

    private PlacesLeft Left => leftIn.GetOrCreateValue(ViewManager.instance.GetCurrentActiveView() ?? noView);

    private LensMover Lens => Owner.GetOrAdd<LensMover>();

    /// <summary>Ends when the view that is being launched stands, and the info box has slid in and taken its height.</summary>
    public static IEnumerator WaitForArrival()
    {
        yield return Wait.While(() => IsArranging);
        yield return Wait.Seconds(LensMover.GlideSeconds);
    }

    /// <summary>For a card that opens over the scene: where it covers least of what is being looked at. All in pixels.</summary>
    public static Vector2 PlaceForCard(Vector2 size, IReadOnlyCollection<Rect> labels)
    {
        SceneObject? scene = KestruneSceneManager.instance.GetLatestSceneParent()?.Owner;
        FreeArea area = Free;

        // While the info box is away, its place stays free: it is back with the next tap.
        Rect comingBox = Rect.Between(Screen.Size - new Vector2(InfoBox.Width * ScalingManager.ScaleFactor, Screen.Height), Screen.Size);
        return (area with { Panel = area.Panel ?? comingBox }).PlaceForCard(size, FreeArea.EndOfLeftHandle, labels,
            OnScreen(SelectionFunctions.instance.LastSelectedObject), OnScreen(scene));

        static Rect? OnScreen(SceneObject? shown) => shown is null ? null : Framing.Outline([shown]);
    }

    /// <summary>A view that somebody has begun to explore or to take apart opens with the body where it is now.</summary>
    /// <param name="isArranged">So does one that nobody has touched.</param>
    public static void NotePlace(QuickviewJSON view, bool isArranged)
    {
        // A slice is stored while it is still on its way to its place, and shows in the whole window while its thumbnail is taken. Who
        // draws on a phone does not see his note, beside which the body belongs. In AR the panels leave another room.
        if (Room is not { isViewNew: false } room || ShareableContentManager.instance.IsTakingScreenshot || !DrawManager.Instance.IsOff()
            || ARModeController.instance is { arModeOn: true })
        {
            return;
        }

        if (isArranged || room.isExplored || HistoryManager.instance.HasChangedModel)
        {
            NotedPlace.Write(view, room.goal, room.known.Room, room.Positioner.LeftEdgeOnceBack, room.tappedSpot, room.standing.IsFresh);
        }
        else
        {
            NotedPlace.Remove(view);
        }
    }

    /// <summary>What showed while the body stood there is back, also where the camera has not moved.</summary>
    internal static void ReturnTo(PlacesLeft.Place? place)
    {
        if (Room is { } room && place is not null)
        {
            room.Left.ComeBackTo(place);
            room.hasComeBack = true;
        }
    }

    protected override void OnCreate()
    {
        Room = this;
        HistoryManager.instance.onHistoryRefreshed += StandAsOpened;
    }

    protected override void OnAfterUpdate()
    {
        if (RoomClaim.Any(claim => claim.NeedsMiddle))
        {
            Lens.Set(new BodyPlace(LensMover.MiddleOfView, 1));
            hasPictureTaken = true;
            return;
        }

        hand.Watch();
        framesSinceLoading = ViewManager.instance.CurrentlyLoadingView() ? 0 : framesSinceLoading + 1;
        Situation now = Look();
        if (!now.IsCameraMoving)
        {
            FollowHand(now.Room);
        }

        // The press that ends here may have changed the selection.
        if (now != known || ((isViewNew || hasComeBack) && !now.IsCameraMoving))
        {
            ChooseGoal(now);
        }
        else if (!now.IsCameraMoving)
        {
            Left.Note(now.Asked, now.Walls, standing with { Spot = tappedSpot, Goal = goal });
        }

        if (hasPictureTaken || now.Window != known.Window)
        {
            Lens.Set(goal);
            hasPictureTaken = false;
        }
        else if (!Positioner.dragControl.IsDragging() && (now.IsCameraMoving || hand.IsAtRest))
        {
            Lens.GlideTo(goal);
        }

        known = now;
    }

    private Situation Look()
    {
        object? thing = (object?)SelectionFunctions.instance.LastSelectedObject.OrNull() ?? RoomClaim.First(claim => claim.Spot);
        return new Situation(
            thing,
            thing is null ? RoomClaim.First(claim => claim.Task) : known.Task,
            FreeArea.Measure(Positioner),
            new Vector3(Screen.Size, Orbit.FactorInUse),
            GenderController.instance.getGender(),
            IsArranging || framesSinceLoading <= FramesToTakeOff);
    }

    // A press on the body stops it for good.
    private void FollowHand(FreeArea room)
    {
        if (hand.HoldsBody && !Lens.IsAt(goal))
        {
            Lens.Stop();
            goal = Lens.Place;
            standing = Standing.Of(goal, room, isFresh: false);
        }

        isExplored |= hand.MovesBody;

        // A tap leaves the body as it was.
        standing = standing with { IsFresh = standing.IsFresh && !(hand.MovesBody && Left.HasPoseChanged) };
    }

    private void ChooseGoal(Situation now)
    {
        Left.Leave();
        isViewNew |= ViewManager.instance.CurrentlyLoadingView();
        var change = new Change(known, now);

        // Also on the way to something else: the old spot means nothing there. Nor does one where nothing was met.
        tappedSpot = isViewNew || now.Thing is null ? null : change.IsThingNew ? SpotUnder(hand.JustPressedAt) : tappedSpot;
        if (now.IsCameraMoving)
        {
            // What it flies to is its target.
            goal = now.Room.Corner is null || isViewNew ? goal with { Target = now.Room.Rect.Center } : goal;
            return;
        }

        if (isViewNew)
        {
            RecallView(now.Room);
        }

        if (change.IsThingNew && ARModeController.instance is { arModeOn: true } ar)
        {
            LetRoomShow(now.Thing as SceneObject, ar.GetARBodyCamera());
        }

        Standing? remembered = Remembered(change);
        (Standing start, Hold hold) = Held(change, remembered);
        tappedSpot ??= now.Thing is null ? null : remembered?.Spot;

        // In a quiz the selection is a guess, and no reason to frame another picture. Nor is what was selected last in a saved view.
        leftSelected = isViewNew ? (opened.Place is null ? null : now.Thing) : change.IsThingNew || known.IsCameraMoving ? null : leftSelected;
        bool isAside = hold == Hold.Nothing && (leftSelected is not null || RoomClaim.First(claim => claim.Task) is not null);
        var asked = Asked.Measure(hold, isAside ? null : now.Thing, tappedSpot, Lens.Place);
        goal = start.Goal ?? BodyPlace.For(asked, now.Room, MustStay(asked, start, now) ? goal : start.In(now.Room));
        standing = hold == Hold.Picture ? start with { Goal = null } : Standing.Of(goal, now.Room, isFresh: true);

        // Also one that was explored before, and only stands elsewhere because it has another room now, or to which undo has led back.
        isExplored = now.Thing is not null || remembered is not null || (isExplored && !isViewNew);
        isViewNew = hasComeBack = false;
    }

    /// <summary>Where the body stood when the same was looked at before. The first rule that holds decides.</summary>
    private Standing? Remembered(Change change)
    {
        Situation now = change.Now;
        if (isViewNew)
        {
            return opened.In(now.Room, isThingSelected: now.Thing is not null);
        }

        if (change.IsTaskNew)
        {
            return null;
        }

        // It had made way so far down that it has to come back, however the camera has been turned meanwhile.
        if (change.IsLetGo && now.Room.IsUpright)
        {
            return Left.Find(now.Asked, now.Walls, isSamePose: false);
        }

        // Not for a tap, under which the body stays.
        if (hasComeBack || change.IsPictureNew || (change.IsThingNew && hand.JustPressedAt is null))
        {
            return Left.Find(now.Asked, now.Walls);
        }

        // Hidden menus are back, for instance. What was arranged before may have been smaller than what is drawn now.
        return change.IsThingNew ? null : Left.Find(now.Asked, now.Walls, isSameRoom: true) ?? AsOpened(now.Room);
    }

    /// <summary>From where the body is to make way, and what must stay as it is. The first rule that holds decides.</summary>
    private (Standing Start, Hold Hold) Held(Change change, Standing? remembered)
    {
        if (remembered is { } left)
        {
            return (left, Hold.Picture);
        }

        // Nobody holds on to a picture that has come by itself.
        if (isViewNew || change.IsPictureNew || change.IsTaskNew || change.IsRoomOfExhibitNew
            || (standing.IsFresh && (!change.IsThingNew || IsLandmarkOfView(change.Now.Thing))))
        {
            return (standing, Hold.Nothing);
        }

        if (!change.IsThingNew)
        {
            return (standing, Hold.Picture);
        }

        // Both a tap and Find shut the tray, for which the body had moved aside. It stays under the finger that has tapped it.
        var here = Standing.Of(goal, tappedSpot is null ? known.Room : change.Now.Room, isFresh: false);

        // The box pushes the body half out of the window, where nobody would look for it once the box has gone.
        return (here, change.IsLetGo && change.Now.Room.IsUprightPhone ? Hold.Size : Hold.Picture);
    }

    /// <summary>Whether what is asked for can only show from where the body is already, or shows from everywhere.</summary>
    private bool MustStay(Asked asked, Standing start, Situation now)
    {
        // What the camera is inside of shows everywhere, so a box that goes or comes hides no more or less of it.
        if ((asked.Spot ?? asked.Thing) is not { } thing)
        {
            return now.Thing is not null && start == standing;
        }

        // Beside the tray it may only show where it is already.
        bool Shows(BodyPlace at) => at.Showing(thing).Overlaps(now.Room.Between);
        return !isViewNew && Shows(goal) && !Shows(start.In(now.Room));
    }

    // No lens can move what a real camera sees, so there the box makes way for the body.
    private void LetRoomShow(SceneObject? thing, Camera camera)
    {
        var box = Rect.Between(Screen.Size - new Vector2(InfoBox.Width, FreeArea.UsualBoxHeight) * ScalingManager.ScaleFactor, Screen.Size);
        if (thing is not null && Framing.BoundsOf([thing]) is { } bounds && camera.Outline(bounds)?.Overlaps(box) == true)
        {
            Positioner.ClearTheMiddle();
        }
    }

    // One that was searched for is selected when its view stands.
    private bool IsLandmarkOfView(object? thing) => thing is string && tappedSpot is null;

    // One that was left from close by on an upright phone would open on its side with the camera within the body.
    private void RecallView(FreeArea room)
    {
        opened = isReset ? NotedPlace.Prepared : NotedPlace.Current;
        isReset = false;
        if (room is { IsOnPhone: true, IsUpright: false } && opened.Place is { Z: > 0 and < 1 and var formerShape })
        {
            Orbit.StayBeforeModel(change: formerShape);
        }
    }

    // The box takes the height of what is selected only after the view stands.
    private Standing? AsOpened(FreeArea room) =>
        leftSelected is not null && standing.IsFresh && opened.In(room, isThingSelected: true) is { Goal: not null } place ? place : null;

    private static Vector3? SpotUnder(Vector2? pixel) =>
        pixel is { } at ? Orbit.mainCamera.ScreenToWorldPoint(new Vector3(at, Orbit.DistanceFromPivot)) : null;

    // The active view notes each step, so what it says by now is where the body stood a moment ago.
    private void StandAsOpened()
    {
        isViewNew = isReset = true;
        StartRoutine(ViewNavigationController.WaitToUpdateViewNavigatorData());
    }
}
