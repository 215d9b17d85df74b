/*
 * Builds the tool's window and keeps it in step with the running tool. Open creates the
 * components; the window itself is put together only once the localised texts are ready, and only
 * then are the handlers for resizing, closing and focus attached. BuildPages makes a tab and a
 * page for each group of jobs plus one for the settings and records them in pages, from which Show
 * picks the one to display. In practice mode a further bar is added, and job rows wait while it is
 * working.
 */
using Orvalis.Authoring.StandIn;
using Quorvane.EventSystem.Controls;
using Stage.Input;
using static Orvalis.Authoring.Screens.ScreenLook;

namespace Orvalis.Authoring.Screens;

/// <summary>The tool's window: groups on the left, their jobs in the middle, the running job and the log on the right.</summary>
/// <param name="ground">None when the tool talks to a real service.</param>
public sealed class AuthoringScreen(ContentfulUploader tool, PracticeGround? ground, string settingsFile) : Component
{
    /// <summary>
    /// Shares the keys of pages with the job groups, so no group may have this name.
    /// </summary>
    private const string SettingsPageName = "settings";
    private const float GroupsWidth = 440;

    /// <summary>A narrower window shrinks the whole screen, as a lower one does.</summary>
    private const float LeastWidth = 2400;

    /// <summary>
    /// Keyed by the group names in the job table. A group without an entry here makes BuildPages
    /// fail with a KeyNotFoundException, so a new group needs one, along with its
    /// "authoring_group_" text.
    /// </summary>
    private static readonly Dictionary<string, (string Icon, string NoteKey)> Groups = new()
    {
        ["cleanup"] = ("eraser", "authoring_note_any"),
        ["terms"] = ("definitions", "authoring_note_any"),
        ["records"] = ("download", "authoring_note_any"),
        ["landmarks"] = ("skeletal", "authoring_note_chain"),
        ["muscles"] = ("muscular", "authoring_note_chain"),
        ["explore"] = ("details", "authoring_note_explore"),
        ["quizzes"] = ("tab_quizzes", "authoring_note_any"),
        ["links"] = ("share_link", "authoring_note_any"),
        ["media"] = ("tab_movies", "authoring_note_media"),
        ["languages"] = ("note_text", "authoring_note_any"),
    };

    private readonly LogBook book = new();
    private readonly Dictionary<string, (AnimatedButton Tab, SceneObject Page)> pages = [];
    /// <summary>
    /// Stays null with a real service. The job rows read it on each check, not when they are built.
    /// </summary>
    private StandInBar? standInBar;

    /// <summary>Puts up the tool and its screen. The content pack must be among the resources.</summary>
    public static ContentfulUploader Open(ToolSettings settings, PracticeGround? ground, string settingsFile)
    {
        var root = new SceneObject("Authoring");
        root.Add<LocalizationManager>();

        // Popups hear Tab and Return through the application's bindings.
        root.Add<Controls>();
        ContentfulUploader tool = root.Add(new ContentfulUploader(settings));
        root.Add(new AuthoringScreen(tool, ground, settingsFile));
        return tool;
    }

    /// <summary>
    /// Subscribed at creation, before the window exists, so the book already holds the messages
    /// written while the texts load.
    /// </summary>
    protected override void OnCreate() => Log.Written += book.Add;

    protected override void OnFirstFrame() => StartRoutine(BuildWhenTextsAreThere());

    protected override void OnUpdate()
    {
        if (InputState.WentDown(Key.Escape))
        {
            OrvalisPopupManager.instance?.CancelAll();
        }
    }

    /// <summary>
    /// Both events are static and would otherwise keep this screen reachable after its end.
    /// Removing Rescale does nothing if the screen goes before it was ever attached.
    /// </summary>
    protected override void OnDestroy()
    {
        Log.Written -= book.Add;
        Screen.Resized -= Rescale;
    }

