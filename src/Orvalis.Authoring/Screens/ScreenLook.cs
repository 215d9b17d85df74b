namespace Orvalis.Authoring.Screens;

/// <summary>The texts, tones and small blocks that the parts of the authoring screen share.</summary>
internal static class ScreenLook
{
    public static readonly Tone Good = new("alert_green", "pulse_blue");
    public static readonly Tone Doubtful = new("alert_select_others", "innervation");
    public static readonly Tone Bad = new("alert_red", "blood_supply");
    public static readonly Tone Page = new("list_row", "systems_bg_2");

    public static readonly TextStyle Small = new(24);

    private const string KeyPrefix = "authoring_";
    private const float CopiedSeconds = 1.5f;

    /// <summary>Adds the tool's texts to those of the application, in the language of this start.</summary>
    public static void LoadTexts() => Embedded.Table("texts.tsv")
        .ForEach(row => LocalizationManager.instance.uiTextHash[KeyPrefix + row["key"]] = row[LocalizationManager.Language]);

    public static string Say(string key, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, LocalizationManager.Text(key), values);

    /// <summary>For paths, IDs and log lines, in which nothing is a tag.</summary>
    public static KestruneTextCS Plain(this SceneObject parent, string name, TextStyle style, Tone? tone = null,
        string value = "")
    {
        KestruneTextCS text = parent.Words(name, style, tone);
        (text.RichText, text.Value) = (false, value);
        text.Overflow = style.Wraps ? TextOverflow.Overflow : TextOverflow.Ellipsis;
        return text;
    }

    /// <summary>It says for a moment that it has copied.</summary>
    public static AnimatedButton CopyButton(this SceneObject parent, string name, Func<string> content)
    {
        AnimatedButton button = parent.TextButton(name, "authoring_copy", look: ButtonLook.Special, style: Small.OneLine);
        return button.OnClick(() =>
        {
            Clipboard.Text = content();
            button.StartRoutine(Acknowledge(button.text!.Owner.Require<UITextCS>()));
        });
    }

    /// <summary>How a run stands, as a text key, an icon and a tone.</summary>
    public static (string Key, string Icon, Tone Tone) Outcome(JobRun run) => run switch
    {
        { IsOver: false } => ("authoring_running", "play", Tone.Emphasis),
        { WasStopped: true } => ("authoring_stopped", "close", Bad),
        { Errors: > 0 } => ("authoring_finished_badly", "info", Doubtful),
        _ => ("authoring_finished", "check", Good),
    };

    private static IEnumerator Acknowledge(UITextCS label)
    {
        label.SetTextID("authoring_copied");
        yield return Wait.Seconds(CopiedSeconds);
        label.SetTextID("authoring_copy");
    }
}
