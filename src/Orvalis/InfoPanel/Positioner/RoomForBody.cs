using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// Notices when something new is asked for or the room has changed, has <see cref="BodyPlace"/> decide where the body is to stand, and
/// sends it there.
/// </summary>
public sealed partial class RoomForBody : Component
{
    /// <summary>From head to feet, also where the body lies. What is shorter is a part of it.</summary>
    private const float LeastFigureHeight = 8;

    /// <summary>Of the window's height: so much around a spot is kept in sight.</summary>
    private const float SpotReach = 0.02f;

    /// <summary>
    /// Of the window's shorter side, which takes in as much in every window: so long is at most the box around a view that is framed
    /// whole, and around a structure that fills a wide window once it is found.
    /// </summary>
    private const float LargestView = 1.25f, LargestFind = 2;

    /// <summary>A view that begins with a flight has loaded this long before.</summary>
    private const int FramesToTakeOff = 2;

    private readonly Hand hand = new();
    private readonly PlacesLeft left = new();

    private Situation known;
    private BodyPlace goal = new(default, 1);

    /// <summary>From here the body makes way for what is selected now, and comes back when it need not any more.</summary>
    private Standing standing = new(default, 1, IsFresh: true);

    /// <summary>Where the selection was tapped, at the depth of the camera's target.</summary>
    private Vector3? tappedSpot;

    /// <summary>What the camera was last sent to.</summary>
    private SceneObject? found;

    /// <summary>Somebody has touched the body, or asked for some part of it, since the view was opened.</summary>
    private bool isExplored;

    private bool isViewNew, hasPictureTaken;
    private int framesSinceLoading;

    public required InfoBoxPositioner Positioner { get; init; }

    /// <summary>What the panels leave to the body; nothing before there is an info box.</summary>
    public static FreeArea Free => Room is { } room ? FreeArea.Measure(room.Positioner) : default;

    /// <summary>Where what was tapped shows once the body has made way, in pixels.</summary>
    public static Rect? TappedSpot =>
        Room is { } room && room.Around(room.tappedSpot) is { } spot ? room.goal.Showing(spot) : null;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    // Also a view that is loading, and the camera's own moves.
    private static bool IsArranging => CameraFunctions.instance.animating || ViewManager.instance.CurrentlyLoadingView()
        || RoomClaim.Any(claim => claim.IsArranging);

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
        if (now != known || (isViewNew && !now.IsCameraMoving))
        {
            ChooseGoal(now);
        }
        else if (!now.IsCameraMoving)
        {
            left.Note(now.Asked, now.Walls, standing with { Spot = tappedSpot, Goal = goal });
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
            Screen.Size,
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
        standing = standing with { IsFresh = standing.IsFresh && !(hand.MovesBody && left.HasPoseChanged) };
    }

