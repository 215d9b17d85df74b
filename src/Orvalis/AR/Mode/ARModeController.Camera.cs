using Orvalis.Drawing;
using Stage.Tracking;

namespace Orvalis.AR;

// Whether there is a camera, and getting leave to use it. It is open only from a press until AR mode ends.
public sealed partial class ARModeController
{
    private bool hasCamera;
    private Routine? request;

    /// <summary>May be replaced while AR mode is off.</summary>
    public IFrameSource Source
    {
        get => field ??= UniversalAppMaster.instance.Options.SimulatesRoom ? new SimulatedRoom() : new Webcam();
        set
        {
            field = value;
            LookForCamera();
        }
    }

    /// <summary>
    /// Opens the camera, which may ask the user. Busy counts as refused; the popup that says so is opened here.
    /// </summary>
    public void WithCamera(Action granted, Action refused)
    {
        if (arModeOn)
        {
            granted();
        }
        else if (request is not { IsRunning: true })
        {
            request = StartRoutine(RequestCamera(granted, refused));
        }
    }

    /// <summary>What both AR buttons do once they have the camera.</summary>
    public void ToggleFromButton()
    {
        KestruneAnalyticsWrapper.doEventHit("Augmented Reality", arModeOn ? "AR Mode Off" : "AR Mode On");
        if (!arModeOn && !DrawManager.Instance.IsOff())
        {
            guiMenu.instance.ActivateDrawButton(false);
            BottomBarIPhone.instance?.TurnOffDrawButton();
        }

        ToggleARMode();
    }

    // Listing the cameras loads drivers, which the first picture must not wait for.
    private IEnumerator CheckAvailability()
    {
        yield return Wait.Until(() => SystemLoader.instance.finishedLoading);
        yield return Wait.Seconds(Source is Webcam ? 1 : 0);
        Webcam.ListChanged += LookForCamera;
        LookForCamera();
    }

    private void LookForCamera()
    {
        if (hasCamera != Source.IsAvailable)
        {
            hasCamera = !hasCamera;
            Log.Info($"AR is supported: {hasCamera}");
            ARButton.instance?.UpdateFromRotation(false);
        }
    }

    private IEnumerator RequestCamera(Action granted, Action refused)
    {
        Source.Open();
        yield return Wait.While(() => Source.State == SourceState.Asking);

        // The user may have gone on to another view while the system was asking.
        bool isAllowed = Source.State == SourceState.Running;
        if (isAllowed && CurrentViewIsCorrectTypeForAR())
        {
            granted();
            yield break;
        }

        Source.Close();
        refused();
        if (!isAllowed)
        {
            OrvalisPopupManager.instance.OpenARCameraRequiredPopupWindow();
        }
    }
}
