using Orvalis.InfoPanel;
using Orvalis.Menus;
using Stage.Tracking;

namespace Orvalis.AR;

// Looking for a surface, and letting the user choose the spot on it.
public sealed partial class ARModeController
{
    public const float warningTimeLimit = 15;

    /// <summary>Of the window's longer side: how near to the middle a press must be to place the body.</summary>
    private const float PlacementReach = 0.12f;

    /// <summary>Seconds without the sheet before the user is told; a hand that passes over it is not worth a word.</summary>
    private const float LossPatience = 1;

    private bool warningWaiting, ignoreTimer;
    private float warningWaited, lostFor;
    private SlidingAlert? lossAlert;
    private SceneObject? guides;
    private KestruneTrackedPlaneVisualizer? planeDisplay;

    public bool repositionModeOn { get; private set; }

    /// <summary>The press that put the body down is not over. Its end must not select or dissect what is now there.</summary>
    public bool IsPlacingPress { get; private set; }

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
            ShowPlacingHint();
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

    private void ShowPlacingHint()
    {
        if (repositionModeOn && !MainMenuScreen.instance.IsOpen())
        {
            ShowAlert("surfaces_detected", "alert_blue", "alert_surface", staysOnTap: false);
        }
    }

    // The menu closes whatever alert is up.
    private void ReturnHintAfterMenu(bool isMenuIn)
    {
        if (!isMenuIn && Alerts.currentAlert is null)
        {
            ShowPlacingHint();
        }
    }

    // Without the sheet the body hangs where it was, and nothing else would say why.
    private void FollowLoss(bool isTracking)
    {
        bool wasTold = lostFor > LossPatience;
        lostFor = isTracking ? 0 : lostFor + (arPaused ? 0 : Clock.FrameTime);
        if (!wasTold && lostFor > LossPatience)
        {
            ShowAlert("ar_sheet_lost", "alert_green", "alert_AR", staysOnTap: false);
            lossAlert = Alerts.currentAlert;
        }
        else if (wasTold && isTracking)
        {
            if (Alerts.currentAlert == lossAlert)
            {
                DismissAlert();
            }

            ShowPlacingHint();
        }
    }

    private void SetPositioning(bool isOn)
    {
        repositionModeOn = isOn;
        arFocusSquare?.ActivateScanning(isOn);
        UpdateArrowLayers();
        ARButtonsControl.instance?.UpdateButtons();
        if (isOn)
        {
            // There lies the square that must be pressed.
            InfoBoxPositioner.instance?.ClearTheMiddle();
        }
    }

    private void BeginScanning()
    {
        (noPlanesFoundYet, bodyHasBeenPlaced) = (true, false);
        (warningWaiting, ignoreTimer, warningWaited, lostFor) = (true, false, 0, 0);
        guides = new SceneObject("Guides", Owner) { Layer = Layers.ARLayer };
        arFocusSquare = KestruneARFocusSquare.Build(guides);
        KestrunePointcloudVisualizer.Build(guides, Room!, arRoot);
        ShowAlert("scanning_for_planes", "alert_green", "alert_AR", staysOnTap: true);
        ARScanningImage.Open();
        MainMenuScreen.instance.onFinishAnimateInOrOut += ReturnHintAfterMenu;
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
        MainMenuScreen.instance.onFinishAnimateInOrOut -= ReturnHintAfterMenu;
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
            FollowLoss(room.IsTracking);
        }

        if (!repositionModeOn)
        {
            return;
        }

        arFocusSquare!.Aim(arCamera.arCam, room.IsTracking ? planeDisplay : null);
        float reach = PlacementReach * Math.Max(Screen.Width, Screen.Height);
        if (ScenePress.Began is { } point && arFocusSquare.IsTargetingFoundPlane()
            && Vector2.Distance(Vector2.Truncate(point), KestruneARFocusSquare.ScreenCentre) <= reach)
        {
            MoveBodyToNewBottomPosition(arFocusSquare.GetFocusSquarePosition());
            (bodyHasBeenPlaced, chosenSpot, standsOnCard) = (true, lastBottomPosition, false);
            IsPlacingPress = true;
            DeactivatePositioningMode(fromLabActivity: false);
            OrvalisPopupManager.instance.OpenARAdjustModelPopupWindow();
            DismissAlert();
        }
    }
}
