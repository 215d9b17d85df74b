using Orvalis.Accounts;
using Orvalis.Anatomy;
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

        MakeWayForLink();
        toggleButtons("");
        KestruneAnalyticsWrapper.doEventHit("Share Link", "Share Link pressed");
        (shareLinkVersionFlag, shareLinkOlder) = (true, TimelineLinkFunctions.olderVersion(link.Version));

        string gender = genderLetter == 'Y' ? GenderController.Male : GenderController.Female;
        genderChanged = gender != GenderController.instance.getGender();
        var view = QuickviewJSON.Create(script, gender, TimelineLinkFunctions.decodeCurrentScene(link.SceneCode));
        view.fields.infoLink = link.InfoLink ?? "";
        if (link is { SceneCode: OlderLink.WithInfo, InfoLink: null })
        {
            view.AddCustomDataKeyVal(ViewSettings.INFO_BOX_IS_ALWAYS_ON, false);
            view.AddCustomDataKeyVal(ViewSettings.INFO_BOX_IS_ALWAYS_ON_TOUR, false);
        }

        yield return ViewManager.instance.LaunchQuickviewAsync(view);
    }
}
