using Orvalis.Input;

namespace Orvalis.AR;

// Where the body stands. What the user adjusts is kept as totals, from which the pose can be built afresh at any time.
public sealed partial class ARModeController
{
    public const float minScaleModifier = 0.1f, maxScaleModifier = 2;

    /// <summary>Of the configuration's scale.</summary>
    private const float ScalePerNotch = 0.1f;

    private const float UsualDarkeningReach = 0.225f;

    private (Vector3 Position, Quaternion Rotation, Vector3 Scale) fullBodyOriginal;
    private bool bottomPositionSet;
    private Vector3 lastBottomPosition;

    /// <summary>Where the user last put the body down. A card's view stands on its card instead.</summary>
    private Vector3? chosenSpot;

    public bool flippingBody { get; private set; }

    public float totalManualScale { get; private set; }

    public Vector3 totalManualTranslation { get; private set; }

    public Vector3 totalManualRotation { get; private set; }

    /// <summary>About the structure that the view explores; the next view begins without it.</summary>
    public Vector3 totalSecondaryRotation { get; private set; }

    public Vector2 screenPanFingerCoord { get; set; }

    /// <summary>All scenes hang below it.</summary>
    private static SceneObject fullBody => KestruneSceneManager.instance.Owner;

    private static float ConfigScale => GetTargetConfig()?.GetScale().X ?? ARConfigurationObject.BodyScale;

    private static Vector3 Bottom => GetTargetConfig()?.GetBottomCenter() ?? fullBody.Position;

    private static Vector3 Turntable => ObjectInspectionCamera.instance.GetParentRotation();

    private static bool IsTracking => Views.HasTrackedObjectCenter() && Views.GetTrackedObjectRenderer() is not null;

    private bool TakesGestures => arModeOn && !repositionModeOn && !flippingBody && !IsOpeningLabActivity;

    public void StartFlippingBody() => flippingBody = true;

    public void StopFlippingBody() => flippingBody = false;

    [Promised]
    public Vector3 GetAnchorPosition() => lastBottomPosition;

    public Vector3 GetScale() => fullBody.LocalScale;

    /// <summary>It grows with the view's own scale, so that a pinch does as much to a heart as to the body.</summary>
    public float GetScaleSpeedMod() => 0.25f * ConfigScale / ARConfigurationObject.BodyScale;

    public float GetPanSpeedMod() => Maths.Lerp(7, 175, (Vector3.Distance(Bottom, arCamera.Owner.Position) - 0.5f) / 9.5f);

    /// <summary>Stands the body up anew, facing the camera. Doing it twice changes nothing.</summary>
    /// <param name="overrideARScale">Unless 0, it takes the place of the user's scaling.</param>
    public void UpdateBodyConfiguration(bool force, float overrideARScale)
    {
        if ((!arModeOn && !force) || GetTargetConfig() is not { } config)
        {
            return;
        }

        totalManualScale = overrideARScale != 0 ? overrideARScale : totalManualScale;
        (fullBody.Position, fullBody.Rotation, fullBody.LocalScale) = fullBodyOriginal with { Scale = config.GetScale() };
        config.ResetDefaultSceneParentValues();

        Vector3 look = config.GetNormalizedLookAtVector(), sight = arCamera.Owner.Forward with { Y = 0 };
        float degrees = ObjectInspectionCamera.AngleSigned(look, sight, Vector3.UnitY);
        fullBody.Rotation = Rotations.About(Vector3.UnitY, degrees) * fullBody.Rotation;
        fullBody.Position += bottomPositionSet ? lastBottomPosition - Bottom : arCamera.Owner.Position - config.GetCameraStart();

        Vector3 turn = Turntable;
        (float x, float y, float z) = (Signed(turn.X), Signed(turn.Y), Signed(turn.Z));

        // The lab turns the camera's rig, so here the body turns the other way: supine is face up, head to the left.
        fullBody.Rotation *= Rotations.FromEuler(-(y + z - MathF.Abs(z)), x, -z);

        UpdatePan(totalManualTranslation, fromNetwork: true, fromUpdateBodyConfiguration: true);
        UpdateRotationBase(totalManualRotation.Y, force: true);
        UpdateRotationBase(IsTracking ? totalSecondaryRotation.Y : 0, force: true);
        UpdateScale(totalManualScale, force: true);
    }

