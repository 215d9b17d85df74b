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
            ViewManager.instance.LaunchQuickview(view, viewModifyAction: NoteOpened);
            if (!hasWarnedOfAge && view.GetStringValue(ViewLibraryEntry.AdaptedKey) == "true")
            {
                hasWarnedOfAge = true;
                OrvalisPopupManager.instance.OpenOldFavoriteWarningPopupWindow();
            }
        }
    }
}
