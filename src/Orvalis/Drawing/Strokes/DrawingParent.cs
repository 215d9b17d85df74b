/*
 * Keeps the drawings of a view from oldest to newest and remembers which one is being edited. Each
 * drawing added starts one layer above the last and takes a higher render queue, so an older
 * erasure cannot hide it. When an edited drawing begins a layer after an erasure, it calls back
 * here to raise the later ones. After each update the drawings turn with the slice, and the total
 * paint is weighed again if the camera, the screen or a line's shape has changed.
 */
using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Drawing;

/// <summary>Holds the drawings of the current view in the scene, and the plane on which a new one is placed.</summary>
public sealed class DrawingParent : Manager<DrawingParent>
{
    /// <summary>
    /// The first drawing's lines use 3100 and its erasures 3099, the second's 3102 and 3101, and so
    /// on.
    /// </summary>
    public const int FirstRenderQueue = 3100;

    /// <summary>
    /// So often may one picture paint the whole screen over. By hand nobody comes near; a record may ask for anything.
    /// </summary>
    private const float MostScreens = 150;

    /// <summary>
    /// Oldest first. The layers rise along the list, and both the next layer and the shifting of
    /// later drawings depend on that order.
    /// </summary>
    private readonly List<DrawingObject> drawingObjects = [];
    private DrawingObject? currentDrawing;
    private DrawPlanePositioningImage? positioningPlaneAnimation;
    private int nextRenderQueueValue = FirstRenderQueue;
    /// <summary>
    /// What the paint was last weighed for; LimitPaint runs again only when one of these values
    /// differs.
    /// </summary>
    private (Matrix4x4 Camera, float FieldOfView, Vector2 Screen, int Changes) weighed;

    public required DrawingPositionPlane positionPlane { get; init; }

    /// <summary>
    /// Loaded drawings are shown but not opened, so none becomes current; a null series adds
    /// nothing.
    /// </summary>
    public void LoadView(ViewDrawingSeries? series) => series?.drawingDataList.ForEach(drawing => AddDrawing(drawing, false));

    /// <summary>A new drawing lies on the plane, which goes.</summary>
    public DrawingObject AddDrawing(DrawingData data, bool startDrawing)
    {
        int layer = (drawingObjects.LastOrDefault()?.GetDrawLayer() ?? 0) + 1;
        // Must be read before the plane is turned off below, since an inactive plane counts as
        // off. With 0, new data is laid at the camera's distance from its pivot; data that has its
        // corners already ignores the depth.
        float depth = IsPositioningPlaneOn() ? positionPlane.GetDistanceFromCamera() : 0;
        DisablePositioningPlane();

        DrawingObject drawing = new SceneObject("DrawingObject", Owner).Add<DrawingObject>();
        drawingObjects.Add(drawing);
        drawing.Initialize(data, layer, nextRenderQueueValue, depth);

        // The queue below each drawing's is that of its erasures.
        nextRenderQueueValue += 2;
        if (startDrawing)
        {
            Edit(drawing);
        }

        return drawing;
    }

    public void IncrementDrawLayerForDrawingsAfterEditing(DrawingObject edited)
    {
        // With layers 1, 2 and 3, a new layer in the first drawing takes it to 2, and this moves
        // the others to 3 and 4. Otherwise its next erasure would also hide the lines of the
        // second.
        foreach (DrawingObject later in drawingObjects.SkipWhile(drawing => drawing != edited).Skip(1))
        {
            later.IncrementDrawLayerFromEditingPreviousDrawings();
        }
    }

    public void SetCurrentDrawing(DrawingData data)
    {
        // Data that already has a drawing changes nothing here, not even which one is current;
        // SetCurrentDrawingObject opens those.
        if (GetObjectFromData(data) is null)
        {
            AddDrawing(data, startDrawing: true);
        }
    }

    /// <summary>Opens a drawing again. What it holds by now cannot be undone.</summary>
    public void SetCurrentDrawingObject(DrawingData data)
    {
        if (GetObjectFromData(data) is not { } drawing)
        {
            Log.Error("ERROR! Could not find the matching DrawingObject for the data!");
            return;
        }

        drawing.CleanHistory(update: true);
        Edit(drawing);
    }

    public void StopDrawing()
    {
        // The drawing stays current without focus, so undo, redo and clear still reach it.
        currentDrawing?.Unfocus();
        DisablePositioningPlane();
    }

    public void ClearDrawings()
    {
        // The data is copied to a list of its own first, because ClearDrawing removes from
        // drawingObjects, which must not change while it is being walked.
        drawingObjects.ConvertAll(drawing => drawing.GetData()).ForEach(ClearDrawing);
        // Only with no drawings left can the numbering restart without two of them sharing a
        // queue.
        nextRenderQueueValue = FirstRenderQueue;
    }

