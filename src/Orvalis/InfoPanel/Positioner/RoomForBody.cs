using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.InfoPanel;

/// <summary>
/// Has the camera's own moves end in the middle of the free area, and brings a selection out from behind the info box.
/// Otherwise the body stays under the pointer. It shifts the lens, so no pose, undo step or saved view changes.
/// </summary>
public sealed partial class RoomForBody : Component
{
    private const float GlideSeconds = 0.6f;

    /// <summary>The info box of a turned phone takes its new height after the window has taken its own.</summary>
    private const float SecondsToTurn = 0.5f;

    /// <summary>Well past a double click.</summary>
    private const float Patience = 0.45f;

    /// <summary>So much of a selection may stay behind the box.</summary>
    private const float BearableShare = 0.4f, BearableShareUnderGrowingBox = 0.05f;

    /// <summary>A view that begins with a flight has loaded this long before.</summary>
    private const int FramesToTakeOff = 2;

    /// <summary>Of its height. A standing body is wider, even with its arms at its sides.</summary>
    private const float SlimWidth = 0.3f;

    /// <summary>In pixels a frame: a mouse that trembles is at rest.</summary>
    private const float Tremor = 1.5f;

    /// <summary>Of the window's height: so much around a tapped spot is kept in sight.</summary>
    private const float SpotReach = 0.02f;

    /// <summary>Of the box beside an exhibit while a piece is selected, in canvas units.</summary>
    private const float UsualBoxHeight = 540;

    /// <summary>Of the window. A narrower strip beside a card would not hold the body.</summary>
    private const float LeastShareBesideCard = 0.2f;

    /// <summary>What a card in the upper half of an upright phone takes, with a label under it.</summary>
    private const float CardAndLabelHeight = 760;

    private static readonly AnimatedProperty<RoomForBody> ShiftX = ShiftAlong(0), ShiftY = ShiftAlong(1);

    private static readonly AnimatedProperty<RoomForBody> Spread =
        new(_ => Orbit.LensSpread, (_, value) => Orbit.LensSpread = value);

    private (SceneObject? Selection, FreeArea Area, bool IsCameraMoving, float BoxHeight) judged;
    private Vector2 goal;
    private float spread = 1;
    private (Vector2 Shift, float Spread) glideGoal;
    private Vector2 screenSize;
    private float turnEnd;
    private float quietSeconds;

    /// <summary>From where the camera aims to where all of the view shows; none once the camera has gone to a selection.</summary>
    private Vector2 wayIn;

    private Vector2? pressedAt;
    private object? knownSpot;

    /// <summary>Where a selected spot was tapped. It is only paint and has no box of its own.</summary>
    private Vector3? tappedSpot;

    /// <summary>The body has moved for this selection, and moves on while the box still grows over it.</summary>
    private SceneObject? madeWayFor;

    /// <summary>Measured as the body is given its place. A card that is opened or dragged later moves nothing.</summary>
    private Rect? besideCard;

    private Vector2 exhibitAside;
    private bool isSlim;
    private bool isViewNew;
    private int framesSinceLoading;
    private bool isViewUntouched;

    /// <summary>Since the scene was last pressed with nothing selected.</summary>
    private bool hasHadSelection;

    private object? knownTask;
    private bool isHandOnInterface;
    private bool hasPictureTaken;

    static RoomForBody() => World.Cleared += () => onShift = null;

    /// <summary>The picture of the body has moved, though the camera has not.</summary>
    public static event Action? onShift;

    public required InfoBoxPositioner Positioner { get; init; }

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    private static bool IsPressing =>
        InputState.Touches.Count > 0
        || InputState.IsHeld(MouseButton.Left) || InputState.IsHeld(MouseButton.Right) || InputState.IsHeld(MouseButton.Middle);

    private static Rect? Card => RoomClaim.First(claim => claim.Card);

    private static SceneObject? Exhibit => RoomClaim.First(claim => claim.Exhibit);

    private static float ComingBoxHeight => RoomClaim.Most(claim => claim.ComingBoxHeight);

    // Also a view that is loading, and the camera's own moves.
    private static bool IsArranging => CameraFunctions.instance.animating || ViewManager.instance.CurrentlyLoadingView()
        || RoomClaim.Any(claim => claim.IsArranging);

    private static Vector2 Shift
    {
        get => Orbit.mainCamera.LensShift;
        set
        {
            Orbit.mainCamera.LensShift = Orbit.glassBodyCamera.LensShift = value;
            onShift?.Invoke();
        }
    }

