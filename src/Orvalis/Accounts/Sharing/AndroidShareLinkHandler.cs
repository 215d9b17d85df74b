using Orvalis.Views;

namespace Orvalis.Accounts;

/// <summary>Takes the links that come from the system or from the command line.</summary>
public sealed class AndroidShareLinkHandler : Manager<AndroidShareLinkHandler>
{
    public void handleSharedLinkReceived(string text)
    {
        Log.Info("Received shared link : " + TimelineLinkFunctions.ForLog(text));
        Settings.SetText(guiMenu.LinkKey, text);
        StartRoutine(TellIfBroken(text));
    }

    protected override void OnFirstFrame()
    {
        if (UniversalAppMaster.instance.Options.Link is { } link)
        {
            StartRoutine(TellIfBroken(link));
        }
    }

    // The mailbox drops it without a word, and a window that merely comes to the front would be a riddle.
    private static IEnumerator TellIfBroken(string link)
    {
        yield return Wait.Until(() => LoadingScreen.instance is null && !AccountNotices.IsStartUndecided);
        if (!TimelineLinkFunctions.IsLink(link))
        {
            OrvalisPopupManager.instance.OpenShareLinkErrorPopup("share_link_broken");
        }
    }
}