    private static void Rescale()
    {
        ScalingManager.UpdateScaling();
        // Applied after UpdateScaling so that the limit has the last word. A window 1200 wide gets
        // a factor of at most 1200 / 2400 = 0.5, however tall it is.
        ScalingManager.canvasScalerRef?.ScaleFactor = Math.Min(ScalingManager.ScaleFactor, Screen.Width / LeastWidth);
    }

    private static void MoveFocus(bool backwards)
    {
        // While a popup covers the screen, the focus behind it must not move. Otherwise the newly
        // selected control is also scrolled into view if it sits in a scroll list.
        if (!OrvalisPopupManager.instance.IsCoveringScreen)
        {
            Focus.MoveWithin(ScalingManager.instance.Owner, backwards);
            Focus.Selected?.GetInParents<ScrollView>()?.Reveal(Focus.Selected.Rect);
        }
    }

    // A job that creates would make its first part again when it is run once more.
    private bool MayClose()
    {
        // The question is asked only if no popup is open, so repeated attempts to close do not
        // pile up. Closing is refused for as long as the job runs, even while the question is
        // showing; the way out then is the popup's own answer, which quits.
        if (tool.IsBusy && !OrvalisPopupManager.instance.IsCoveringScreen)
        {
            OrvalisPopupManager.instance.Ask(JobRow.Question, "authoring_ask_close_title", "authoring_ask_close",
                new("authoring_let_finish"), new("authoring_close", () => Host.Quit()));
        }

        return !tool.IsBusy;
    }

    private IEnumerator BuildWhenTextsAreThere()
    {
        // The order matters from here on: labels need the texts, Rescale needs the scaler that
        // Build adds, and Show needs the pages that Build registers.
        yield return Wait.Until(() => LocalizationManager.instance.uiReady);
        LoadTexts();
        SceneObject.Build(Build);
        Rescale();
        Screen.Resized += Rescale;
        Host.MayClose = MayClose;
        Controls.OnChangeUIFocusNext += () => MoveFocus(backwards: false);
        Controls.OnChangeUIFocusPrevious += () => MoveFocus(backwards: true);
        // Opens the group of the first job in the table, or the settings if one of the basic ones
        // is not usable, since no job could start without them.
        Show(ToolSettings.Basic.All(tool.Configuration.IsUsable) ? Job.All[0].Group : SettingsPageName);
    }

    private SceneObject Build()
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<CanvasRoot>();
        canvas.Add<ScalingManager>();
        canvas.Add<SetCanvasBounds>();
        SceneObject screen = canvas.Column("Authoring screen").Rect.Stretch().Owner;
        screen.Fill(Page);
        BuildTopBar(screen);
        screen.Divider();

        SceneObject middle = screen.FilledRow("Middle").Sized(height: 0).Grow(height: 1);
        SceneObject tabs = middle.ScrollList("Groups", Space.Hair, new Edges(Space.Medium)).Sized(width: GroupsWidth).Owner;
        tabs.Fill(Tone.Bar);
        middle.Divider();
        BuildPages(tabs.Require<ScrollView>().Content.Owner, middle.Box("Pages").ShareWidth().Grow(width: 1.2f));
        middle.Divider();
        SceneObject report = middle.Column("Report").ShareWidth();
        report.Fill(Tone.Panel);
        RunCard.Build(report, tool);
        report.Divider();
        LogPanel log = LogPanel.Build(report, book);
        // Brings a reader who has scrolled up back to the newest lines when a job begins.
        tool.JobStarted += _ => log.ScrollToEnd();

        if (ground is not null)
        {
            screen.Divider();
            // Built after the job rows, which is why they are given a function that looks at the
            // field rather than the bar itself.
            standInBar = StandInBar.Build(screen, tool, ground);
        }

