using Orvalis.Anatomy;
using Orvalis.InfoPanel;
using Orvalis.Overlays;
using Orvalis.Search;

namespace Orvalis.Drawing;

// Where the note may lie, in canvas units from the window's lower left corner.
public partial class NotepadBox
{
    /// <summary>So much of the note may be pushed out at a side.</summary>
    private const float MostOutside = 0.75f;

    /// <summary>Of the free area of a phone.</summary>
    private const float LeastShareForBody = 0.5f;

    /// <summary>Of the free area, for a note with the body and an open info box above it.</summary>
    private const float MostShareBelowBody = 0.4f;

    /// <summary>What the bars left free when the note was last placed; none for a note that is new to this window.</summary>
    private Rect? lastFreeArea;

    /// <summary>Where the note was put, and where it stands while the tray would cover it there.</summary>
    private (Vector2 Home, Vector2 Aside) besideTray;

    private float openTray;

    /// <summary>As the tray opened.</summary>
    private SceneObject? selectedBefore;

    private static Vector2 ScreenSize => new(ScalingManager.ScaledScreenWidth, ScalingManager.ScaledScreenHeight);

    private static float RightMargin => Math.Max(InfoBoxMargins.Right, SetCanvasBounds.instance.Right());

    private static Rect FreeArea => Rect.Between(
        new Vector2(SetCanvasBounds.instance.Left(), InfoBoxMargins.Bottom),
        ScreenSize - new Vector2(RightMargin, InfoBoxMargins.Top));

    /// <summary>Where it belongs. Who drags it while the tray is open wants it there.</summary>
    private Vector2 Place
    {
        get
        {
            (Vector2 now, (Vector2 home, Vector2 aside)) = (Owner.Rect.AnchoredPosition, besideTray);
            return new Vector2(now.X == aside.X ? home.X : now.X, now.Y == aside.Y ? home.Y : now.Y);
        }
    }

    /// <summary>Nowhere while it is closed.</summary>
    private float EndOfTray =>
        openTray > 0 ? SystemsTray.instance.GetSystemTrayCurrentRightEdgePosition() + Space.Small : float.NegativeInfinity;

    /// <summary>What the text leaves of its page; less than 0 for a text that must be scrolled.</summary>
    private float EmptyHeight => parts.Page.View.Viewport.Height - Field.PreferredHeight - 2 * NotePage.Margin;

    /// <summary>In pixels: the labels and strokes, which a note must not lie on.</summary>
    private static Rect[] Annotations =>
    [
        .. StructureTagManager.instance.Tags.Where(tag => tag.Owner.IsActive).Select(tag => tag.Owner.Rect.ScreenRect),
        .. DrawingParent.instance.Owner.GetAllInChildren<StrokeLine>().Select(line => Framing.OnScreen(line.Renderer.Bounds)).OfType<Rect>(),
    ];

    public void PlaceBesideBody()
    {
        KeepOnScreen();
        float scale = ScalingManager.ScaleFactor;
        Owner.Rect.AnchoredPosition = RoomForBody.PlaceForCard(Owner.Rect.Size * scale, Annotations) / scale;
        KeepOnScreen();
    }

    public void KeepLeftOf(float x)
    {
        Vector2 place = Owner.Rect.AnchoredPosition;
        Owner.Rect.AnchoredPosition = place with { X = Math.Min(place.X, Math.Max(FreeArea.X, x - Owner.Rect.Width)) };
    }

