using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Overlays;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Input;

// How turning, panning and zooming move the camera.
public sealed partial class ObjectInspectionCamera
{
    private const float DegreesPerRotateUnit = 5;
    private const float ZoomSettlingTime = 1;
    private const float NotchesInAKeyZoom = 10;
    private const int MostNotchesAtOnce = 100;

    /// <summary>A notch never leads further than this share of the way to the pivot, or it would pass a small organ.</summary>
    private const float MostOfWayInANotch = 0.3f;

    /// <summary>Of the distance from which the view was framed. The way counts no less, or it would have no end.</summary>
    private const float LeastShareOfFraming = 0.25f;

    private const float LeastToTurnAbout = 0.05f;

    /// <summary>Of the farthest distance.</summary>
    private const float ShareThatSeesAll = 0.8f;

    private Vector2 m_rotateVector;
    private float m_lastZoomTime;
    private float m_framedDistance = m_outsideRadius;
    private float m_knownScreenFactor = ScreenFactor.Current;

    /// <summary>The distance to which the camera last moved, without a limit, and the shape of the window then.</summary>
    private (float Distance, float ScreenFactor) m_placed;

    /// <summary>
    /// The <see cref="ScreenFactor"/> for which the present distance is meant. A phone's is still the former one during a flight, while a view
    /// loads and in AR. In a wide layout the distance does not follow the window.
    /// </summary>
    internal float FactorInUse => UniversalAppMaster.IsIPhone() ? m_knownScreenFactor : ScreenFactor.Current;

    private Vector2 TargetOnScreen => mainCamera.WorldToScreenPoint(Rig.PointToWorld(PivotPosition)).AsVector2();

    private static ARModeController? RunningAR => ARModeController.instance is { arModeOn: true } controller ? controller : null;

    /// <summary>
    /// Comes closer by <paramref name="zoomValue"/>, as far as one can still look at the model, and keeps what is under the
    /// screen position in its place.
    /// </summary>
    public void UpdateZoom(Vector2 newScreenPos, float zoomValue)
    {
        if (zoomValue > 0 && ModelAhead.Meet(mainCamera, newScreenPos) is { } met)
        {
            (newScreenPos, zoomValue) = (met.Point, MathF.Min(zoomValue, met.Way));
        }

        Vector3 SeenAt(float depth) => Owner.PointToLocal(mainCamera.ScreenToWorldPoint(new Vector3(newScreenPos, depth)));

        float distance = Maths.Clamp(DistanceFromPivot - zoomValue, -MaxDistancePastPivot, MaxDistanceFromPivot);
        Vector3 shift = (SeenAt(distance) - SeenAt(DistanceFromPivot)) with { Z = 0 };
        UpdateCamera(distance, PivotPosition - Rig.DirectionToLocal(Owner.DirectionToWorld(shift)));
    }

    /// <summary>As <see cref="UpdateZoom"/>, towards the pivot.</summary>
    public void ZoomStraight(float zoomValue) => UpdateZoom(TargetOnScreen, zoomValue);

    /// <summary>Zooming and turning slow down to a tenth as the camera nears the pivot.</summary>
    public float GetZoomSpeedMod()
    {
        float share = Maths.Clamp01(DistanceFromPivot / (MaxDistanceFromPivot / 2));
        float speed = (0.1f + 0.9f * MathF.Pow(2, 10 * (share - 1))) * 1.25f;
        if (UniversalAppMaster.IsIPad())
        {
            return speed;
        }

        return speed * (Screen.Width > Screen.Height ? 1.45f : 1.25f);
    }

    public void JoystickUpdate(float newX, float newY)
    {
        float slowness = (DistanceMax - DistanceFromPivot) * 17 / 55 + 10;
        UpdateCamera(DistanceFromPivot, PivotPosition, (X + newX / slowness) % 360, (Y + newY / slowness) % 360);
    }

    public void ScrollZoomHandler(Vector2 position, float value)
    {
        if (position.X < 0 || position.Y < 0 || position.X > Screen.Width || position.Y > Screen.Height)
        {
            return;
        }

        if (Main_ZQ.instance.SafeToHandleScroll())
        {
            // Notch by notch: a quick turn at the speed for afar would fly through the body.
            float notches = MathF.Abs(value) / (Quorvane.EventSystem.Devices.AxisPerNotch * ControlValues.ScrollZoomSpeed);
            int steps = (int)Maths.Clamp(MathF.Round(notches), 1, MostNotchesAtOnce);
            RunningAR?.ScaleByNotches(MathF.CopySign(notches, value));
            for (int step = 0; step < steps && RunningAR is null; step++)
            {
                float most = MostOfWayInANotch * MathF.Max(LeastShareOfFraming * m_framedDistance, DistanceFromPivot);
                float way = ControlValues.MouseWheelScrollSpeed * value / steps * GetZoomSpeedMod();
                UpdateZoom(position, Maths.Clamp(way, -most, most));
            }
        }

        NoteZoom();
    }

    public void PinchZoomHandler(Vector2 position, float value)
    {
        if (Main_ZQ.instance.SafeToHandleInput())
        {
            ZoomOrScale(position, value);
        }

        NoteZoom();
    }

    internal void NoteZoom()
    {
        StructureTagManager.instance?.UpdateAllTags();
        m_lastZoomTime = Clock.Time;
    }