        Templates.Instantiate(OrvalisPopupManager.Template, canvas);
        return canvas;
    }

    private void BuildTopBar(SceneObject screen)
    {
        SceneObject bar = screen.Row("Top bar", Space.Medium, new Edges(Space.Wide, 0)).Sized(height: Sizes.TopBarHeight);
        bar.Fill(Tone.Bar);
        bar.Icon("tools");
        bar.Label("authoring_title", TextStyle.Heading.OneLine, name: "Title");
        bar.Spacer();

        ToolSettings settings = tool.Configuration;
        // Counted once, while the bar is built. With none missing there is no button; otherwise
        // the button has no text key, as its label is made from the count.
        if (ToolSettings.Used.Count(name => !settings.IsUsable(name)) is > 0 and var missing)
        {
            bar.TextButton("Missing settings", null, "info", ButtonLook.Special with { Ink = Bad }, Small.OneLine)
                .OnClick(() => Show(SettingsPageName)).text!.Value = Say("authoring_missing_count", missing);
        }

        // Marks the real service as the doubtful case, because jobs run against it change real
        // content.
        bar.Box("Dot").Sized(Space.Medium, Space.Medium).Fill(ground is null ? Doubtful : Good, CornerRadii.Full);
        bar.Label(ground is null ? "authoring_real_service" : "authoring_stand_in", TextStyle.PanelTitle, name: "Service");
        // The address is parsed only if the setting is usable, as the Uri constructor throws on
        // text that is no absolute address. Authority leaves host and port, without scheme or
        // path.
        string address = settings.IsUsable(ToolSettings.BaseServer) ? new Uri(settings[ToolSettings.BaseServer]).Authority : "?";
        bar.Plain("Address", TextStyle.Row.OneLine, Tone.Quiet, $"{address}  ·  {settings[ToolSettings.SpaceID]}");
    }

    private void BuildPages(SceneObject tabs, SceneObject room)
    {
        // GroupBy keeps the order of first appearance, so the tabs follow the job table, and a
        // group whose rows are scattered there still gets a single page.
        foreach (IGrouping<string, Job> group in Job.All.GroupBy(job => job.Group))
        {
            (string icon, string noteKey) = Groups[group.Key];
            SceneObject page = AddPage(group.Key, "authoring_group_" + group.Key, icon, noteKey);
            foreach (Job job in group)
            {
                page.Divider();
                // Without a practice bar the pattern also matches, so the service then counts as
                // ready.
                JobRow.Build(page, job, tool, () => standInBar is not { IsWorking: true });
            }
        }

        tabs.Box("Gap").Sized(height: Space.Large);
        string note = ground is null ? "authoring_note_settings" : "authoring_note_stand_in";
        SettingsPage.Fill(AddPage(SettingsPageName, "authoring_settings", "settings", note), tool.Configuration, settingsFile);

        // Returns the content of the list, to which the caller adds rows, but records the list as
        // a whole, so that Show hides the scroll view together with its content.
        SceneObject AddPage(string name, string titleKey, string icon, string noteKey)
        {
            AnimatedButton tab = tabs.TextButton("Tab " + name, titleKey, icon, alignment: Alignment.MiddleLeft)
                .AsSwitch().Sized(height: Sizes.RowHeight).OnClick(() => Show(name));
            ScrollView list = room.ScrollList("Page " + name, padding: new Edges(Space.Huge, Space.Large));
            pages[name] = (tab, list.Rect.Stretch().Owner);
            SceneObject heading = list.Content.Owner.Column("Heading", Space.Hair, new Edges(0, Space.Medium));
            heading.Label(titleKey, TextStyle.StructureName, name: "Title");
            heading.Label(noteKey, TextStyle.Body, Tone.Quiet, "Note");
            return list.Content.Owner;
        }
    }

    /// <summary>
    /// Sets all tabs, not just the clicked one, so a change made from code, such as by the button
    /// for missing settings, leaves exactly one tab on. The name must be a key of pages, or every
    /// page is hidden.
    /// </summary>
    private void Show(string shown)
    {
        foreach ((string name, (AnimatedButton tab, SceneObject page)) in pages)
        {
            page.SetActive(name == shown);
            if (name == shown)
            {
                tab.TurnOn();
            }
            else
            {
                tab.TurnOff();
            }
        }
    }
}