    private void ChooseGoal(Situation now)
    {
        left.Leave();
        FreeArea room = now.Room;
        isViewNew |= ViewManager.instance.CurrentlyLoadingView();

        // Also on the way to something else: the old spot means nothing there. Nor does one where nothing was met.
        bool isThingNew = !Equals(now.Thing, known.Thing);
        tappedSpot = isViewNew || now.Thing is null ? null : isThingNew ? SpotAt(hand.JustPressedAt) : tappedSpot;
        if (now.IsCameraMoving)
        {
            // What it flies to is its target.
            goal = room.Corner is null || isViewNew ? goal with { Target = room.Rect.Center } : goal;
            return;
        }

        bool isTurned = now.Window != known.Window && room.IsOnPhone;
        if (isThingNew && ARModeController.instance is { arModeOn: true } ar)
        {
            LetRoomShow(now.Thing as SceneObject, ar.GetARBodyCamera());
        }

        // A box that goes or comes, as with hidden menus, leaves an exhibit where somebody is looking at it.
        bool isCornerOther = room.Corner is { } corner && known.Room.Corner is { } former && corner != former;
        bool isNobodyLooking = isViewNew || known.IsCameraMoving || isTurned || !Equals(now.Task, known.Task)
            || isCornerOther || now.IsBeforeCard != known.IsBeforeCard
            || (standing.IsFresh && (!isThingNew || IsLandmarkOfView(now.Thing)));

        Standing held = isThingNew ? Standing.Of(goal, room, isFresh: false) : standing;
        Hold hold = isNobodyLooking ? Hold.Nothing : Hold.Picture;
        if (Remembered(now, isThingNew, isTurned) is { } before)
        {
            (held, hold) = (before, Hold.Picture);
            tappedSpot ??= now.Thing is null ? null : before.Spot;
        }
        else if (isThingNew && now.Thing is null && room.IsUprightPhone && hold == Hold.Picture)
        {
            // The box pushes the body half out of the window, where nobody would look for it once the box has gone.
            hold = Hold.Size;
        }

        found = isViewNew ? now.Thing as SceneObject ?? FoundAsOpened : known.IsCameraMoving ? now.Thing as SceneObject : found;

        // In a quiz the selection is a guess, and no reason to frame another picture.
        bool isGuess = hold == Hold.Nothing && RoomClaim.First(claim => claim.Task) is not null;
        Asked asked = Ask(hold, isGuess ? null : now.Thing);

        // What the camera is inside of shows everywhere, so a box that goes or comes hides no more or less of it.
        bool isInside = held == standing && now.Thing is not null && (asked.Thing ?? asked.Spot) is null;

        // Beside the tray it may only show where it is already.
        BodyPlace place = held.In(room);
        bool Shows(BodyPlace at) => (asked.Spot ?? asked.Thing) is { } thing && at.Showing(thing).Overlaps(room.Between);
        goal = held.Goal ?? BodyPlace.For(asked, room, isInside || (!isViewNew && Shows(goal) && !Shows(place)) ? goal : place);
        standing = hold == Hold.Picture ? held with { Goal = null } : Standing.Of(goal, room, isFresh: true);

        // Also one that was explored before, and only stands elsewhere because it has another room now.
        isExplored = now.Thing is not null || (isViewNew ? hold == Hold.Picture || found is not null : isExplored);
        isViewNew = false;
    }

    // No lens can move what a real camera sees, so there the box makes way for the body.
    private void LetRoomShow(SceneObject? thing, Camera camera)
    {
        var box = Rect.Between(Screen.Size - new Vector2(InfoBox.Width, FreeArea.UsualBoxHeight) * ScalingManager.ScaleFactor, Screen.Size);
        if (thing is not null && Framing.BoundsOf([thing]) is { } bounds && Framing.OnScreen(bounds, camera)?.Overlaps(box) == true)
        {
            Positioner.ClearTheMiddle();
        }
    }

    // One that was searched for is selected when its view stands.
    private bool IsLandmarkOfView(object? thing) => thing is string && tappedSpot is null;

    private Standing? Remembered(Situation now, bool isThingNew, bool isTurned)
    {
        if (isViewNew)
        {
            if (!isReset)
            {
                left.Clear();
            }

            return Opened(now.Room, isThingSelected: now.Thing is not null);
        }

        bool isLetGo = isThingNew && now.Thing is null && now.Room.IsUpright;
        bool hasComeBack = known.IsCameraMoving || isTurned || now.IsBeforeCard != known.IsBeforeCard
            || (isThingNew && hand.JustPressedAt is null);
        return !Equals(now.Task, known.Task) ? null
            : isLetGo ? left.Find(now.Asked, now.Walls, isSamePose: false)
            : hasComeBack ? left.Find(now.Asked, now.Walls)

            // Hidden menus are back, for instance. What was arranged before may have been smaller than what is drawn now.
            : !isThingNew ? left.Find(now.Asked, now.Walls, isSameRoom: true)
            : null;
    }

