namespace Orvalis.App;

/// <summary>Closes or undoes the last thing when the back key is pressed.</summary>
public sealed class AndroidBackButtonManager
{
    private static readonly AndroidBackButtonManager instance = new();

    public static AndroidBackButtonManager Instance() => instance;

    public void ActivateBackButton()
    {
        KestruneAnalyticsWrapper.doEventHit("Android", "Hardware Back Button");
        if (OrvalisPopupManager.instance is not { } popups || !popups.HasActivePopups())
        {
            LeaveScreenOrStepBack();
        }
        else if (popups.FrontWindow is not { ControlTookTheKeys: true })
        {
            popups.CancelAll();
        }
    }

    [Placeholder]
    private static void LeaveScreenOrStepBack() { }
}
