using Stage.Audio;

namespace Orvalis.Views;

/// <summary>Tells the user why a movie or a spoken name is not to be had.</summary>
public static class MediaNotices
{
    private const float SecondsToRead = 7;

    public static void OpenNotEnoughDeviceSpaceWarningPopupWindow(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.NotEnoughSpaceWarning, "not_enough_space_title", "not_enough_space", PopupAnswer.Ok);

    public static void Show(string textID)
    {
        if (SlidingAlertManager.instance is { } alerts)
        {
            alerts.StartRoutine(
                alerts.GenericAlertFromBottomRight(textID, "alert_red", null, SecondsToRead, canExistAboveMenus: true));
        }
    }

    /// <summary>To be called when a sound has just been started.</summary>
    /// <returns>Whether there was something to tell.</returns>
    public static bool MindSoundDevice()
    {
        if (AudioSource.DeviceIsMissing)
        {
            Show("message_no_sound_device");
        }

        return AudioSource.DeviceIsMissing;
    }
}
