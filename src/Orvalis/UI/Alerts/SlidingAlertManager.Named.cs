/*
 * Describes each fixed alert as an AlertWish and passes it to Raise, which translates, builds,
 * places and opens it. The methods return routines, so nothing happens until one is started.
 * Alerts without a Place of their own go to the usual spot above the bar.
 */
using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Menus;

namespace Orvalis.UI;

// The alerts whose words, colours and actions are fixed.
public sealed partial class SlidingAlertManager
{
    private const string AccentID = "button_active";
    /// <summary>
    /// Serves both as the key of the text and as the alert's ID, by which
    /// RemoveSliceViewerLandscapeAlert finds it again.
    /// </summary>
    private const string SliceViewerAlertID = "slice_viewer_portrait_alert";

    /// <param name="add">The structure was added, not just selected; only then does a tap run the action.</param>
    public IEnumerator AnatomySearchGoToAlert(string structureID, bool add, Action? action) =>
        Raise(new AlertWish(add ? "alert_anatomysearch_add" : "alert_anatomysearch_select", AccentID, "alert_anatomy_search")
        {
            Compose = text => (add ? $"{text}  |  <color=#D7D7D7>{LocalizationManager.Text("Show Me")}</color>" : text)
                .Replace("[Object name]", StructureManager.GetStructureName(structureID)),
            OnTap = add ? action : null,
        });

    public IEnumerator ScreenshotSavedAlert() => Raise(new AlertWish("screenshot_saved_to_photos", AccentID));

    /// <summary>
    /// The name becomes part of the message, so tags are switched off and any markup in it shows as
    /// plain characters.
    /// </summary>
    public IEnumerator FavoriteSavedAlert(string name, Action? action) => Raise(new AlertWish("nameofviewsaved", AccentID)
    {
        Compose = text => $"{name} {text}",
        ObeysTags = false,
        OnTap = action,
    });

    public IEnumerator CrossSectionSliceViewerBetterInLandscapeAlert() =>
        Raise(new AlertWish(SliceViewerAlertID, "alert_select_others", "alert_rotate_device")
        {
            AlertID = SliceViewerAlertID,
            Place = () =>
            {
                // HeightAbove adds the gap again, so on a phone the two cancel out and the banner
                // sits directly on the bar: for a bar of 60, 40 + 20 = 60.
                float portraitY = UniversalAppMaster.IsIPhone() ? BarHeight - SlidingAlert.Gap : BarHeight;
                PlaceAboveBar(portraitY, accountForBar: true, forceToBottom: false);
                OpenCurrentAlert();
            },
        });

    public void RemoveSliceViewerLandscapeAlert()
    {
        // An alert raised since then has another ID and stays.
        if (currentAlert?.GetAlertID() == SliceViewerAlertID)
        {
            DestroyCurrentAlert();
        }
    }

    public IEnumerator BlankTagsInSettingsAlert() => Raise(new AlertWish("alert_tags_settings", AccentID, "alert_settings")
    {
        HasCloseButton = true,
        OnTap = () => OrvalisContentDrivenListManager.instance.OpenSettingsWindow(),
    });

    public IEnumerator ManualAccountSignOutPromptAlert() => SignedOutAlert("user_accounts_logged_out_alert");

    public IEnumerator AutoAccountSignOutPromptAlert() => SignedOutAlert("user_accounts_forced_log_out");

    /// <summary>
    /// With UntilClosed no timer starts, so the prompt stays until it is tapped, closed or
    /// replaced.
    /// </summary>
    private IEnumerator SignedOutAlert(string textID) => Raise(new AlertWish(textID, "alert_green", "alert_profile")
    {
        Seconds = UntilClosed,
        HasCloseButton = true,
        OnTap = () => OrvalisPopupManager.instance.OpenUserAccountsLogInPopupWindowFromSlidingAlert(),
    });
}
