namespace Orvalis.UI;

/// <summary>Shows the spinner while either of the two busy flags is set. It stays awake while the spinner is hidden.</summary>
public sealed class SpinnerSwitch : Component
{
    private bool wasBusy;

    protected override void OnAfterUpdate()
    {
        bool isBusy = Settings.GetInt(Spinner.MailboxKey) == 1 || UniversalAppMaster.instance.spinnerActive
            || AssetAddressLoader.instance is { assetsDisplayingSpinner: > 0 };
        if (isBusy || wasBusy)
        {
            Spinner.instance?.SpinnerOn(isBusy);
        }

        wasBusy = isBusy;
    }
}
