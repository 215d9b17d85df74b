using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Search;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.InfoPanel;

/// <summary>
/// Has the camera's own moves end in the middle of the free area, and brings a selection out from behind the info box.
/// Otherwise the body stays under the pointer. It shifts the lens, so no pose, undo step or saved view changes.
/// </summary>
public sealed class RoomForBody : Component
{
    /// <summary>In a view's custom data: the shift in heights of the window, and that window's shape.</summary>
    private const string PlaceKey = "bodyPlace";

    /// <summary>Likewise, once someone has explored the view: the lens of an upright phone, and that window's shape.</summary>
    private const string SpreadKey = "bodySpread";

    private const float MostSpread = 4;

    private const float GlideSeconds = 0.6f;

    /// <summary>From here on a window counts as one of another shape.</summary>
    private const float LeastStretch = 0.02f;

    /// <summary>Well past a double click.</summary>
    private const float Patience = 0.45f;

    /// <summary>So much of a selection may stay behind the box.</summary>
    private const float BearableShare = 0.4f, BearableShareInQuiz = 0.05f;

    /// <summary>In pixels a frame: a mouse that trembles is at rest.</summary>
    private const float Tremor = 1.5f;

    /// <summary>Of the window's height: so much around a tap on a landmark is kept in sight.</summary>
    private const float LandmarkReach = 0.02f;

    /// <summary>Of the box beside a slice while a piece is selected, in canvas units.</summary>
    private const float UsualBoxHeight = 540;

    /// <summary>Of the box with a quiz's verdict on an answer, without the little that fits beside the top of a head.</summary>
    private const float VerdictHeight = 470;

    /// <summary>Of the window's width. A narrower strip at the left of a note would not hold the body.</summary>
    private const float LeastShareBesideNote = 0.2f;

    /// <summary>What a note in the upper half of an upright phone takes, with a label under it.</summary>
    private const float NoteAndLabelHeight = 760;

    private static readonly AnimatedProperty<RoomForBody> ShiftX = ShiftAlong(0), ShiftY = ShiftAlong(1);

    private static readonly AnimatedProperty<RoomForBody> Spread =
        new(_ => Orbit.LensSpread, (_, value) => Orbit.LensSpread = value);

    private (SceneObject? Selection, FreeArea Area, bool IsCameraMoving, float BoxHeight) judged;
    private Vector2 goal;
    private float spread = 1;
    private (Vector2 Shift, float Spread) glideGoal;
    private Vector2 screenSize;
    private float quietSeconds;
    private Vector2 wayIn;

    private Vector2? pressedAt;
    private int knownLandmark = -1;

    /// <summary>Where the selected landmark was tapped. It is only paint and has no box of its own.</summary>
    private Vector3? tappedLandmark;

    private Vector2 sliceAside;
    private bool isViewNew;
    private bool isViewUntouched;
    private QuizQuestionJSON? knownQuestion;
    private bool isHandOnInterface;
    private bool hasPictureTaken;

    public required InfoBoxPositioner Positioner { get; init; }

    /// <summary>Whether the labels and notes of the active view were laid out in a window of another shape.</summary>
    public static bool WasArrangedInAnotherShape => Noted is { } place && Stretch(place) > LeastStretch;

    private static Vector3? Noted =>
        ViewManager.instance.GetCurrentActiveView() is { } view
        && Numbers.TryParse(view.GetStringValue(PlaceKey).Split('|'), out Vector3 place) ? place : null;

    /// <summary>None in a window of another shape. The number may come from a stranger's link.</summary>
    private static float? NotedSpread =>
        ViewManager.instance.GetCurrentActiveView() is { } view
        && Numbers.TryParse(view.GetStringValue(SpreadKey).Split('|'), out Vector3 noted)
        && noted.X is >= 1 and < MostSpread && Stretch(noted) < LeastStretch ? noted.X : null;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    private static bool IsPressing =>
        InputState.Touches.Count > 0
        || InputState.IsHeld(MouseButton.Left) || InputState.IsHeld(MouseButton.Right) || InputState.IsHeld(MouseButton.Middle);

