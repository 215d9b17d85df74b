using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Drawing;

/// <summary>
/// One drawing in the scene, turned as the camera was when it was made; its children are the lines of its pieces. An
/// erasure hides the lines of its layer and below, so each line that follows one begins a higher layer.
/// </summary>
public sealed partial class DrawingObject : Component
{
    /// <summary>A list's picture is small, and a software renderer takes long over a large one.</summary>
    private const float ThumbnailSide = 560;

    private readonly List<StrokeLine> lines = [];
    private DrawingData myData = null!;
    private int currentDrawLayer;
    private int currentRenderQueue;
    private bool lastActionWasErase;

    /// <summary>Any point of the drawing's plane.</summary>
    private Vector3 origPositioningPlanePoint;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    private DrawingParent Parent => Owner.Parent!.Require<DrawingParent>();

    /// <param name="planeDepth">How far in front of the camera a new drawing lies.</param>
    public void Initialize(DrawingData data, int drawLayer, int renderQueue, float planeDepth)
    {
        (myData, currentDrawLayer, currentRenderQueue) = (data, drawLayer, renderQueue);
        if (!data.IsInitialized())
        {
            (Vector3 bottomLeft, Vector3 topRight) = CornersAt(planeDepth > 0 ? planeDepth : Orbit.DistanceFromPivot);
            SceneObject camera = Orbit.mainCamera.Owner;
            data.Initialize(Orbit.GetCameraString(), bottomLeft, topRight, camera.Position, camera.Rotation);
        }

        origPositioningPlanePoint = (data.bottomLeft + data.topRight) / 2;
        Owner.LocalRotation = Rotations.FromEuler(data.cameraEuler);
        CleanHistory(update: true);
        CreateDrawingsFromData();
    }

    /// <summary>Turns it over with the slice on which it lies.</summary>
    public void Follow(CrossSectionController section)
    {
        myData.isOnBottomFace ??= section.IsChangingSlice ? null : section.IsFlippedBottom();
        if (myData.isOnBottomFace is { } face)
        {
            Quaternion turn = section.TurnSince(face);
            Owner.Rotation = turn * Rotations.FromEuler(myData.cameraEuler);
            Owner.Position = section.Owner.Position - turn.Turn(section.Owner.Position);
        }
    }

    public DrawingData GetData() => myData;

    public bool HasData(DrawingData data) => myData == data;

    public int GetDrawLayer() => currentDrawLayer;

    public bool CanUndo() => myData.pieceIndexStart < myData.pieceIndexCurrent;

    public bool CanRedo() => myData.pieceIndexCurrent < myData.pieces.Count - 1;

    public bool CanClear() => myData.pieces.Count > 0;

    /// <summary>Not while a stroke is being drawn: once it has ended, what it undid could not be brought back.</summary>
    public void UndoDrawAction()
    {
        if (CanUndo() && currentLine is null)
        {
            lines[myData.pieceIndexCurrent--].Owner.SetActive(false);
        }
    }

    public void RedoDrawAction()
    {
        if (CanRedo())
        {
            lines[++myData.pieceIndexCurrent].Owner.SetActive(true);
        }
    }

    public void ClearDrawData()
    {
        myData.ResetHistory();
        CleanHistory(update: false);
    }

    /// <summary>Drops the undone pieces.</summary>
    /// <param name="update">Also puts what is there beyond the reach of undo.</param>
    public void CleanHistory(bool update)
    {
        if (update)
        {
            myData.UpdateHistoryStartIndex();
        }

        for (int last = myData.pieces.Count - 1; last > myData.pieceIndexCurrent; last--)
        {
            myData.pieces.RemoveAt(last);
            if (last < lines.Count)
            {
                lines[last].Owner.Destroy();
                lines.RemoveAt(last);
            }
        }
    }

    /// <summary>Keeps this drawing above one before it that has begun a new layer.</summary>
    public void IncrementDrawLayerFromEditingPreviousDrawings()
    {
        currentDrawLayer++;
        lines.ForEach(line => line.Layer++);
    }

    /// <summary>The scene from where the drawing was made. The caller has hidden the other drawings, and disposes it.</summary>
    public Texture TakeScreenshot()
    {
        Camera main = Orbit.mainCamera;
        Quaternion asMade = Rotations.FromEuler(myData.cameraEuler);
        var stand = new SceneObject("DrawingObjectCamera")
        {
            Position = Owner.PointToWorld(Quaternion.Inverse(asMade).Turn(myData.cameraPosition)),
            Rotation = Owner.Rotation,
        };
        Camera screenshotCamera = stand.Add(new Camera
        {
            Enabled = false,
            Background = Orbit.glassBodyCamera.Background,
            CullingMask = main.CullingMask,
            FieldOfView = main.FieldOfView,
            Near = main.Near,
            Far = main.Far,
        });
        Vector2 size = Vector2.Max(Vector2.One, Screen.Size * ThumbnailSide / Math.Max(Screen.Width, Screen.Height));
        Texture picture = screenshotCamera.Render((int)size.X, (int)size.Y);
        stand.Destroy();
        return picture;
    }

    private static (Vector3 BottomLeft, Vector3 TopRight) CornersAt(float depth) => (
        Orbit.mainCamera.ScreenToWorldPoint(new Vector3(0, 0, depth)),
        Orbit.mainCamera.ScreenToWorldPoint(new Vector3(Screen.Size, depth)));

    private void CreateDrawingsFromData()
    {
        foreach (DrawingPiece piece in myData.pieces)
        {
            StrokeLine line = BeginLine(piece.settings);
            line.Show(piece.settings, piece.mousePoints);
            line.KestruneScale(piece.originalBottomLeft, piece.originalTopRight, piece.originalScreenWidth,
                piece.originalScreenHeight);
            if (!piece.NeedsTransformData())
            {
                line.SetLinePositionAndScale(piece.position, piece.scale);
            }

            lines.Add(line);
        }
    }

    private StrokeLine BeginLine(DrawSettingsData settings)
    {
        DrawingType tool = settings.GetDrawingType();
        if (tool == DrawingType.Eraser)
        {
            lastActionWasErase = true;
            return StrokeLine.Create(Owner, "DrawnEraser", null, currentDrawLayer, currentRenderQueue - 1);
        }

        if (lastActionWasErase)
        {
            lastActionWasErase = false;
            currentDrawLayer++;
            Parent.IncrementDrawLayerForDrawingsAfterEditing(this);
        }

        string name =
            tool switch { DrawingType.Pencil => "DrawnLine", DrawingType.Rectangle => "DrawnRect", _ => "Drawn" + tool };
        return StrokeLine.Create(Owner, name, settings.GetColor(), currentDrawLayer, currentRenderQueue);
    }
}