    // As it is with a selection, so that the exhibit does not move at every click; tools make it taller still.
    private float BoxHeightAtExhibit => Exhibit is null ? 0
        : InfoBox.LiesOverBody && Card?.Center.Y > Screen.Height / 2f ? CardAndLabelHeight
        : RoomClaim.Any(claim => claim.HasToolsInBox) ? MathF.Max(UsualBoxHeight, Positioner.tab.Height)
        : UsualBoxHeight;

    private float BoxHeight => MathF.Max(ComingBoxHeight, Positioner.tab.Height);

    private ClipPlayer Glide => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>Ends when the view that is being launched stands, and the info box has slid in and taken its height.</summary>
    public static IEnumerator WaitForArrival()
    {
        yield return Wait.While(() => IsArranging);
        yield return Wait.Seconds(GlideSeconds);
    }

    protected override void OnCreate() => HistoryManager.instance.onHistoryRefreshed += StandAsOpened;

    protected override void OnAfterUpdate()
    {
        if (RoomClaim.Any(claim => claim.NeedsMiddle))
        {
            Glide.Stop();
            (Shift, Orbit.LensSpread, hasPictureTaken) = (Vector2.Zero, 1, true);
            return;
        }

        WatchHand();
        WatchSpot();

        framesSinceLoading = ViewManager.instance.CurrentlyLoadingView() ? 0 : framesSinceLoading + 1;
        bool isCameraMoving = IsArranging || framesSinceLoading <= FramesToTakeOff;
        isSlim = isViewNew && !isCameraMoving ? IsSomethingSlimShowing() : isSlim;
        FreeArea area = MeasureFreeArea(isCameraMoving);
        if (IsPressing && !isHandOnInterface && !isCameraMoving)
        {
            Glide.Stop();
            (goal, spread) = (Shift, Orbit.LensSpread);
        }

        // The press that ends here may have changed the selection.
        ChooseGoal(area, isCameraMoving);

        if (screenSize != Screen.Size || hasPictureTaken)
        {
            (screenSize, hasPictureTaken) = (Screen.Size, false);
            Glide.Stop();
            (Shift, Orbit.LensSpread) = (goal, spread);
        }
        else if ((goal, spread) != (Glide.IsPlaying ? glideGoal : (Shift, Orbit.LensSpread)) && MayGlide(isCameraMoving))
        {
            glideGoal = (goal, spread);
            Glide.EaseTo(this, ShiftX, goal.X, GlideSeconds);
            Glide.EaseTo(this, ShiftY, goal.Y, GlideSeconds);
            Glide.EaseTo(this, Spread, spread, GlideSeconds);
            Glide.Play();
        }
    }

    private static AnimatedProperty<RoomForBody> ShiftAlong(int axis) =>
        new(_ => Shift[axis], (_, value) => Shift = Shift.WithElement(axis, value));

    private static Rect? OnScreen(SceneObject? selection) =>
        selection is not null && Framing.BoundsOf([selection]) is { } box ? Framing.OnScreen(box) : null;

    private static Rect? AroundOnScreen(Vector3? place)
    {
        var reach = new Vector2(SpotReach * Screen.Height);
        return place is { } point && Orbit.mainCamera.WorldToScreenPoint(point).AsVector2() is var at
            ? Rect.Between(at - reach, at + reach)
            : null;
    }

    private static Rect Moved(Rect rect, Vector2 way) => Rect.Between(rect.Min + way, rect.Max + way);

    private static Rect Scaled(Rect rect, Vector2 centre, float factor) =>
        Rect.Between(centre + (rect.Min - centre) * factor, centre + (rect.Max - centre) * factor);

    private static Vector2 MiddleOf(FreeArea area) =>
        Vector2.Round(area.Rect.Center - Orbit.mainCamera.Viewport.Center * Screen.Size);

    private static bool IsSomethingSlimShowing()
    {
        using var rest = BodyAtRest.Begin();
        return !InfoBox.LiesOverBody && OnScreen(KestruneSceneManager.instance.GetLatestSceneParent()?.Owner) is { } all
            && all.Width < SlimWidth * all.Height;
    }