    public void MoveBodyToNewBottomPosition(Vector3 newPos)
    {
        fullBody.Position += newPos - Bottom;
        (totalManualTranslation, lastBottomPosition, bottomPositionSet) = (default, newPos, true);
    }

    /// <summary>A notch of the wheel is far coarser than a frame of a pinch, and would cross the whole range at once.</summary>
    public void ScaleByNotches(float notches) => UpdateScale(notches * ScalePerNotch * ConfigScale);

    public void UpdateScale(float newDeltaValue, bool force = false)
    {
        if (!force && !TakesGestures)
        {
            return;
        }

        (float least, float most) = (ConfigScale * minScaleModifier, ConfigScale * maxScaleModifier);
        float wanted = fullBody.LocalScale.X + newDeltaValue;
        totalManualScale += force ? 0 : newDeltaValue;
        if (wanted < least || wanted > most)
        {
            totalManualScale = MathF.CopySign((most - least) / 2, wanted - least);
        }

        Vector3 before = Bottom;
        fullBody.LocalScale = new Vector3(Math.Clamp(wanted, least, most));
        Vector3 move = before - Bottom;
        fullBody.Position += Turntable == Vector3.Zero ? move : MathF.CopySign(move.Length(), newDeltaValue) * Vector3.UnitY;
        UpdateClippingPlanes();
    }

    /// <param name="fromNetwork">The translation is in the world already, and no gesture.</param>
    public void UpdatePan(Vector3 newTranslation, bool fromNetwork, bool fromUpdateBodyConfiguration)
    {
        if (fromNetwork || TakesGestures)
        {
            Vector3 way = fromNetwork ? newTranslation : newTranslation * GetPanSpeedMod();
            totalManualTranslation += fromUpdateBodyConfiguration ? default : way;
            fullBody.Position += way;
        }
    }

    public void UpdateRotationFromFingerGesture(float newDeltaAngle)
    {
        if (TakesGestures)
        {
            UpdateRotationBase(newDeltaAngle, force: false);
        }
    }

    internal void RestoreOriginalPose()
    {
        (fullBody.Position, fullBody.Rotation, fullBody.LocalScale) = fullBodyOriginal;
        KestruneSceneManager.instance.GetAllSceneARConfigs().ForEach(config => config.ResetDefaultSceneParentValues());
    }

    private static float Signed(float degrees) => degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees;

    // A view of one structure turns about that structure, and any other about the spot that it stands on.
    private void UpdateRotationBase(float degrees, bool force)
    {
        Vector3 added = force ? default : degrees * Vector3.UnitY;
        totalSecondaryRotation += IsTracking ? added : default;
        totalManualRotation += IsTracking ? default : added;
        if (KestruneSceneManager.instance.GetLatestSceneParent() is { } scene)
        {
            Vector3 pivot = IsTracking
                ? Views.GetTrackedObjectCenter()
                : Turntable == Vector3.Zero ? Bottom : scene.Owner.Position;
            scene.Owner.RotateAround(pivot, Vector3.UnitY, degrees);
        }
    }

    // A script's "rotate" item turns only the orbiting camera's rig.
    private void LayDownInLab()
    {
        if (arModeOn && Turntable != Vector3.Zero)
        {
            UpdateBodyConfiguration(false, 0);
        }
    }

    private void UpdateClippingPlanes()
    {
        float share = Maths.InverseLerp(ConfigScale * minScaleModifier, ConfigScale, ConfigScale + totalManualScale);
        arCamera.arCam.Near = arCamera.bodyCam.Near = float.Lerp(0.0125f, 0.04f, share) * (currentLabActivity == "" ? 1 : 0.35f);
        arCamera.bodyCam.DarkeningReach = UsualDarkeningReach * fullBody.LocalScale.X;
    }

    private void ZeroTotals() =>
        (totalManualTranslation, totalManualRotation, totalSecondaryRotation, totalManualScale) = (default, default, default, 0);

    private void TakeBody()
    {
        (bottomPositionSet, chosenSpot) = (false, null);
        fullBodyOriginal = (fullBody.Position, fullBody.Rotation, fullBody.LocalScale);
        ZeroTotals();
        GetTargetConfig()?.FitToWhatShows(staysIfAlike: false);
        UpdateBodyConfiguration(force: true, 0);
    }

    private void ReturnBody()
    {
        RestoreOriginalPose();
        ZeroTotals();
        KestruneSceneManager.instance.GetAllSceneARConfigs().ForEach(config => config.EnableDropShadow(false));
    }
}
