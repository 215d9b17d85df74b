using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Overlays;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Drawing;

/// <summary>
/// The sheet of glass by which the user chooses how deep in the scene a new drawing lies. The body cuts through it.
/// </summary>
public sealed class DrawingPositionPlane : Component
{
    private const float minScale = 0.5f, maxScale = 1.75f;

    /// <summary>The share of its way that a drag over the screen's height moves it.</summary>
    private const float dragScale = 0.075f;

    private const float Nearest = 0.5f, SliceClearance = 0.005f;

    /// <summary>From a camera that is closer to its pivot, the plane still goes as far as it would from here.</summary>
    private const float LeastReach = 9;

    // The sheet is drawn in hundredths of its height.
    private const float SheetHeight = 100, SheetWidth = 130, Cell = 10;
    private const float ShareOfScreen = 0.72f;

    private float lastPos;

    /// <summary>A mouse drag also ends when the pointer rests, and starts anew with its next move.</summary>
    private bool isPausing;
    private Vector3 placedFrom;

    public Vector3 minPos { get; private set; }

    public Vector3 maxPos { get; private set; }

    /// <summary>From 0 at <see cref="minPos"/> to 1 at <see cref="maxPos"/>.</summary>
    public float currDragValue { get; private set; }

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    /// <summary>A Return that answers a popup or ends a text is not meant for the plane.</summary>
    private static bool IsConfirmedByKey => (InputState.WentDown(Key.Return) || InputState.WentDown(Key.KeypadEnter))
        && UIDetection.CanUseKeyboard && !Focus.TakesEscape && !MainMenuScreen.instance.IsOpen();

    public static DrawingPositionPlane Build()
    {
        var plane = new SceneObject("DrawingPositionPlane");
        plane.SetActive(false);
        return plane.Add<DrawingPositionPlane>();
    }

    public bool IsOn() => Owner.IsActive;

    public float GetDistanceFromCamera() => Vector3.Distance(Orbit.mainCamera.Owner.Position, Owner.Position);

    public void TurnOn()
    {
        Owner.SetActive(true);
        PlaceBeforeCamera();
    }

    public void TurnOff() => Owner.SetActive(false);

    public void OnDragStart(Vector2 position)
    {
        lastPos = isPausing ? lastPos : position.Y;
        isPausing = false;
    }

    /// <summary>Upwards is away from the camera.</summary>
    public void OnDrag(Vector2 position)
    {
        MoveTo(currDragValue + (position.Y - lastPos) / Screen.Height * dragScale);
        lastPos = position.Y;
    }

    public void OnDragEnd(Vector2 position) => isPausing = Controls.IsMouseDown();

    protected override void OnCreate()
    {
        Vector2 half = new Vector2(SheetWidth, SheetHeight) / 2;
        var grid = new StrokeMesh().Band(StrokePaths.Rectangle(-half, half), 0.45f);
        for (float x = Cell - half.X; x < half.X; x += Cell)
        {
            grid.Band([new(x, -half.Y), new(x, half.Y)], 0.16f);
        }

        for (float y = Cell - half.Y; y < half.Y; y += Cell)
        {
            grid.Band([new(-half.X, y), new(half.X, y)], 0.16f);
        }

        AddPart("Glass", new StrokeMesh().Polygon([.. StrokePaths.Rectangle(-half, half)]), 0.22f);
        AddPart("Grid", grid, 0.7f);
    }

    /// <summary>Drawing may have been turned on in the middle of a flight, which goes on.</summary>
    protected override void OnUpdate()
    {
        isPausing &= Controls.IsMouseDown();
        if (Orbit.mainCamera.Owner.Position != placedFrom)
        {
            PlaceBeforeCamera();
        }

        if (IsConfirmedByKey)
        {
            DrawManager.Instance.EnterEditMode(null);
        }
    }

    protected override void OnEnable()
    {
        Controls.OnDragStart += OnDragStart;
        Controls.OnDrag += OnDrag;
        Controls.OnDragEnd += OnDragEnd;
    }

    protected override void OnDisable()
    {
        Controls.OnDragStart -= OnDragStart;
        Controls.OnDrag -= OnDrag;
        Controls.OnDragEnd -= OnDragEnd;
    }

    // In the middle of a slice the plane would hide every stroke, so there it begins just before the face.
    private static float StartingDepth(Vector3 forward) =>
        CrossSectionController.instance?.Slice is { } slice && Framing.BoundsOf([slice]) is { } box
            ? Math.Max(2 * Orbit.mainCamera.Near, Vector3.Dot(box.Center - Orbit.mainCamera.Owner.Position, forward)
                - Vector3.Dot(box.Size / 2, Vector3.Abs(forward)) - SliceClearance)
            : Math.Max(Orbit.DistanceFromPivot, Nearest);

    private void PlaceBeforeCamera()
    {
        SceneObject camera = Orbit.mainCamera.Owner;
        placedFrom = camera.Position;
        Vector3 forward = camera.Rotation.Turn(Vector3.UnitZ);
        float distance = StartingDepth(forward), reach = Math.Max(1, LeastReach / distance);
        minPos = camera.Position + forward * distance * minScale;
        maxPos = camera.Position + forward * distance * reach * maxScale;
        MoveTo((1 - minScale) / (reach * maxScale - minScale));

        float seenHeight = 2 * distance * MathF.Tan(float.DegreesToRadians(Orbit.mainCamera.FieldOfView / 2));
        (Owner.LocalRotation, Owner.LocalScale) = (camera.Rotation, new Vector3(seenHeight * ShareOfScreen / SheetHeight));
    }

    private void MoveTo(float dragValue)
    {
        currDragValue = Maths.Clamp01(dragValue);
        Owner.Position = Vector3.Lerp(minPos, maxPos, currDragValue);
    }

    private void AddPart(string name, StrokeMesh shape, float alpha) => new SceneObject(name, Owner).Add(new MeshRenderer
    {
        Mesh = shape.ToMesh(),
        SharedMaterial =
            new Material(Shader.Unlit, name) { Color = ColorManager.instance.GetColor("button_active").WithAlpha(alpha) },
    });
}