    private void WatchHand()
    {
        bool hasMoved = InputState.PointerDelta.Length() > Tremor || InputState.Wheel != default;
        if (InputState.Touches.Count > 0)
        {
            isHandOnInterface = InputState.Touches.All(touch => Pointers.IsOverInterface(touch.Id));
        }
        else if (hasMoved || IsPressing)
        {
            isHandOnInterface = Pointers.IsOverInterface();
        }

        isViewUntouched &= isHandOnInterface || !(IsPressing || InputState.Wheel != default);
        hasHadSelection &= judged.Selection is not null || isHandOnInterface || !IsPressing;
        pressedAt = IsPressing && !isHandOnInterface ? Controls.CurrentInputPostion() : pressedAt;
        quietSeconds = IsPressing || (hasMoved && !isHandOnInterface) ? 0 : quietSeconds + Clock.FrameTime;
    }

    private void WatchSpot()
    {
        object? spot = RoomClaim.First(claim => claim.Spot);
        if (!Equals(spot, knownSpot))
        {
            bool isTapped = spot is not null && quietSeconds < Patience && !isHandOnInterface;
            tappedSpot = isTapped && pressedAt is { } at
                ? Orbit.mainCamera.ScreenToWorldPoint(new Vector3(at, Orbit.DistanceFromPivot))
                : null;
            knownSpot = spot;
        }
    }

    private FreeArea MeasureFreeArea(bool isCameraMoving)
    {
        if (Positioner.currentState is InfoBoxPositionerHideMenuState)
        {
            return new FreeArea(Rect.Between(Orbit.mainCamera.Viewport.Min * Screen.Size, Screen.Size), null);
        }

        float scale = ScalingManager.ScaleFactor;
        float left = InfoBox.LiesOverBody ? 0 : RoomClaim.Most(claim => claim.LeftPanel);
        float panel = Orbit.mainCamera.Viewport.X * Screen.Width;
        var between = Rect.Between(
            new Vector2(MathF.Max(left * scale, panel), InfoBoxMargins.Bottom * scale),
            Screen.Size - new Vector2(InfoBoxMargins.Right, InfoBoxMargins.Top) * scale);

        // Beside a panel that splits the window, the strip that the box leaves would be too narrow.
        bool isBoxInTheWay = Positioner.currentState is InfoBoxPositionerOpenedState && panel == 0;
        Vector2 reach = new Vector2(InfoBox.Width - Positioner.RestingX, InfoBoxMargins.Top + BoxHeight) * scale;
        var area = isBoxInTheWay
            ? new FreeArea(between, Rect.Between(Screen.Size - reach, Screen.Size), IsSlim: isSlim)
            : new FreeArea(between, null);
        besideCard = Card is null || isCameraMoving || isViewNew || screenSize != Screen.Size ? BesideCard(area) : besideCard;
        return area with { BesideCard = besideCard };
    }

    // The larger of the strips that a card leaves: at its left or right, on an upright phone below or above it.
    private static Rect? BesideCard(FreeArea area)
    {
        if (!UniversalAppMaster.IsIPhone() || Card is not { } card)
        {
            return null;
        }

        int side = InfoBox.LiesOverBody ? 1 : 0;
        (Rect all, Rect room) = (area.Between, area.Rect);
        float start = side == 0 ? MathF.Max(room.X, RoomClaim.Most(claim => claim.LeftHandle)) : room.Y;
        float before = card.Min[side] - start, after = room.Max[side] - card.Max[side];
        return MathF.Max(before, after) < LeastShareBesideCard * all.Size[side] ? null
            : before >= after ? Rect.Between(all.Min.WithElement(side, start), all.Max.WithElement(side, card.Min[side]))
            : Rect.Between(all.Min.WithElement(side, card.Max[side]), all.Max);
    }