    /// <summary>Left of the info box or below it; if need be partly behind the tray, rather than over what was tapped.</summary>
    public void StandClearOf(InfoBoxPositioner box)
    {
        float scale = ScalingManager.ScaleFactor, endOfBox = box.tab.ScreenRect.Y / scale;
        Vector2 place = Owner.Rect.AnchoredPosition, size = Owner.Rect.Size;
        float beside = Math.Min(place.X, Math.Max(FreeArea.X, box.RestingLeftEdge - Space.Small - size.X));
        float[] heights = [place.Y, FreeArea.Y + Space.Small, FreeArea.Max.Y - Space.Small - size.Y];
        Rect? tapped = RoomForBody.TappedSpot;
        Rect[] annotations = Annotations;
        Vector2 free = RoomForBody.PlaceForCard(size * scale, annotations) / scale;
        Owner.Rect.AnchoredPosition = heights.Select(y => new Vector2(y + size.Y <= endOfBox ? place.X : beside, y)).Append(free).MinBy(corner =>
        {
            var note = Rect.Between(corner * scale, (corner + size) * scale);
            return (tapped?.Overlaps(note) == true, annotations.Count(note.Overlaps), corner.X < EndOfTray);
        });
    }

    /// <summary>For an info box that stays open above the body, on an upright phone.</summary>
    public void StandBelowBody()
    {
        float most = MostShareBelowBody * FreeArea.Height;
        if (Owner.Rect.AnchoredPosition.Y + Owner.Rect.Height > FreeArea.Y + most)
        {
            Owner.Rect.Height = Math.Min(Owner.Rect.Height, most);
            Owner.Rect.AnchoredPosition = Owner.Rect.AnchoredPosition with { Y = FreeArea.Y };
            KeepOnScreen();
        }
    }

    /// <summary>At the top of an upright phone, with an edge in sight beside the box.</summary>
    public void StandBelowInfoBox()
    {
        Owner.Rect.Height = Math.Min(Owner.Rect.Height, (1 - LeastShareForBody) * FreeArea.Height);
        Owner.Rect.AnchoredPosition = Owner.Rect.AnchoredPosition with { Y = FreeArea.Max.Y - Owner.Rect.Height };
        KeepLeftOf(InfoBoxPositioner.instance!.EdgeBesideNote);
        KeepOffNavigation();
    }

    /// <summary>Only as long as the tray is open, like the labels.</summary>
    public void MakeWayForTray()
    {
        if (openTray != TagArea.OpenTray)
        {
            (Vector2 before, Vector2 place) = (Owner.Rect.AnchoredPosition, Place);
            SceneObject? selected = SelectionFunctions.instance.LastSelectedObject;
            selectedBefore = openTray == 0 ? selected : selectedBefore;
            openTray = TagArea.OpenTray;
            Owner.Rect.AnchoredPosition = place with { X = Math.Max(place.X, EndOfTray) };

            // On the way back, only what was tapped meanwhile counts: the user may have put the note over something himself.
            if (Owner.Rect.AnchoredPosition != before && (openTray > 0 || selected != selectedBefore) && InfoBoxPositioner.instance is { } box)
            {
                StandClearOf(box);
            }

            Vector2 now = Owner.Rect.AnchoredPosition;
            besideTray = (openTray > 0 ? place : now, now);
        }
    }

    /// <summary>Keeps its relative place in the free area.</summary>
    public void UpdateFromRotation(bool isLandscape)
    {
        Rect before = lastFreeArea ?? Rect.Between(Vector2.Zero, ScreenSize), now = FreeArea;
        Vector2 size = Owner.Rect.Size, room = before.Max - before.Min - size, offset = Owner.Rect.AnchoredPosition - before.Min;
        var share = new Vector2(room.X == 0 ? 0 : offset.X / room.X, room.Y == 0 ? 0 : offset.Y / room.Y);
        Owner.Rect.AnchoredPosition = now.Min + (now.Max - now.Min - size) * share;
        KeepOnScreen();
    }

    public void UpdateNotepadBoxDragResizeLimits()
    {
        (DragManager drag, ResizeManager resize) = (parts.Drag, parts.Resize);
        (resize.rightBound, resize.bottomBound) = (RightMargin, InfoBoxMargins.Bottom);
        (resize.maxWidth, resize.maxHeight) = (ScreenSize.X, InfoBoxMargins.FreeHeight);

        float outside = MostOutside * Owner.Rect.Width;
        bool isBarAtRight = UniversalAppMaster.IsIPhone() && OrientationManager.IsLandscape;
        (drag.minXPoint, drag.maxXPoint) = (FreeArea.X - outside, RightMargin - (isBarAtRight ? 0 : outside));
        (drag.minYPoint, drag.maxYPoint) = (InfoBoxMargins.Bottom, InfoBoxMargins.Top);
    }

