using Orvalis.Accounts;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Views;
using Stage.Tracking;

namespace Orvalis.AR;

/// <summary>
/// Stands the body in the room that a camera sees. It goes from off through scanning and positioning to placed, and
/// turning it off from any of them leaves the body as it was before.
/// </summary>
public sealed partial class ARModeController : ComponentSingleton<ARModeController>
{
    private const float timeBetweenLightChecks = 1, minimumColorValue = 0.5f;

    private float lastTimeLightCheck, savedLightValue = 1;
    private int visibleCullingMask;
    private (Matrix4x4 Camera, Matrix4x4 Body, bool IsInvisible) labelledStance;

    public event Action<bool>? arModeOnChangeEvent;

    public static bool arSupported => instance is { hasCamera: true };

    /// <summary>Its scale is the number of units in a metre of the room. It is active while the room is being followed.</summary>
    public required SceneObject arRoot { get; init; }

    public required ARCameraController arCamera { get; init; }

    public bool arModeOn { get; private set; }

    public bool arPaused { get; private set; }

    public bool isBodyInvisible { get; private set; }

    /// <summary>Present exactly while AR mode is on.</summary>
    public RoomSession? Room { get; private set; }

    private static ViewManager Views => ViewManager.instance;

    private float GreyLevel => arModeOn ? float.Lerp(minimumColorValue, 1, savedLightValue) : 1;

    public static SceneObject Template()
    {
        const float UnitsInAMetre = 10;
        var controls = new SceneObject("ARControls");
        return controls.Add(new ARModeController
        {
            arRoot = new SceneObject("AR Root", controls, active: false) { LocalScale = new Vector3(UnitsInAMetre) },
            arCamera = ARCameraController.Build(controls),
        }).Owner;
    }

    public static bool CurrentViewIsCorrectTypeForAR() => ViewSettings.IsFeatureOn(ViewSettings.AUGMENTED_REALITY);

    [Promised]
    public Camera GetARCamera() => arCamera.arCam;

    public Camera GetARBodyCamera() => arCamera.bodyCam;

    public Light GetARLight() => arCamera.arLight;

    public void ToggleARMode() => ChangeARMode(!arModeOn);

    public void ChangeARMode(bool newOnValue) => (newOnValue ? (Action)TurnARModeOn : TurnARModeOff)();

    /// <summary>The camera must have been opened: see <see cref="WithCamera"/>.</summary>
    public void TurnARModeOn()
    {
        if (arModeOn)
        {
            return;
        }

        Room = new RoomSession(Source);
        arCamera.Follow(Room, arRoot);
        ShowRoom(true);
        MakeBodyInvisible();
        TakeBody();
        (arModeOn, arPaused) = (true, false);
        GetTargetConfig()?.EnableDropShadow(true);
        BeginScanning();
        Announce();
    }

    public void TurnARModeOff()
    {
        if (!arModeOn)
        {
            return;
        }

        EndLabActivities();
        MakeBodyVisible();
        EndScanning();
        Room?.Dispose();
        Room = null;
        ShowRoom(false);
        (arModeOn, arPaused) = (false, false);
        ReturnBody();
        UpdateRenderersWithLightData(1);
        StructureTagManager.instance?.FollowPicture();
        ARButton.instance?.ARModeOff(force: false);
        Announce();

        // In the room nobody notes where the body stands in the window.
        StartRoutine(ViewNavigationController.WaitToUpdateViewNavigatorData());
    }

    /// <summary>The last frame stays behind the body.</summary>
    public void PauseAR() => SetPaused(true);

    public void ResumeAR() => SetPaused(false);

    public void MakeBodyInvisible()
    {
        if (!isBodyInvisible)
        {
            (isBodyInvisible, visibleCullingMask) = (true, arCamera.bodyCam.CullingMask);
            arCamera.bodyCam.CullingMask = 1 << Layers.ARLayer;
            guiMenu.instance.UpdateButtonAvailability();
        }
    }

    public void MakeBodyVisible()
    {
        if (isBodyInvisible)
        {
            (isBodyInvisible, arCamera.bodyCam.CullingMask) = (false, visibleCullingMask);
            UpdateBodyConfiguration(false, 0);
            guiMenu.instance.UpdateButtonAvailability();
        }
    }

    /// <summary>The body camera's mask as it is whenever the body is visible.</summary>
    public int GetARCullingMask() => isBodyInvisible ? visibleCullingMask : arCamera.bodyCam.CullingMask;

    public void SetARCullingMask(int val)
    {
        visibleCullingMask = val;
        arCamera.bodyCam.CullingMask = isBodyInvisible ? 1 << Layers.ARLayer : val;
    }

