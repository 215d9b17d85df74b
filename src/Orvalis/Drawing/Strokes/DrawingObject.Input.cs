using Orvalis.Anatomy;
using Orvalis.Input;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Drawing;

// The stroke in progress. Its tool is the one that was chosen when it began.
public sealed partial class DrawingObject
{
    /// <summary>Each move shapes the whole stroke anew, so a long one goes on in another piece.</summary>
    private const int MostPointsInPiece = 1001;

    private const float RingWidth = 6;
    private const int RingTrail = 5;

    private static readonly Color RingColor = new(0.55f, 0.58f, 0.62f);

    private bool focused;
    private DrawingPiece? currentDrawingPiece;
    private StrokeLine? currentLine;
    private StrokeLine? eraserCircle;

    /// <summary>A stroke is reported only once the pointer has moved; it should begin where that went down.</summary>
    private Vector2? pressedAt;

    private bool wasPointerDown;

    /// <summary>Whoever moves the note or selects its text often strays off it.</summary>
    private bool isPressOnNote;

    private static bool IsPointerOverInterface =>
        InputState.Touches is [var finger, ..] ? Pointers.IsOverInterface(finger.Id) : Pointers.IsOverInterface();

    public bool HasFocus() => focused;

    public void Focus()
    {
        if (focused)
        {
            return;
        }

        focused = true;
        Controls.OnDrawStart += DrawStartHandler;
        Controls.OnDraw += DrawHandler;
        Controls.OnDrawEnd += DrawEndHandler;
        Controls.EnableDraw();
        Controls.DisableKeyboard();
    }

    /// <summary>A stroke in progress is kept as far as it has come, and what was undone is gone.</summary>
    public void Unfocus()
    {
        if (!focused)
        {
            return;
        }

        focused = false;
        FinishPiece();
        CleanHistory(update: false);
        Controls.OnDrawStart -= DrawStartHandler;
        Controls.OnDraw -= DrawHandler;
        Controls.OnDrawEnd -= DrawEndHandler;
        Controls.DisableDraw();
        Controls.EnableKeyboard();
    }

    public void DrawStartHandler(Vector2 position)
    {
        if (currentLine is null && MayBegin())
        {
            BeginPiece(pressedAt ?? position);
        }
    }

    public void DrawHandler(Vector2 position)
    {
        DrawStartHandler(position);
        if (currentDrawingPiece is not { } piece || currentLine is not { } line)
        {
            return;
        }

        List<Vector2> points = piece.mousePoints;
        DrawingType tool = piece.settings.GetDrawingType();
        if (tool is not (DrawingType.Pencil or DrawingType.Eraser))
        {
            piece.mousePoints = [points[0], position];
        }
        else if (Vector2.DistanceSquared(points[^1], position) > (tool == DrawingType.Eraser ? 1 : 0))
        {
            points.Add(position);
        }

        line.Show(piece.settings, piece.mousePoints);
        MoveEraserRing(piece, position);
        if (points.Count >= MostPointsInPiece)
        {
            FinishPiece();
            BeginPiece(position);
        }
    }

    /// <summary>Also told whenever the mouse rests; the stroke goes on for as long as the button is held.</summary>
    public void DrawEndHandler(Vector2 position)
    {
        if (currentLine is null || (InputState.Touches.Count == 0 && InputState.IsHeld(MouseButton.Left)))
        {
            return;
        }

        DrawHandler(position);
        FinishPiece();
    }

    protected override void OnAfterUpdate()
    {
        bool isDown = InputState.IsHeld(MouseButton.Left) || InputState.Touches.Any(touch => !touch.IsOver);
        isPressOnNote =
            isDown && (wasPointerDown ? isPressOnNote : NotepadManager.instance is { } notes && Pointers.IsOver(notes.Owner));
        if (!isDown || IsPointerOverInterface)
        {
            pressedAt = null;
        }
        else if (!wasPointerDown)
        {
            pressedAt = Controls.CurrentInputPostion();
        }

        // A release that never came as an event, as when the window loses the focus.
        if (!isDown && currentLine is not null)
        {
            FinishPiece();
        }

        wasPointerDown = isDown;
    }

    protected override void OnDestroy()
    {
        currentDrawingPiece = null;
        Unfocus();
    }

    private bool MayBegin() =>
        !isPressOnNote && !IsPointerOverInterface && !guiMenu.instance.checkTouch(false) && !CameraFunctions.instance.animating;

    // The corners are taken anew for each piece: the window may have changed its size, or the lens have shifted.
    private void BeginPiece(Vector2 position)
    {
        pressedAt = null;
        currentDrawingPiece = new DrawingPiece(DrawManager.Instance.currentSettings) { mousePoints = [position] };
        currentLine = BeginLine(currentDrawingPiece.settings);
        (Vector3 bottomLeft, Vector3 topRight) = CornersAt(Orbit.mainCamera.WorldToScreenPoint(origPositioningPlanePoint).Z);
        currentLine.KestruneScale(bottomLeft, topRight, Screen.Width, Screen.Height);
        currentDrawingPiece.SetTransformValues(currentLine.GetLinePosition(), currentLine.GetLineScale(), Screen.Size,
            bottomLeft, topRight);
    }

    /// <summary>The ring trails the pointer by its radius, where a finger does not cover it.</summary>
    private void MoveEraserRing(DrawingPiece piece, Vector2 position)
    {
        if (piece.settings.GetDrawingType() != DrawingType.Eraser)
        {
            return;
        }

        Vector2[] trail = [.. piece.mousePoints.Skip(1).TakeLast(RingTrail)];
        Vector2 way = trail.Length == 0 ? Vector2.Zero : position - trail.Aggregate(Vector2.Add) / trail.Length;
        float radius = piece.settings.eraserThickness / 2;
        Vector2 centre = position - (way == Vector2.Zero ? way : Vector2.Normalize(way)) * radius;
        eraserCircle ??= StrokeLine.Create(Owner, "DrawnEraser", RingColor, currentDrawLayer + 1, currentRenderQueue);
        eraserCircle.Show(new StrokeMesh().Band(StrokePaths.Ellipse(centre, new Vector2(radius)), RingWidth));
        eraserCircle.SetLinePositionAndScale(piece.position, piece.scale);
    }

    private void FinishPiece()
    {
        eraserCircle?.Owner.Destroy();
        if (currentLine is { } line && currentDrawingPiece is { mousePoints.Count: > 1 } piece)
        {
            CleanHistory(update: false);
            myData.AddPiece(piece);
            lines.Add(line);
            VisibilityButtonsControl.instance?.UpdateDrawButtonStates();
            ViewNavigationController.NoteAnnotation();
        }
        else
        {
            currentLine?.Owner.Destroy();
        }

        (eraserCircle, currentLine, currentDrawingPiece) = (null, null, null);
    }
}