    // Only when the selection, the box or the view has changed: whoever turns the selection behind the box means to.
    private void ChooseGoal(FreeArea area, bool isCameraMoving)
    {
        SceneObject? selection = SelectionFunctions.instance.LastSelectedObject;
        isViewUntouched &= selection is null;
        hasHadSelection |= selection is not null;
        bool isTurnedInFlight = isCameraMoving && screenSize != Screen.Size;
        isViewNew |= ViewManager.instance.CurrentlyLoadingView() || isTurnedInFlight || IsToBeFramedAnew(area, selection);
        turnEnd = screenSize != Screen.Size && UniversalAppMaster.IsIPhone() ? Clock.Time + SecondsToTurn : turnEnd;
        bool isTurned = screenSize != Screen.Size || (area != judged.Area && Clock.Time < turnEnd);
        if (judged == (selection, area, isCameraMoving, BoxHeightAtExhibit) && !isTurned
            && (isCameraMoving || !isViewNew))
        {
            return;
        }

        using var rest = BodyAtRest.Begin();
        if (isCameraMoving || judged.IsCameraMoving || area.Between != judged.Area.Between || isTurned
            || judged.BoxHeight != BoxHeightAtExhibit || isViewNew || HasNoNeedToMakeWay(selection))
        {
            goal = MiddleOf(area);
            Vector2? noted = isViewNew ? NotedPlace(area.BesideCard is null || InfoBox.LiesOverBody ? 0.2f : LeastStretch) : null;
            if (!isCameraMoving && (isViewNew || isTurned))
            {
                float? kept = isViewNew ? NotedSpread : null;
                isViewUntouched = isViewNew ? kept is null && noted is null && selection is null : isViewUntouched;
                Fit(area, kept, isPlaceNoted: noted is not null, selection);
                isViewNew = false;
            }

            exhibitAside = isCameraMoving && Exhibit is not null ? exhibitAside : WayForExhibit(area);
            wayIn = isCameraMoving && selection is not null ? Vector2.Zero : wayIn;
            goal = noted ?? goal + exhibitAside + wayIn;
        }
        else
        {
            BringBackWhatWasPushedOut(area, selection);
        }

        judged = (selection, area, isCameraMoving, BoxHeightAtExhibit);
        bool isBoxGrowing = ComingBoxHeight > 0 || (selection is not null && selection == madeWayFor);
        if (!isCameraMoving && (OnScreen(selection) ?? AroundOnScreen(tappedSpot)) is { } now
            && area.HiddenShare(OnArrival(now)) > (isBoxGrowing ? BearableShareUnderGrowingBox : BearableShare))
        {
            madeWayFor = selection;
            Vector2 clear = Vector2.Round(goal + area.WayOut(OnArrival(now)));

            // For what lies mostly outside the window all the same, the rest of the body must not leave it.
            goal = area.Between.Contains(OnArrival(now).Center) ? clear : Vector2.Max(clear, MiddleOf(area));
        }
    }

    // On an upright phone the box pushes the body half out of the window, where nobody would look for it once the box has gone.
    private bool HasNoNeedToMakeWay(SceneObject? selection) =>
        InfoBox.LiesOverBody && selection is null && hasHadSelection;

    // An undo may lead back to a structure that had to leave the window for the next one's sake.
    private void BringBackWhatWasPushedOut(FreeArea area, SceneObject? selection)
    {
        Vector2 middle = MiddleOf(area) + exhibitAside;
        if (OnScreen(selection) is { } now
            && !Moved(now, goal - Shift).Overlaps(area.Between) && Moved(now, middle - Shift).Overlaps(area.Between))
        {
            goal = middle;
        }
    }

    // On an upright phone only. Over a view that nobody has begun to explore there is no spot to keep, and the next task may
    // ask for what the last selection has pushed out of the window.
    private bool IsToBeFramedAnew(FreeArea area, SceneObject? selection)
    {
        if (!InfoBox.LiesOverBody || selection is not null)
        {
            return false;
        }

        object? task = RoomClaim.First(claim => claim.Task);
        bool isTaskNew = task is not null && task != knownTask;
        knownTask = task;
        return isTaskNew || (isViewUntouched && area.IsBelowPanel != judged.Area.IsBelowPanel);
    }

    // Where something will show that shows there now, once the lens has moved and spread as it is to.
    private Rect OnArrival(Rect now) =>
        Scaled(Moved(now, goal - Shift), Orbit.mainCamera.Viewport.Center * Screen.Size + goal, Orbit.LensSpread / spread);

    private Vector2 WayForExhibit(FreeArea area) =>
        (Orbit.mainCamera.Viewport.X > 0 || InfoBox.LiesOverBody) && Positioner.currentState is InfoBoxPositionerOpenedState
        && OnScreen(Exhibit) is { } exhibit
            ? Vector2.Round(area.WayOutOfCorner(
                Moved(exhibit, goal - Shift), new Vector2(InfoBox.Width, BoxHeightAtExhibit) * ScalingManager.ScaleFactor))
            : Vector2.Zero;

    // A glide that started anew in each frame of a growing box would never get going.
    private bool MayGlide(bool isCameraMoving) =>
        !Positioner.dragControl.IsDragging() && !(Glide.IsPlaying && Glide.Time < GlideSeconds / 2)
        && (isCameraMoving || quietSeconds >= Patience);
}