    /// <summary>The camera dims all that it draws, so materials stay shared, and those that come later are dimmed too.</summary>
    public void UpdateRenderersWithLightData(float lightValue)
    {
        savedLightValue = lightValue;
        arCamera.bodyCam.Brightness = GreyLevel;
    }

    [Promised]
    public Color GetColorBasedOnLight(Color color) => new(GreyLevel, GreyLevel, GreyLevel, color.A);

    protected override void OnFirstFrame()
    {
        StartRoutine(CheckAvailability());
        Views.onPrepareForNewView += LeaveLabActivity;
        Views.onPrepareForNewView += () => totalSecondaryRotation = default;
        TimelineManagerFunctions.instance.onInitTimelinePermanent += LayDownInLab;
        Views.onInitializeQuickview += (_, _, _) => LeaveUnsuitableView();
        Views.onInitializeQuickview += (_, _, _) => ReturnToOwnPlace();
        Views.onFinishLaunchQuickview += FitToView;
        ShareableContentManager.instance.onEndScreenshot += () => SetPaused(arPaused && !DrawManager.Instance.IsOff());
    }

    protected override void OnUpdate()
    {
        if (Room is not { } room)
        {
            return;
        }

        if (room.HasFailed)
        {
            Log.Info("AR mode ends: the camera is gone or sends no pictures.");
            TurnARModeOff();
            LookForCamera();
            OrvalisPopupManager.instance.OpenARCameraRequiredPopupWindow();
            return;
        }

        if (!arPaused)
        {
            room.Update();
            FollowLight(room);
        }

        arCamera.Follow(room, arRoot);
        KeepDrawingsOutOfRoom();
        FollowCards(room);
        Scan(room);
    }

    protected override void OnAfterUpdate()
    {
        IsPlacingPress &= ScenePress.IsDown;
        if (arModeOn && GetTargetConfig() is { } config
            && (arCamera.Owner.LocalToWorld, config.Owner.LocalToWorld, isBodyInvisible) is var stance
            && stance != labelledStance)
        {
            labelledStance = stance;
            StructureTagManager.instance?.FollowPicture();
        }
    }

    // A minimised window has no use for the camera, whose lamp would worry its user and which others may want. A drawing that
    // is under way keeps the room still afterwards too.
    protected override void OnPauseChanged(bool paused)
    {
        if (paused)
        {
            Room?.Sleep();
        }
        else
        {
            Room?.Wake();
        }

        SetPaused(paused || !DrawManager.Instance.IsOff());
    }

    protected override void OnDestroy()
    {
        Webcam.ListChanged -= LookForCamera;
        Room?.Dispose();
    }

    private void SetPaused(bool isPaused)
    {
        if (arModeOn && arPaused != isPaused)
        {
            (arPaused, lastTimeLightCheck) = (isPaused, Clock.Time);
            arRoot.SetActive(!isPaused);
        }
    }

    private void ShowRoom(bool isShown)
    {
        ObjectInspectionCamera orbit = ObjectInspectionCamera.instance;
        arCamera.bodyCam.AmbientDarkening = orbit.mainCamera.AmbientDarkening;
        orbit.Owner.SetActive(!isShown);
        arRoot.SetActive(isShown);
        arCamera.Owner.SetActive(isShown);
    }

    private void Announce()
    {
        TableObject.instance?.UpdateVisibility();
        KeepDrawingsOutOfRoom();
        guiMenu.instance.UpdateButtonAvailability();
        InfoBox.instance?.DetermineActiveState();
        arModeOnChangeEvent?.Invoke(arModeOn);
        if (!arModeOn)
        {
            InfoBoxPositioner.instance?.ComeBack();
        }
    }

    // They lie on planes before the orbiting camera and do not follow the body, so they wait on a layer that nobody draws.
    private void KeepDrawingsOutOfRoom() =>
        DrawingParent.instance.Owner.SetLayerWithDescendants(arModeOn ? Layers.Outline : Layers.Default);

    private void FollowLight(RoomSession room)
    {
        if (Clock.Time - lastTimeLightCheck >= timeBetweenLightChecks)
        {
            lastTimeLightCheck = Clock.Time;
            UpdateRenderersWithLightData(MathF.Min(room.Brightness ?? savedLightValue, 1));
        }
    }

    private void LeaveUnsuitableView()
    {
        if (arModeOn && !CurrentViewIsCorrectTypeForAR())
        {
            ARButton.instance?.ARModeOff(force: true);
            TurnARModeOff();
        }
    }
}
