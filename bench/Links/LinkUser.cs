/*
 * Plays a fixed round of input on each link: opening it, turning, tapping, answering a quiz if
 * there is one, hiding, undoing, and changing language and sex. Use is lazy, so a step runs only
 * when the caller asks for it, and the caller can judge one before the next begins. Time carries
 * out a step and then lets frames pass until AwaitRest finds the application idle.
 */
using Orvalis.Bench.Cross;
using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Links;

/// <summary>Opens a link and goes on as people do. Each step is told with the longest time for which it held the window up.</summary>
internal sealed class LinkUser(Pace pace)
{
    /// <summary>One of them at least is drawn.</summary>
    public const int QuietFrames = 10;

    private static readonly string[] LanguagesInTurn = [Languages.Japanese, Languages.German, Languages.English];

    private int languageChanges;

    public IEnumerable<(string Step, TimeSpan Hold)> Use(string link)
    {
        QuickviewJSON? before = ViewManager.instance.GetCurrentRootView();
        yield return Time("opening", () => Settings.SetText(guiMenu.LinkKey, link));
        OrvalisPopupManager.instance.activePopupWindows.ToList().ForEach(window => window.Close(force: true));
        // Compared only after the popups are closed. With the same root view as before, the link
        // has shown nothing, and opening stays its only step.
        if (ViewManager.instance.GetCurrentRootView() == before)
        {
            yield break;
        }

        Opened++;
        yield return Time("a turn", () => SyntheticInput.Drag(new Vector2(200, 400), new Vector2(230, 410), 3));
        if (MainButtonsControl.instance?.infoButton.Owner is { } info && PatientUser.CanPress(info))
        {
            yield return Click("its text", info.Rect.ScreenRect.Center);
        }

        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        Dictionary<string, Vector2> inSight = PatientUser.StructuresInSight();
        // The structure nearest to the middle, or the middle itself when none is in sight.
        yield return Click("a tap", inSight.Values.DefaultIfEmpty(middle).MinBy(point => Vector2.Distance(point, middle)));
        if (QuizManager.Instance.IsQuizActive())
        {
            yield return Time("an answer", QuizManager.Instance.SubmitAnswer);
            yield return Time("the right answer", QuizManager.Instance.GiveUpAndSelectCorrectAnswer);
            yield return Time("the next question", QuizManager.Instance.GoToNextQuestion);
        }

        yield return Time("hiding", () => SyntheticInput.Strike(Key.H));
        yield return Time("undo", () => SyntheticInput.Strike(Key.Z));
        if (ViewManager.instance.GetActiveSubviewParent() is { } parent)
        {
            yield return Time("the next stop", () => ViewManager.instance.LaunchNextSubview(parent, wrap: true));
        }

        // The count goes on from link to link, so three links in a row get Japanese, German and
        // English.
        string language = LanguagesInTurn[languageChanges++ % LanguagesInTurn.Length];
        yield return Time("another language", () => Preferences.SetLanguage(language));
        yield return Time("the other sex", () => Preferences.SetGender(GenderController.instance.OtherGender));
        yield return Time("reset", HistoryManager.instance.Refresh);
    }

    /// <summary>How many links have shown something.</summary>
    public int Opened { get; private set; }

    /// <summary>Requests and launches follow one another with frames in between.</summary>
    public void AwaitRest()
    {
        // Ends after ten calls in a row without work. Anything under way sets the count back, and
        // the loop's own step then makes it 1.
        for (int quiet = 0; quiet < QuietFrames; quiet++)
        {
            pace.Frames();
            quiet = ViewManager.instance.IsLaunching || Stage.Web.WebTransfer.AnyUnderWay || SaveStateManager.instance.IsRestoring
                || InputState.HasWaitingEvents ? 0 : quiet;
        }
    }

    private (string, TimeSpan) Click(string step, Vector2 point)
    {
        SyntheticInput.MoveTo(point);
        // Lets the pointer arrive before the click. This frame is not in the step's time, because
        // Time overwrites LongestFrame.
        pace.Frames();
        return Time(step, () => SyntheticInput.Click(point));
    }

    private (string, TimeSpan) Time(string step, Action act)
    {
        TimeSpan start = OwnTime.Now;
        act();
        // The action itself counts as the first frame. If it takes 0.3 s and a later frame 0.8 s,
        // the hold is 0.8 s, not their sum.
        pace.LongestFrame = OwnTime.Now - start;
        AwaitRest();
        return (step, pace.LongestFrame);
    }
}