    // On an upright phone the box grows with a quiz's verdict, which must not cover what it speaks of.
    private static bool IsVerdictOverBody => InfoBox.LiesOverBody && QuizManager.Instance.GetCurrentQuestion() is not null;

    private static Vector2 Shift
    {
        get => Orbit.mainCamera.LensShift;
        set
        {
            Orbit.mainCamera.LensShift = Orbit.glassBodyCamera.LensShift = value;
            StructureTagManager.instance?.UpdateAllTags();
        }
    }

    // As it is with a selection, so that the slice does not move at every click; the drawing tools make it taller still.
    private float BoxHeightAtSlice => CrossSectionController.instance is null ? 0
        : InfoBox.LiesOverBody && NotepadManager.instance?.NoteOnScreen?.Center.Y > Screen.Height / 2f ? NoteAndLabelHeight
        : DrawManager.Instance.IsInEditMode() ? MathF.Max(UsualBoxHeight, Positioner.tab.Height)
        : UsualBoxHeight;

    private float BoxHeight => MathF.Max(IsVerdictOverBody ? VerdictHeight : 0, Positioner.tab.Height);

    private ClipPlayer Glide => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>Labels and notes lie on the screen, so a view that has some must open with the body where it is now.</summary>
    public static void NotePlace(QuickviewJSON view, bool isAnnotated)
    {
        if (InfoBox.instance?.Owner.GetAllInChildren<RoomForBody>() is not [var room, ..])
        {
            return;
        }

        if (InfoBox.LiesOverBody && !view.IsQuiz() && !room.isViewNew && !room.isViewUntouched)
        {
            view.AddCustomDataKeyVal(SpreadKey, Numbers.Format(new Vector3(room.spread, 0, (float)Screen.Width / Screen.Height)));
        }

        if (isAnnotated)
        {
            // A slice is stored while it is still on its way to its place.
            if (!room.isViewNew)
            {
                view.AddCustomDataKeyVal(PlaceKey, Numbers.Format(new Vector3(room.goal, Screen.Width) / Screen.Height));
            }
        }
        else if (view.ContainsSettingField(PlaceKey))
        {
            view.RemoveCustomDataKey(PlaceKey);
        }
    }

    /// <summary>Ends when the view that is being launched stands, and the info box has slid in and taken its height.</summary>
    public static IEnumerator WaitForArrival()
    {
        yield return Wait.While(() => ViewManager.instance.CurrentlyLoadingView()
            || CrossSectionController.instance is { IsChangingSlice: true } || CameraFunctions.instance.animating);
        yield return Wait.Seconds(GlideSeconds);
    }

    protected override void OnAfterUpdate()
    {
        // A thumbnail is cut from the middle of the window.
        if (ShareableContentManager.instance.IsTakingScreenshot)
        {
            Glide.Stop();
            (Shift, Orbit.LensSpread, hasPictureTaken) = (Vector2.Zero, 1, true);
            return;
        }

        WatchHand();
        WatchLandmark();
        FreeArea area = MeasureFreeArea();
        bool isCameraMoving = CameraFunctions.instance.animating || ViewManager.instance.CurrentlyLoadingView()
            || CrossSectionController.instance is { m_isAnimating: true };
        ChooseGoal(area, isCameraMoving);

        if (screenSize != Screen.Size || hasPictureTaken)
        {
            (screenSize, hasPictureTaken) = (Screen.Size, false);
            Glide.Stop();
            (Shift, Orbit.LensSpread) = (goal, spread);
        }
        else if (IsPressing && !isHandOnInterface && !isCameraMoving)
        {
            Glide.Stop();
            (goal, spread) = (Shift, Orbit.LensSpread);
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
        var reach = new Vector2(LandmarkReach * Screen.Height);
        return place is { } point && Orbit.mainCamera.WorldToScreenPoint(point).AsVector2() is var at
            ? Rect.Between(at - reach, at + reach)
            : null;
    }

    /// <summary>None in a window of another shape. The numbers may come from a stranger's link.</summary>
    private static Vector2? NotedPlace(float mostStretch) =>
        Noted is { } place && Stretch(place) < mostStretch && MathF.Abs(place.X) < place.Z / 2 && MathF.Abs(place.Y) < 0.5f
            ? Vector2.Round(place.AsVector2() * Screen.Height)
            : null;

    private static float Stretch(Vector3 place) => MathF.Abs(place.Z * Screen.Height / Screen.Width - 1);

    private static Rect Moved(Rect rect, Vector2 way) => Rect.Between(rect.Min + way, rect.Max + way);

    private static Rect Scaled(Rect rect, Vector2 centre, float factor) =>
        Rect.Between(centre + (rect.Min - centre) * factor, centre + (rect.Max - centre) * factor);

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
        pressedAt = IsPressing && !isHandOnInterface ? Controls.CurrentInputPostion() : pressedAt;
        quietSeconds = IsPressing || (hasMoved && !isHandOnInterface) ? 0 : quietSeconds + Clock.FrameTime;
    }

