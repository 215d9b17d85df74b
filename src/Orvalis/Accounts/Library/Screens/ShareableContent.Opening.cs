using Orvalis.Views;

namespace Orvalis.Accounts;

public sealed partial class ShareableContent
{
    private bool hasWarnedOfAge;

    /// <summary>Shows a notecard, or launches a view or tour that remembers this item, so that it can be replaced.</summary>
    public void Open()
    {
        if (m_content is ShareableNotecard notecard)
        {
            NotecardDisplayUIScreen.instance?.ActivateNotecardDisplay(m_contentName, notecard.LoadNotecardImage());
        }
        else if (View is { } view)
        {
            ViewManager.instance.LaunchQuickview(view, viewModifyAction: shown =>
            {
                shown.AddCustomDataKeyVal(SHAREABLE_CONTENT_TYPE, m_contentType);
                shown.AddCustomDataKeyVal(SHAREABLE_CONTENT_ID, m_contentID);
            });
            if (!hasWarnedOfAge && view.GetStringValue(ViewLibraryEntry.AdaptedKey) == "true")
            {
                hasWarnedOfAge = true;
                OrvalisPopupManager.instance.OpenOldFavoriteWarningPopupWindow();
            }
        }
    }
}
