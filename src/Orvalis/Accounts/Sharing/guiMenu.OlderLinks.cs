using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Menus;
using Orvalis.Overlays;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.App;

public sealed partial class guiMenu
{
    /// <summary>Questions about the view on screen. Answered after a link, they would save or clear the wrong one.</summary>
    private static readonly HashSet<PopupID> PopupsOfTheView =
    [
        PopupID.PromptUserAccount, PopupID.CreateFavorite, PopupID.CreateTourFromShareLink, PopupID.CheckSaveFromShareLinkTour,
        PopupID.CheckReplaceFavorite, PopupID.CheckReplaceFavoriteConfirmation, PopupID.CheckReplaceFavoriteInTour,
        PopupID.CheckReplaceFavoriteInTourConfirmation, PopupID.ShareOptions, PopupID.DeleteDrawingWarning,
        PopupID.ClearCurrentDrawingWarning, PopupID.ClearAllDrawingsWarning, PopupID.ClearAllTagsWarning,
        PopupID.NotepadClosingNotepad, PopupID.CreateTour, PopupID.QuitAppWarning,
    ];

    /// <summary>Opens a link of the older kind, which carries its view.</summary>
    public IEnumerator PerformShareLink(string origUrlString)
    {
        Log.Info("Received URL STRING: " + TimelineLinkFunctions.ForLog(origUrlString));
        if (OlderLink.Read(origUrlString) is not { Timeline: [var genderLetter, .. var script] } link)
        {
            yield break;
        }

        GrossAnatomyLabManager.instance?.ExitGrossAnatomyLabMode();
        MainButtonsControl.instance?.TurnOffDefinitionsAndDiseases();
        MakeWayForLink();
        bool isMale = genderLetter == 'Y';
        if (isMale != GenderController.instance.IsGenderMale())
        {
            genderButton();
            genderChanged = true;
        }

        if (QuizManager.Instance.IsQuizActive())
        {
            QuizManager.Instance.ExitQuiz();
        }

        toggleButtons("");
        if (!DrawManager.Instance.IsOff())
        {
            DrawManager.Instance.DetermineDrawMode();
        }

        KestruneAnalyticsWrapper.doEventHit("Share Link", "Share Link pressed");
        SelectionFunctions.instance.setLastSelectedObject(null);
        HistoryManager.instance.shouldHaltHistory = false;
        (shareLinkVersionFlag, shareLinkOlder) = (true, TimelineLinkFunctions.olderVersion(link.Version));

        var view = QuickviewJSON.Create(
            script, isMale ? GenderController.Male
                : GenderController.Female, TimelineLinkFunctions.decodeCurrentScene(link.SceneCode));
        view.fields.infoLink = link.InfoLink ?? "";
        if (link is { SceneCode: OlderLink.WithInfo, InfoLink: null })
        {
            view.AddCustomDataKeyVal(ViewSettings.INFO_BOX_IS_ALWAYS_ON, false);
            view.AddCustomDataKeyVal(ViewSettings.INFO_BOX_IS_ALWAYS_ON_TOUR, false);
        }

        yield return ViewManager.instance.LaunchQuickviewAsync(view);
    }

    /// <summary>Leaves the special modes and closes whatever would cover the view that a link is about to open.</summary>
    public void MakeWayForLink()
    {
        OrvalisPopupManager.instance.activePopupWindows
            .FindAll(window => PopupsOfTheView.Contains(window.getPopupID())).ForEach(window => window.Cancel());
        MoviePlayer.Instance?.Exit();
        UIBarManager.instance?.EnterSpotlight();
        BottomBarIPhone.instance?.EnterSpotlight();
        if (OnboardingScreenController.instance is { } slides && slides.IsOpen()
            && !OnboardingManager.IsOnboardingRequiredAtStartup())
        {
            slides.Close(animate: false);
        }

        if (NotecardDisplayUIScreen.instance is { } card && card.IsOpen())
        {
            card.DeactivateNotecardDisplay();
        }

        OrvalisContentDrivenListManager.instance?.FrontScreen?.CloseRoot();
        ViewScreen?[] screens = [SearchScreen.instance, MainMenuScreen.instance];
        foreach (ViewScreen screen in screens.OfType<ViewScreen>().Where(screen => screen.IsOpen()))
        {
            screen.AnimateOut();
        }
    }
}
