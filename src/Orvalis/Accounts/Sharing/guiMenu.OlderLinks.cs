using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.App;

public sealed partial class guiMenu
{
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
}