    public void UpdateAfterCornerResize()
    {
        Report("Corner Resize");
        UpdateNotepadBoxDragResizeLimits();
        StoreView();
    }

    public void UpdateAfterPositionChange() => StoreView();

    // What was a corner of a wide window is most of an upright phone, and would hide the body.
    private void ShrinkToText()
    {
        Owner.Rect.Height -= Math.Max(0, EmptyHeight);
        KeepOnScreen();
        Owner.Rect.LayOutNow();
    }

    // With the body at its left, where the info box will not cover it, and as tall as its text needs.
    private void StandBesideInfoBox(InfoBoxPositioner box)
    {
        float half = (box.GetInfoBoxLeftmostEdgePosition() - FreeArea.X) / 2;
        Owner.Rect.Width = Math.Max(parts.Resize.minWidth, Math.Min(half, Owner.Rect.Width));
        Owner.Rect.LayOutNow();
        Owner.Rect.Height = Math.Min(Owner.Rect.Height - EmptyHeight, parts.Resize.maxHeight);
        Owner.Rect.AnchoredPosition =
            new Vector2(box.EdgeBesideNote - Space.Small - Owner.Rect.Width, FreeArea.Max.Y - Owner.Rect.Height);
        KeepOnScreen();
        Owner.Rect.LayOutNow();
    }

    // What lay below an organ would lie on it, since a phone on its side has room for the two only side by side; and the reverse.
    private void LeaveRoomForBody(bool isLandscape)
    {
        if (!UniversalAppMaster.IsIPhone())
        {
            return;
        }

        int along = IsUpright ? 1 : 0;
        (Vector2 place, Rect free) = (Owner.Rect.AnchoredPosition, FreeArea);
        float before = place[along] - free.Min[along], after = free.Size[along] - Owner.Rect.Size[along] - before;
        if (MathF.Max(before, after) < LeastShareForBody * free.Size[along])
        {
            Owner.Rect.AnchoredPosition = place.WithElement(along, place[along] + (before < after ? -before : after));
        }

        KeepOffNavigation();
        NotepadManager.instance?.KeepInfoBoxOffNote();
    }

    private void KeepOffNavigation()
    {
        if (InfoBoxPositioner.PhoneNavigation?.Owner.Rect.ScreenRect is { } bar && bar.Overlaps(Owner.Rect.ScreenRect))
        {
            Owner.Rect.AnchoredPosition =
                Owner.Rect.AnchoredPosition with { Y = bar.Y / ScalingManager.ScaleFactor - Space.Small - Owner.Rect.Height };
            KeepOnScreen();
        }
    }

    // Who pushed it half out of a window did so there.
    private void ComeInWhole()
    {
        Vector2 first = FreeArea.Min, end = FreeArea.Max;
        first.X = Math.Max(first.X, InfoPanel.FreeArea.EndOfLeftHandle / ScalingManager.ScaleFactor);
        Owner.Rect.Width = Math.Max(parts.Resize.minWidth, Math.Min(Owner.Rect.Width, end.X - first.X));
        Owner.Rect.AnchoredPosition =
            Vector2.Clamp(Owner.Rect.AnchoredPosition, first, Vector2.Max(first, end - Owner.Rect.Size));
    }

    private void KeepOnScreen()
    {
        lastFreeArea = FreeArea;
        UpdateNotepadBoxDragResizeLimits();
        parts.Resize.CorrectSize();
        UpdateNotepadBoxDragResizeLimits();
        parts.Drag.CorrectPosition();
    }
}
