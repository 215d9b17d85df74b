namespace Orvalis.Accounts;

/// <summary>Takes a link that the system delivers while the window is open.</summary>
public sealed class AndroidShareLinkHandler : Manager<AndroidShareLinkHandler>
{
    public void handleSharedLinkReceived(string text)
    {
        Log.Info("Received shared link : " + text);
        Settings.SetText(guiMenu.LinkKey, text);
    }
}