    public void ClearDrawing(DrawingData data)
    {
        if (GetObjectFromData(data) is { } drawing)
        {
            drawing.Unfocus();
            drawingObjects.Remove(drawing);
            drawing.Owner.Destroy();
            currentDrawing = currentDrawing == drawing ? null : currentDrawing;
        }
    }

    public DrawingObject? GetObjectFromData(DrawingData data) => drawingObjects.Find(drawing => drawing.HasData(data));

    public void EnablePositioningPlane()
    {
        positionPlane.TurnOn();
        // Made on the first call and kept until the plane is disabled, so enabling twice does not
        // make a second one.
        positioningPlaneAnimation ??= Templates.Instantiate(DrawPlanePositioningImage.Template, DrawPlanePositioningImage.Place)
            .Require<DrawPlanePositioningImage>();
        positioningPlaneAnimation.TurnOn();
    }

    public void DisablePositioningPlane()
    {
        positionPlane.TurnOff();
        positioningPlaneAnimation?.TurnOff();
        positioningPlaneAnimation = null;
    }

    public bool IsPositioningPlaneOn() => positionPlane.IsOn();

    /// <summary>A picture of each drawing alone with the body. The caller disposes them.</summary>
    public Dictionary<DrawingData, Texture> TakeScreenshots()
    {
        Dictionary<DrawingData, Texture> pictures = [];
        foreach (DrawingObject pictured in drawingObjects)
        {
            // The picture is rendered from the scene itself, so the others must be inactive while
            // it is taken. Afterwards all are made active.
            drawingObjects.ForEach(drawing => drawing.Owner.SetActive(drawing == pictured));
            pictures[pictured.GetData()] = pictured.TakeScreenshot();
        }

        drawingObjects.ForEach(drawing => drawing.Owner.SetActive(true));
        return pictures;
    }

    public bool CanUndoCurrentDrawing() => currentDrawing?.CanUndo() ?? false;

    public bool CanRedoCurrentDrawing() => currentDrawing?.CanRedo() ?? false;

    public bool CanClearCurrentDrawing() => currentDrawing?.CanClear() ?? false;

    public void UndoCurrentDrawingDrawAction() => currentDrawing?.UndoDrawAction();

    public void RedoCurrentDrawingDrawAction() => currentDrawing?.RedoDrawAction();

    public void EmptyCurrentDrawing() => currentDrawing?.ClearDrawData();

    /// <summary>The newest lines show. Those that lie below so much paint could hardly be seen, and are left out.</summary>
    internal void LimitPaint(Camera camera)
    {
        float left = MostScreens;
        // Goes backwards from the newest line, taking each one's cover from the budget. If the
        // newest cover 100, 40 and 20 screens, 50, 10 and -10 are left, so the third is switched
        // off. Lines that fit again are switched back on.
        foreach (StrokeLine line in Owner.GetAllInChildren<StrokeLine>().AsEnumerable().Reverse())
        {
            left -= line.ScreensCovered(camera);
            line.Renderer.Enabled = left >= 0;
        }
    }

    protected override void OnAfterUpdate()
    {
        if (drawingObjects.Count == 0)
        {
            return;
        }

        // A drawing that has not yet been given a face is not ended here; Follow gives it one once
        // the slice has stopped changing.
        if (CrossSectionController.instance is { } section)
        {
            // No stroke can be laid on the back of a sheet. Stepping to another slice ends the drawing, too.
            if (currentDrawing is { } open && open.HasFocus() && open.GetData().isOnBottomFace == !section.IsFlippedBottom())
            {
                DrawManager.Instance.TurnAllDrawingOff();
            }

            drawingObjects.ForEach(drawing => drawing.Follow(section));
        }

        // Cover depends on the viewpoint, so it is measured with the camera in use: the room's in
        // AR, otherwise the orbiting one.
        Camera camera = ARModeController.instance is { arModeOn: true } room
            ? room.GetARBodyCamera()
            : ObjectInspectionCamera.instance.mainCamera;
        var now = (camera.Owner.LocalToWorld, camera.FieldOfView, Screen.Size, StrokeLine.Changes);
        if (now != weighed)
        {
            weighed = now;
            LimitPaint(camera);
        }
    }

    protected override void OnFirstFrame() => Theme.Changed += FollowTheme;

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The event would otherwise keep this object alive and go on calling it after its end.
        Theme.Changed -= FollowTheme;
    }

    private void FollowTheme(string theme) =>
        Owner.GetAllInChildren<StrokeLine>(includeInactive: true).ForEach(line => line.FollowTheme(theme));

    private void Edit(DrawingObject drawing)
    {
        // Focus is given up before it is taken, so reopening the current drawing takes it afresh.
        currentDrawing?.Unfocus();
        currentDrawing = drawing;
        drawing.Focus();
    }
}