    private void ListenToControls()
    {
        Controls.OnRotate += RotationHandler;
        Controls.OnRotateEnd += ViewNavigationController.UpdateViewNavigatorData;
        Controls.OnPan += PanHandler;
        Controls.OnPanEnd += ViewNavigationController.UpdateViewNavigatorData;
        Controls.OnScrollZoom += ScrollZoomHandler;
        Controls.OnPinchZoom += PinchZoomHandler;
        Controls.OnZoom += ZoomHandler;
    }

    // Only noted here: of several turns in one frame the last counts.
    private void RotationHandler(Vector2 position, Vector2 amount)
    {
        if (Main_ZQ.instance.SafeToHandleInput() && RunningAR is null)
        {
            m_rotateVector = amount;
            StructureTagManager.instance?.UpdateAllTags();
        }
    }

    private void PanHandler(Vector2 position, Vector2 way)
    {
        if (Main_ZQ.instance.SafeToHandleInput() && RunningAR is null)
        {
            GUIFunctions.instance.dragBody(way.X, way.Y);
        }

        StructureTagManager.instance?.UpdateAllTags();
    }

    private void ZoomHandler(float value)
    {
        if (Main_ZQ.instance.SafeToHandleInput() && RunningAR is { } controller)
        {
            controller.ScaleByNotches(NotchesInAKeyZoom * value);
        }
        else if (Main_ZQ.instance.SafeToHandleInput())
        {
            ZoomStraight(value);
        }

        NoteZoom();
    }

    private void ZoomOrScale(Vector2 position, float value)
    {
        if (RunningAR is { } controller)
        {
            controller.UpdateScale(value * controller.GetScaleSpeedMod(), false);
        }
        else
        {
            UpdateZoom(position, value * GetZoomSpeedMod());
        }
    }

    private void ApplyRequestedRotation()
    {
        Vector2 request = m_rotateVector;
        m_rotateVector = default;
        if (request == Vector2.Zero || !Main_ZQ.instance.SafeToHandleInput())
        {
            return;
        }

        CameraFunctions.instance.animating = false;
        if (RunningAR is null)
        {
            TurnAboutWhatIsSeen();
            Vector2 turn = request * MathF.Min(1, 2 * GetZoomSpeedMod()) * DegreesPerRotateUnit * (Stylus.IsInUse ? 0.5f : 1);
            UpdateCamera(DistanceFromPivot, PivotPosition, (X + turn.X) % 360, (Y - turn.Y) % 360);
        }
    }

    /// <summary>Before a turn: about a pivot that the camera has passed, the model would swing out of the picture.</summary>
    internal void TurnAboutWhatIsSeen()
    {
        if (DistanceFromPivot < LeastToTurnAbout)
        {
            float way = MathF.Max(LeastToTurnAbout, ModelAhead.Meet(mainCamera, Screen.Size / 2)?.Depth ?? 0);
            UpdateCamera(way, Owner.LocalPosition + Owner.LocalRotation.Turn(Vector3.UnitZ) * way);
        }
    }

    /// <summary>
    /// After a phone has been laid on its side, and the camera has come nearer to its target for that. From close by, the model begins long
    /// before the target.
    /// </summary>
    /// <param name="change">Of the distance, since the model was last looked at.</param>
    internal void StayBeforeModel(float change)
    {
        float nearest = LookFrom(DistanceFromPivot / change, PivotPosition, () => ModelAhead.Meet(mainCamera, TargetOnScreen) is { } met
            ? DistanceFromPivot - MathF.Max(met.Way, met.Depth * (1 - change))
            : 0);
        UpdateCamera(MathF.Max(DistanceFromPivot, nearest));
    }

    private void NoteFraming()
    {
        if (CameraFunctions.instance is { animating: true } || ViewManager.instance is { m_currentlyLoading: true })
        {
            m_framedDistance = DistanceFromPivot;
        }
    }

    // Stored distances are for the window's shape, so a view that was noted in another would come back nearer or further away.
    // A flight that is under way ends where the old shape had it.
    private void FollowShapeOfWindow()
    {
        bool isFlying = CameraFunctions.instance is { animating: true } || ViewManager.instance is { m_currentlyLoading: true };
        if (m_knownScreenFactor == ScreenFactor.Current || isFlying)
        {
            return;
        }

        if (UniversalAppMaster.IsIPhone() && RunningAR is null && DistanceFromPivot > 0)
        {
            KeepSizeOnTurnedPhone();
        }

        m_knownScreenFactor = ScreenFactor.Current;
        NoteZoom();
    }

    // As if the view had been opened in this shape, and turned back as it was. Who sees the whole body goes on seeing it.
    private void KeepSizeOnTurnedPhone()
    {
        (float distance, float factor) = m_placed;
        bool staysWhole = ScreenFactor.Current == 1 && factor > 1 && distance > ShareThatSeesAll * MaxDistanceFromPivot;
        float change = staysWhole ? 1 : ScreenFactor.Current / factor;
        UpdateCamera(distance * change);
        StayBeforeModel(change);
        m_placed = (distance, factor);
    }

    // A wheel has no end of its gesture, and neither has the drag of a window's edge, so the view is noted once it has rested.
    private void RecordSettledZoom()
    {
        if (m_lastZoomTime > 0 && Clock.Time - m_lastZoomTime > ZoomSettlingTime)
        {
            m_lastZoomTime = 0;
            StructureTagManager.instance?.DetermineObscuredStructuresWithTags();
            ViewNavigationController.UpdateViewNavigatorData();
        }
    }
}
