using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.App;

// Others leave word in the settings, under keys that begin with "_". Each frame picks it up.
public sealed partial class guiMenu
{
    /// <summary>A share link that waits to be opened.</summary>
    public const string LinkKey = "_urlString";

    /// <summary>1 when a link was taken before the start had decided what to show.</summary>
    public const string LoadingLinkKey = "_loading_sharelink";

    private const string LoadContentKey = "_load_content";
    private const string ReportKey = "triggerAnalyticsHit";

    private readonly HashSet<string> toldVersions = [];
    private int loadContent;

    /// <summary>An older link that is sound and waits for the body. To decode it in every frame would hold that up.</summary>
    private string waitingLink = "";

    /// <summary>The link that set <see cref="shareLinkVersionFlag"/> was older than this program, not newer.</summary>
    public bool shareLinkOlder { get; set; }

    /// <summary>A link has switched the body; the window flashes once.</summary>
    public bool genderChanged { get; set; }

    public bool contentLoaded { get; private set; }

    private static bool IsPlayerReady => TimelineManagerFunctions.instance is { initialized: true };

    protected override void OnUpdate()
    {
        TakePlayedMovie();
        TakeLink();
        loadContent = Settings.GetInt(LoadContentKey);
        TakeReport();
        if (IsPlayerReady && tookScreenshot)
        {
            StepCapture();
            StepEmail();
        }
    }

    protected override void OnAfterUpdate()
    {
        contentLoaded |= loadContent != -1 && SystemLoader.instance is { finishedLoading: true } && IsPlayerReady;
        if (!contentLoaded)
        {
            return;
        }

        string textID = shareLinkOlder ? "incorrect_share_link_version_old" : "incorrect_share_link_version_new";
        if (shareLinkVersionFlag && toldVersions.Add(textID))
        {
            OrvalisPopupManager.instance.OpenShareLinkDifferentVersionPopupWindow(textID);
        }

        if (genderChanged)
        {
            StartRoutine(Flash());
        }

        shareLinkVersionFlag = genderChanged = false;
    }

    /// <summary>What a run that was killed has left behind is not meant for this one.</summary>
    private static void EmptyMailbox()
    {
        // After the loader's -1, or the content would never count as loaded.
        Settings.SetInt(LoadContentKey, 0);
        Settings.SetText(ReportKey, "");
        Settings.SetInt(LoadingLinkKey, 0);
        Settings.SetInt(EmailFinishedKey, 0);
        ForgetCapture();
    }

    private static void TakePlayedMovie()
    {
        if (Settings.GetInt("_playedMovie") != 1)
        {
            return;
        }

        Settings.SetInt("_playedMovie", 0);
        if (SearchScreen.instance?.IsOpen() == true)
        {
            AssetStoreAnalytics.changeScreen("Content Search");
        }
    }

    private static void TakeReport()
    {
        string trigger = Settings.GetText(ReportKey);
        if (trigger == "")
        {
            return;
        }

        Settings.SetText(ReportKey, "");
        if (trigger switch { "rate_ignore" => "Ignore", "rate_accept" => "Rate", "rate_remind" => "Remind", _ => null } is { } answer)
        {
            KestruneAnalyticsWrapper.doEventHit("Onboarding behavior", "Register pop-up", "Register: " + answer);
        }
        else
        {
            Log.Warning("Unknown analytics hit type");
        }
    }

    private static IEnumerator Flash()
    {
        SceneObject sheet = UniversalAppMaster.instance.GetCanvasObject().Box("Flash").Rect.Stretch().Owner;
        sheet.Add(new Image { Color = Color.White, CatchesPointer = false });
        yield return Wait.EndOfFrame;
        sheet.Destroy();
    }

    private void TakeLink()
    {
        string link = Settings.GetText(LinkKey);
        if (link == "")
        {
            return;
        }

        if (TimelineLinkFunctions.checkUserAccountShareLinkValidity(link))
        {
            Settings.SetText(LinkKey, "");
            Settings.SetInt(LoadingLinkKey, SaveStateManager.instance.loaded ? 0 : 1);
            TimelineLinkFunctions.LaunchShareLink(link);
        }
        else if (link != waitingLink && !TimelineLinkFunctions.checkValidity(link))
        {
            Settings.SetText(LinkKey, "");
        }
        else if (loadContent == -1)
        {
            if (GenderController.instance.IsGenderMale())
            {
                GenderController.instance.switchToFemaleViews(false);
            }

            Settings.SetInt(LoadContentKey, 0);
        }
        else if (contentLoaded && SaveStateManager.instance.HasSettled)
        {
            Settings.SetText(LinkKey, "");
            StartRoutine(PerformShareLink(link));
        }
        else
        {
            waitingLink = link;
        }
    }
}
