using Stage.Tracking;

namespace Orvalis.AR;

// Looking for a surface, and letting the user choose the spot on it.
public sealed partial class ARModeController
{
    public const float warningTimeLimit = 15;

    /// <summary>Of the window's longer side: how near to the middle a press must be to place the body.</summary>
    private const float PlacementReach = 0.12f;

    private bool warningWaiting, ignoreTimer;
    private float warningWaited;
    private SceneObject? guides;
    private KestruneTrackedPlaneVisualizer? planeDisplay;

    public bool repositionModeOn { get; private set; }

    public bool noPlanesFoundYet { get; private set; } = true;

    public bool bodyHasBeenPlaced { get; private set; }

    /// <summary>Present exactly while AR mode is on.</summary>
    public KestruneARFocusSquare? arFocusSquare { get; private set; }

    public bool CanReposition => arModeOn && bodyHasBeenPlaced && !repositionModeOn;

    private static SlidingAlertManager Alerts => SlidingAlertManager.instance;

    public void PauseTimer() => ignoreTimer = true;

    public void ResumeTimer() => ignoreTimer = false;

    public void FoundPlaneCheck()
    {
        if (noPlanesFoundYet)
        {
            EndSearch();
            ActivatePositioningMode();
        }
    }

    /// <summary>What the buttons named Reposition do.</summary>
    public void Reposition()
    {
        if (CanReposition)
        {
            KestruneAnalyticsWrapper.doEventHit("Augmented Reality", "Reposition");
            ActivatePositioningMode();
        }
    }

    public void ActivatePositioningMode()
    {
        MakeBodyInvisible();
        SetPositioning(true);
        StartRoutine(Alerts.CloseCurrentAlertAndPerformAction(() =>
        {
            ARScanningImage.instance?.Owner.Destroy();
            if (repositionModeOn)
            {
                ShowAlert("surfaces_detected", "alert_blue", "alert_surface", staysOnTap: false);
            }
        }));
    }

    /// <param name="fromLabActivity">Then the body shows once it rises.</param>
    public void DeactivatePositioningMode(bool fromLabActivity)
    {
        if (!fromLabActivity)
        {
            MakeBodyVisible();
        }

        SetPositioning(false);
    }

    private static void ShowAlert(string textID, string colorID, string icon, bool staysOnTap) => Alerts.StartRoutine(
        Alerts.GenericAlertFromBottomRight(
            textID, colorID, icon, SlidingAlertManager.UntilClosed, preventTapFromHiding: staysOnTap));

    // An alert that is still sliding in would ignore being closed, and then stay for good.
    private static void DismissAlert() =>
        (Alerts.currentAlert?.IsAnimating() == true ? (Action)Alerts.DestroyCurrentAlert : Alerts.CloseCurrentAlert)();

    private static void CloseTroublePopup() => OrvalisPopupManager.instance.CloseWindow(PopupID.ARPlaneDetection);

    private void SetPositioning(bool isOn)
    {
        repositionModeOn = isOn;
        arFocusSquare?.ActivateScanning(isOn);
        UpdateArrowLayers();
        ARButtonsControl.instance?.UpdateButtons();
    }

    private void BeginScanning()
    {
        (noPlanesFoundYet, bodyHasBeenPlaced) = (true, false);
        (warningWaiting, ignoreTimer, warningWaited) = (true, false, 0);
        guides = new SceneObject("Guides", Owner) { Layer = Layers.ARLayer };
        arFocusSquare = KestruneARFocusSquare.Build(guides);
        KestrunePointcloudVisualizer.Build(guides, Room!, arRoot);
        ShowAlert("scanning_for_planes", "alert_green", "alert_AR", staysOnTap: true);
        ARScanningImage.Open();
        cardNames = ARPrints.ReadCards();
        if (Source is SimulatedRoom simulation)
        {
            RoomSimulationPanel.Open(simulation, [.. cardNames.Keys]);
        }
    }

    private void EndSearch()
    {
        (noPlanesFoundYet, warningWaiting) = (false, false);
        CloseTroublePopup();
    }

    private void EndScanning()
    {
        CloseTroublePopup();
        SetPositioning(false);
        guides?.Destroy();
        (guides, arFocusSquare, planeDisplay, warningWaiting) = (null, null, null, false);
        ARScanningImage.instance?.Owner.Destroy();
        RoomSimulationPanel.instance?.Owner.Destroy();
        Alerts.DestroyCurrentAlert();
    }

    private void Scan(RoomSession room)
    {
        warningWaited += ignoreTimer ? 0 : Clock.FrameTime;
        if (warningWaiting && warningWaited > warningTimeLimit)
        {
            warningWaiting = false;
            OrvalisPopupManager.instance.OpenARPlaneDetectionPopupWindow();
        }

        if (room.Plane is { } found)
        {
            planeDisplay ??= KestruneTrackedPlaneVisualizer.Build(guides!, found, arRoot);
            planeDisplay.Owner.SetActive(room.IsTracking);
            FoundPlaneCheck();
        }

        if (!repositionModeOn)
        {
            return;
        }

        arFocusSquare!.Aim(arCamera.arCam, room.IsTracking ? planeDisplay : null);
        float reach = PlacementReach * Math.Max(Screen.Width, Screen.Height);
        if (ScenePress.Began is { } point && arFocusSquare.IsTargetingFoundPlane()
            && Vector2.Distance(point, KestruneARFocusSquare.ScreenCentre) <= reach)
        {
            MoveBodyToNewBottomPosition(arFocusSquare.GetFocusSquarePosition());
            bodyHasBeenPlaced = true;
            DeactivatePositioningMode(fromLabActivity: false);
            OrvalisPopupManager.instance.OpenARAdjustModelPopupWindow();
            DismissAlert();
        }
    }
}
