using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// Opens the info text of a view that is nothing without it, such as a guided tour, and closes it again afterwards. A view that comes
/// back has its text as it was left, or the body would stand elsewhere below it.
/// </summary>
public sealed class ViewTextOpener : Component
{
    private bool hasOpened;

    /// <summary>A text that somebody has opened on a tablet stays closed on a phone, where it would cover the model.</summary>
    public static void NoteText(QuickviewJSON view)
    {
        if (MainButtonsControl.instance?.infoButton.IsOn() is not { } isOpen)
        {
            return;
        }

        view.AddCustomDataKeyVal(ViewSettings.INFO_OPENS_ON_TABLET, isOpen);
        if (!isOpen || UniversalAppMaster.IsIPhone())
        {
            view.AddCustomDataKeyVal(ViewSettings.INFO_OPENS_WITH_VIEW, isOpen);
        }
    }

    protected override void OnFirstFrame() => ViewManager.instance.onInitializeQuickview += OnInitializeQuickview;

    // A step to the next stop leaves the button as the user has set it.
    private void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction)
    {
        if (!hasRootChanged || MainButtonsControl.instance?.infoButton is not { } button)
        {
            return;
        }

        // A text that only accompanies the model would cover it on a phone.
        bool opens = ViewSettings.IsFeatureOn(ViewSettings.INFO_OPENS_WITH_VIEW)
            || (UniversalAppMaster.IsIPad() && ViewSettings.IsFeatureOn(ViewSettings.INFO_OPENS_ON_TABLET));
        if (opens)
        {
            button.TurnOn(force: true);
        }
        else if (hasOpened || ViewSettings.IsFeatureOn(ViewSettings.IS_AS_IT_WAS_LEFT))
        {
            button.TurnOff(force: true);
        }

        hasOpened = opens;
    }
}
