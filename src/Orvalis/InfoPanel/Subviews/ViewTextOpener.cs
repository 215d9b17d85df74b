using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// Opens the info text of a view that is nothing without it, such as a guided tour, and closes it again afterwards. A view that comes
/// back has its text as it was left, or the body would stand elsewhere below it. An upright phone has no room for that text beside
/// the tools, so there it makes way for what is selected.
/// </summary>
public sealed class ViewTextOpener : ComponentSingleton<ViewTextOpener>
{
    private bool hasOpened;

    /// <summary>Nobody has opened it again beside something selected.</summary>
    private bool mayMakeWay;

    /// <summary>Opens the text again that has made way.</summary>
    private Action? reopen;

    private static MainButtonsControl? Row => MainButtonsControl.instance;

    /// <summary>A text that somebody has opened on a tablet stays closed on a phone, where it would cover the model.</summary>
    public static void NoteText(QuickviewJSON view)
    {
        if (Row is null)
        {
            return;
        }

        // Who has opened it again beside the selection finds it so.
        bool isOnScreen = Row.infoButton.IsOn(), hasMadeWay = !isOnScreen && instance?.reopen is not null, isOpen = isOnScreen || hasMadeWay;
        view.AddCustomDataKeyVal(ViewSettings.INFO_HAS_MADE_WAY, hasMadeWay);
        view.AddCustomDataKeyVal(ViewSettings.INFO_OPENS_ON_TABLET, isOpen);
        if (!isOpen || UniversalAppMaster.IsIPhone())
        {
            view.AddCustomDataKeyVal(ViewSettings.INFO_OPENS_WITH_VIEW, isOpen);
        }
    }

    protected override void OnFirstFrame()
    {
        ViewManager.instance.onInitializeQuickview += OnInitializeQuickview;
        SelectionFunctions.instance.onSelectionChange += MakeWayForSelection;

        // Undo replaces the selection by parts, and says so at its end.
        HistoryManager.instance.onHistoryChanged += () => MakeWayForSelection("");
        OrientationManager.Instance.onOrientationChange += FollowRotation;
    }

    // A step to the next stop leaves the button as the user has set it.
    private void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction)
    {
        if (!hasRootChanged || Row?.infoButton is not { } button)
        {
            ComeBack();
            return;
        }

        reopen = null;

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

        hasOpened = mayMakeWay = opens;
    }

    private void FollowRotation(bool isLandscape)
    {
        if (isLandscape)
        {
            ComeBack();
        }
        else
        {
            MakeWayForSelection(ContentBoxMode.DoNotUpdate);
        }
    }

    private void MakeWayForSelection(string mode)
    {
        if (!SelectionFunctions.instance.LastSelectedObject.IsPresent())
        {
            if (mode != ContentBoxMode.DoNotUpdate)
            {
                ComeBack();
            }

            return;
        }

        if (!mayMakeWay || reopen is not null || !InfoBox.LiesOverBody || Row is not { } row || !row.infoButton.IsOn())
        {
            return;
        }

        // What a view selects by itself is what its text is about. Who has left it with both finds both, and goes on with them.
        if (!ViewManager.instance.CurrentlyLoadingView() || ViewSettings.IsFeatureOn(ViewSettings.INFO_HAS_MADE_WAY))
        {
            reopen = row.CloseTexts();
        }
        else
        {
            mayMakeWay = !ViewSettings.IsFeatureOn(ViewSettings.IS_AS_IT_WAS_LEFT);
        }
    }

    // Who has asked for another text meanwhile goes on reading that.
    private void ComeBack()
    {
        mayMakeWay &= reopen is null || Row?.infoButton.IsOn() != true;
        if (Row is { IsTextOpen: false })
        {
            reopen?.Invoke();
        }

        reopen = null;
    }
}