    private void WatchLandmark()
    {
        int landmark = GenericLandmarkManager.instance.currentLandmarkID;
        if (landmark != knownLandmark)
        {
            bool isTapped = landmark >= 0 && quietSeconds < Patience && !isHandOnInterface;
            tappedLandmark = isTapped && pressedAt is { } at
                ? Orbit.mainCamera.ScreenToWorldPoint(new Vector3(at, Orbit.DistanceFromPivot))
                : null;
            knownLandmark = landmark;
        }
    }

    private FreeArea MeasureFreeArea()
    {
        if (Positioner.currentState is InfoBoxPositionerHideMenuState)
        {
            return new FreeArea(Rect.Between(Orbit.mainCamera.Viewport.Min * Screen.Size, Screen.Size), null);
        }

        float scale = ScalingManager.ScaleFactor;
        float tray = !InfoBox.LiesOverBody && SystemsTray.instance.IsOpen() ? SystemsTray.instance.Owner.Rect.Width : 0;
        float panel = Orbit.mainCamera.Viewport.X * Screen.Width;
        var between = Rect.Between(
            new Vector2(MathF.Max(tray * scale, panel), InfoBoxMargins.Bottom * scale),
            Screen.Size - new Vector2(InfoBoxMargins.Right, InfoBoxMargins.Top) * scale);

        float noteTop = InfoBox.LiesOverBody && NotepadManager.instance?.NoteOnScreen is { } note
            && note.Center.Y < Screen.Height / 2f ? note.Max.Y : 0;

        // Beside the panel of a cross section, the strip that the box leaves would be too narrow for the slice.
        if (Positioner.currentState is not InfoBoxPositionerOpenedState || panel > 0)
        {
            return new FreeArea(between, null, noteTop, BesideNote(between));
        }

        Vector2 reach = new Vector2(InfoBox.Width - Positioner.RestingX, InfoBoxMargins.Top + BoxHeight) * scale;
        return new FreeArea(between, Rect.Between(Screen.Size - reach, Screen.Size), noteTop, BesideNote(between));
    }

    private static Rect? BesideNote(Rect between)
    {
        if (!UniversalAppMaster.IsIPhone() || InfoBox.LiesOverBody || NotepadManager.instance?.NoteOnScreen is not { } note)
        {
            return null;
        }

        float left = MathF.Max(between.X, SystemsTray.instance.tab.Rect.ScreenRect.Max.X);
        return note.X - left < LeastShareBesideNote * between.Width
            ? null
            : Rect.Between(between.Min with { X = left }, between.Max with { X = note.X });
    }

