/*
 * Fills the loading screen that LoadingScreenTemplate builds and takes it away when asked.
 * OnCreate publishes the instance and records where the lower texts stand; the texts themselves
 * are filled in once localization is ready. Each frame OnUpdate lifts icon and title while the
 * startup question is open and, on an iPhone, moves the lower texts when the screen width changes.
 * While enabled, it marks the scene renderer as covered.
 */
namespace Orvalis.App;

/// <summary>Covers the window until the first view is up and the last session has been restored or declined.</summary>
public sealed class LoadingScreen : Component
{
    public const string IconPath = "universal_assets/loading/orvalis 2020_ios_subscription_app icon_loading";

    private const float QuestionClearance = 280;

    private (Text Text, Vector2 Position)[] lowerTexts = [];
    private float lastScreenWidth;
    /// <summary>
    /// How far icon and title are raised at present, so that MakeRoomForQuestion, which runs each
    /// frame, adds only the difference.
    /// </summary>
    private float lift;

    public static LoadingScreen? instance
    {
        get => field.OrNull();
        private set;
    }

    public required Text title { get; init; }

    public required Text message1 { get; init; }

    public required Text message2 { get; init; }

    public required Text version { get; init; }

    public required Image appIcon { get; init; }

    public void BeginDestroy() => StartRoutine(Close());

    /// <summary>Lets a screen of the canvas, and those in front of it, show over this one.</summary>
    public void SinkBelow(SceneObject screen)
    {
        Owner.SetParent(screen.Parent, keepWorldPlacement: false);
        // Taking the index of the screen puts this one just behind it. One that already lies
        // further back keeps its place.
        if (Owner.SiblingIndex > screen.SiblingIndex)
        {
            Owner.SiblingIndex = screen.SiblingIndex;
        }
    }

    protected override void OnCreate()
    {
        instance = this;
        // The unshifted positions must be recorded before the first update moves the texts.
        lowerTexts = [.. new[] { message1, message2, version }.Select(text => (text, text.Rect.AnchoredPosition))];
    }

    protected override void OnEnable() => SceneRenderer.IsCovered = true;

    protected override void OnDisable() => SceneRenderer.IsCovered = false;

    protected override void OnFirstFrame()
    {
        appIcon.Sprite = Sprite.Load(IconPath);
        StartRoutine(FillTexts());
    }

    protected override void OnUpdate()
    {
        MakeRoomForQuestion(StartupScreen.instance.IsAsking);
        // The last width starts at zero, so the first update on an iPhone places the texts too.
        if (lastScreenWidth == Screen.Width || !UniversalAppMaster.IsIPhone())
        {
            return;
        }

        lastScreenWidth = Screen.Width;
        var shift = new Vector2(-SetCanvasBounds.instance.Right(), SetCanvasBounds.instance.Bottom());
        // Counted from the recorded positions, so repeated changes of width do not add up.
        Array.ForEach(lowerTexts, lower => lower.Text.Rect.AnchoredPosition = lower.Position + shift);
    }

    /// <summary>Icon and name stand above the popup, where there is room for them.</summary>
    private void MakeRoomForQuestion(bool isAsked)
    {
        float wanted = isAsked ? QuestionClearance : 0;
        // Only a device that is not an iPad and lies in landscape lacks the room; there icon and
        // title are hidden while the question is open.
        bool hasRoom = !isAsked || UniversalAppMaster.IsIPad() || !OrientationManager.IsLandscape;
        foreach (Graphic part in (Graphic[])[appIcon, title])
        {
            // When the question opens this adds 280 - 0, on the following frames 280 - 280, and
            // when it closes 0 - 280.
            part.Rect.AnchoredPosition += new Vector2(0, wanted - lift);
            part.Enabled = hasRoom;
        }

        (lift, message1.Enabled, message2.Enabled) = (wanted, !isAsked, !isAsked);
    }

    private IEnumerator FillTexts()
    {
        LocalizationManager texts = LocalizationManager.instance;
        yield return Wait.Until(() => texts.uiReady);

        message1.Font = message2.Font = version.Font = texts.currFont;
        title.Font = texts.currFont with { Weight = title.Font.Weight };
        title.Value = LocalizationManager.Text("orvalis_title_2021");
        message1.Value = LocalizationManager.Text("loading_message1");
        message2.Value = LocalizationManager.Text("loading_message2") + (UniversalAppMaster.IsIPad() ? " " : "\n")
            + LocalizationManager.Text("loading_message3");
        version.Value = $"{LocalizationManager.Text("version")} {Constants.ModifiedVersionNumber}"
            + (texts.currentLanguage is "ja" or "zh-Hans" ? " \n" : "\n") + LocalizationManager.Text("copyright");
    }

    private IEnumerator Close()
    {
        yield return Wait.Until(() => SaveStateManager.instance is { HasSettled: true });
        Owner.Destroy();
    }
}