    private Asked Ask(Hold hold, object? thing)
    {
        using var rest = BodyAtRest.Begin();
        BodyPlace place = Lens.Place;
        Rect? Measured(Rect? seen) => seen is { } rect ? place.Shown(rect) : null;
        Rect? spot = Around(tappedSpot);
        Rect? thingBox = thing switch
        {
            null => null,

            // Who hides what is selected still looks at its place.
            SceneObject structure => Measured(Framing.BoundsOf([structure], alsoHidden: true) is { } shape ? Framing.OnScreen(shape) : null),

            // A landmark is only paint. The camera has been sent to one that was searched for.
            _ => spot ?? Measured(RoomClaim.First(claim => claim.SpotBounds) is { } region ? Framing.OnScreen(region) : null)
                ?? Around(Orbit.Owner.Parent!.PointToWorld(Orbit.PivotPosition)),
        };
        SceneObject? exhibit = RoomClaim.First(claim => claim.Exhibit);
        Bounds? all = (exhibit ?? KestruneSceneManager.instance.GetLatestSceneParent()?.Owner) is { } scene
            ? Framing.BoundsOf([scene])
            : null;
        Rect? view = Measured(all is { } body ? Framing.OnScreen(body) : null);
        Rect? sought = Measured(OnScreen(found.OrNull()));
        return new Asked(hold, view, thingBox, spot)
        {
            IsFigure = all?.Size.Y >= LeastFigureHeight,
            Whole = IsWithin(LargestView, view) ? view : IsWithin(LargestFind, sought) ? sought : null,
            IsExhibit = exhibit is not null,
        };
    }

    private Rect? Around(Vector3? point)
    {
        var reach = new Vector2(SpotReach * Screen.Height);
        return point is { } at && Lens.Place.Shown(Rect.Between(PixelOf(at), PixelOf(at))) is var shown
            ? Rect.Between(shown.Min - reach, shown.Max + reach) : null;
    }

    private static bool IsWithin(float most, Rect? thing) =>
        thing is { Size: var size } && MathF.Max(size.X, size.Y) <= most * MathF.Min(Screen.Width, Screen.Height);

    private static Rect? OnScreen(SceneObject? structure) =>
        structure is not null && Framing.BoundsOf([structure]) is { } box ? Framing.OnScreen(box) : null;

    private Vector3? SpotAt(Vector2? pixel) =>
        pixel is { } at ? Orbit.mainCamera.ScreenToWorldPoint(new Vector3(at, Orbit.DistanceFromPivot)) : null;

    private static Vector2 PixelOf(Vector3 point) => Orbit.mainCamera.WorldToScreenPoint(point).AsVector2();

    /// <summary>What a decision depends on. As long as it stays the same, the body stays where it is.</summary>
    /// <param name="Thing">The selected structure, or the name of a landmark.</param>
    /// <param name="Body">His or hers, which differ in shape.</param>
    private readonly record struct Situation(
        object? Thing, object? Task, FreeArea Room, Vector2 Window, string Body, bool IsCameraMoving)
    {
        /// <summary>On a phone, whether the body has room below or left of a note, and not at its other side. None without one.</summary>
        public bool? IsBeforeCard => Room.BesideCard is { } strip ? strip.Max != Room.Between.Max : null;

        /// <summary>While nothing is selected, the body itself is looked at.</summary>
        public (object Thing, bool? IsBeforeCard) Asked => (Thing ?? Body, IsBeforeCard);

        /// <summary>Without what changes by itself.</summary>
        public FreeArea Walls => Room with { BesideCard = null, Navigation = null, Buttons = [] };

        // Nothing moves for a card that is dragged, unless it changes sides with the body.
        public bool Equals(Situation other) =>
            Equals(Thing, other.Thing) && Equals(Task, other.Task) && Window == other.Window && IsBeforeCard == other.IsBeforeCard
            && Body == other.Body && IsCameraMoving == other.IsCameraMoving && Walls == other.Walls;

        public override int GetHashCode() => HashCode.Combine(Thing, Window);
    }
}