    // Only when the selection, the box or the view has changed: whoever turns the selection behind the box means to.
    private void ChooseGoal(FreeArea area, bool isCameraMoving)
    {
        SceneObject? selection = SelectionFunctions.instance.LastSelectedObject;
        isViewNew |= ViewManager.instance.CurrentlyLoadingView() || IsToBeFramedAnew(area, selection);
        if (judged == (selection, area, isCameraMoving, BoxHeightAtSlice) && screenSize == Screen.Size
            && (isCameraMoving || !isViewNew))
        {
            return;
        }

        using var rest = BodyAtRest.Begin();
        if (isCameraMoving || judged.IsCameraMoving || area.Between != judged.Area.Between || screenSize != Screen.Size
            || judged.BoxHeight != BoxHeightAtSlice || isViewNew)
        {
            goal = Vector2.Round(area.Rect.Center - Orbit.mainCamera.Viewport.Center * Screen.Size);
            Vector2? noted = isViewNew ? NotedPlace(area.BesideNote is null ? 0.2f : LeastStretch) : null;
            if (!isCameraMoving && (isViewNew || screenSize != Screen.Size))
            {
                float? kept = isViewNew ? NotedSpread : null;
                isViewUntouched = isViewNew ? kept is null : isViewUntouched;
                (wayIn, isViewNew) = (FitWholeView(area, kept, mayShrink: selection is null && noted is null), false);
            }

            sliceAside = isCameraMoving && CrossSectionController.instance is not null ? sliceAside : WayForSlice(area);
            goal = noted ?? goal + sliceAside + (selection is null ? wayIn : Vector2.Zero);
        }

        judged = (selection, area, isCameraMoving, BoxHeightAtSlice);
        if (!isCameraMoving && (OnScreen(selection) ?? AroundOnScreen(tappedLandmark)) is { } now
            && area.HiddenShare(Moved(now, goal - Shift)) > (IsVerdictOverBody ? BearableShareInQuiz : BearableShare))
        {
            goal = Vector2.Round(goal + area.WayOut(Moved(now, goal - Shift)));
        }
    }

    // On an upright phone only. Over a view that nobody has begun to explore there is no spot to keep, and the next question of
    // a quiz may ask for what the last selection has pushed out of the window.
    private bool IsToBeFramedAnew(FreeArea area, SceneObject? selection)
    {
        if (!InfoBox.LiesOverBody || selection is not null)
        {
            return false;
        }

        QuizQuestionJSON? question = QuizManager.Instance.GetCurrentQuestion();
        bool isQuestionNew = question is not null && question != knownQuestion;
        knownQuestion = question;
        return isQuestionNew || (isViewUntouched && area.IsBelowPanel != judged.Area.IsBelowPanel);
    }

    // An upright phone shows more than a view was framed for: one that aims at the chest would leave room above and cut the feet.
    // Under a box that opens with the view, a whole body must be smaller too.
    private Vector2 FitWholeView(FreeArea area, float? kept, bool mayShrink)
    {
        spread = kept ?? 1;
        if (!InfoBox.LiesOverBody || OnScreen(KestruneSceneManager.instance.GetLatestSceneParent()?.Owner) is not { } all)
        {
            return Vector2.Zero;
        }

        Vector2 target = Orbit.mainCamera.Viewport.Center * Screen.Size + goal;
        Rect usual = Scaled(Moved(all, goal - Shift), target, Orbit.LensSpread);
        spread = kept ?? (mayShrink ? area.TimesTooLarge(usual) : 1);
        return Vector2.Round(area.WayIn(Scaled(usual, target, 1 / spread)));
    }

    private Vector2 WayForSlice(FreeArea area) =>
        (Orbit.mainCamera.Viewport.X > 0 || InfoBox.LiesOverBody) && Positioner.currentState is InfoBoxPositionerOpenedState
        && OnScreen(CrossSectionController.instance?.Slice) is { } slice
            ? Vector2.Round(area.WayOutOfCorner(
                Moved(slice, goal - Shift), new Vector2(InfoBox.Width, BoxHeightAtSlice) * ScalingManager.ScaleFactor))
            : Vector2.Zero;

    // A glide that started anew in each frame of a growing box would never get going.
    private bool MayGlide(bool isCameraMoving) =>
        !Positioner.dragControl.IsDragging() && !(Glide.IsPlaying && Glide.Time < GlideSeconds / 2)
        && (isCameraMoving || quietSeconds >= Patience);
}
