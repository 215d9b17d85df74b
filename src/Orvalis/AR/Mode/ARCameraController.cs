/*
 * Keeps a rig of two cameras and a light at the pose of the real camera, and passes gestures on to
 * the AR controller. Follow sets the pose and lens from the room session. Pans go on at once,
 * while rotations are kept in m_rotateVector and applied once a frame in OnAfterUpdate. Both need
 * AR mode on and input allowed, which Steerable checks.
 */
using Orvalis.Input;
using Quorvane.EventSystem.Controls;
using Stage.Tracking;

namespace Orvalis.AR;

/// <summary>The cameras that stand where the real one does, and the gestures that turn and move the body before them.</summary>
public sealed class ARCameraController : Component
{
    public const string Name = "First Person Camera";

    private const float m_xSpeedModifier = 5, PanDepth = 0.075f, FarPlane = 100;

    private Vector2 m_rotateVector;

    /// <summary>It draws nothing and leaves the picture clear, so that the room shows through.</summary>
    public required Camera arCam { get; init; }

    public required Camera bodyCam { get; init; }

    public required Light arLight { get; init; }

    private static ARModeController? Steerable =>
        ARModeController.instance is { arModeOn: true } controller && Main_ZQ.instance.SafeToHandleInput() ? controller : null;

    public static ARCameraController Build(SceneObject parent)
    {
        // Built inactive; gestures are heard only while the rig is enabled, since OnEnable and
        // OnDisable add and remove the handlers.
        var rig = new SceneObject(Name, parent, active: false);
        return rig.Add(new ARCameraController
        {
            arCam = rig.Add(new Camera { Depth = -1, CullingMask = 0, Background = Color.Clear, Far = FarPlane }),
            bodyCam = new SceneObject("Body Camera", rig).Add(new Camera { ClearMode = ClearMode.DepthOnly, Far = FarPlane }),
            arLight = new SceneObject("AR Light", rig).Add(new Light { CullingMask = ~(1 << Layers.GlassBody) }),
        });
    }

    public void Follow(RoomSession room, SceneObject arRoot)
    {
        // The root's scale turns metres into units: at a scale of 10, a camera 1.5 metres from the
        // root's origin stands 15 units from it.
        Owner.LocalPosition = arRoot.PointToWorld(room.CameraPosition);
        Owner.LocalRotation = room.CameraRotation;
        // Both cameras need the same angle, or the body would not fit the room's picture.
        arCam.FieldOfView = bodyCam.FieldOfView = room.FieldOfView;
    }

    /// <summary>
    /// Several calls in one frame do not add up: the last one counts.
    /// </summary>
    public void RotationHandler(Vector2 inputPos, Vector2 rotateVector) => m_rotateVector = rotateVector;

    public void PanHandler(Vector2 inputPos, Vector2 panVector)
    {
        // Pixels become a world distance at a fixed depth before the camera, so equal drags move
        // the body equally, wherever it stands.
        Vector3 At(Vector2 point) => arCam.ScreenToWorldPoint(new Vector3(point, PanDepth));
        Steerable?.UpdatePan(At(inputPos + panVector) - At(inputPos), fromNetwork: false, fromUpdateBodyConfiguration: false);
    }

    protected override void OnEnable()
    {
        Controls.OnRotate += RotationHandler;
        Controls.OnPan += PanHandler;
    }

    protected override void OnDisable()
    {
        Controls.OnRotate -= RotationHandler;
        Controls.OnPan -= PanHandler;
    }

    protected override void OnAfterUpdate()
    {
        if (m_rotateVector != Vector2.Zero && Steerable is { } controller)
        {
            CameraFunctions.instance.animating = false;
            // Only the horizontal part turns the body: 2 gives -10, or -5 with a stylus.
            controller.UpdateRotationFromFingerGesture(-m_rotateVector.X * m_xSpeedModifier * (Stylus.IsInUse ? 0.5f : 1));
        }

        // Cleared even when nothing could be steered, so the body neither turns on after the
        // gesture nor catches up later.
        m_rotateVector = default;
    }
}
