namespace Orvalis.Menus;

/// <summary>One row of a list screen: a stripe, an icon, a title, a subtitle and something at the right.</summary>
public class ContentDrivenListElement : Component
{
    public const string RIGHT_SIDE_EMPTY = "Empty";
    public const string RIGHT_SIDE_TOGGLE = "Toggle";
    public const string RIGHT_SIDE_TEXT_FROM_PREF = "Text Based on Player Pref";
    public const string RIGHT_SIDE_TEXT_FROM_FUNCTION = "Text Based on Function";
    public const string RIGHT_SIDE_ARROW = "Nav Arrow";
    public const string RIGHT_SIDE_TEXT = "Text";

    private const int ExtensionLength = 4;
    private const float BlankOpacity = 0.3f;

    private string enabledPlayerPref = "";
    private string relatedViewSetting = "";
    private ContentDrivenListScreenJSON? childListScreen;
    private int shade;

    public KestruneImageCS stripe { get; init; } = null!;

    public KestruneImageCS leftIcon { get; init; } = null!;

    public UITextCS leftTextTitle { get; init; } = null!;

    public UITextCS leftTextSubtitle { get; init; } = null!;

    /// <summary>Where a kind of row puts its switch, mark or text.</summary>
    public SceneObject rightArea { get; init; } = null!;

    /// <summary>The arrow of a row that leads on.</summary>
    public KestruneImageCS rightImage { get; init; } = null!;

    /// <summary>Veils the row while it is disabled.</summary>
    public SceneObject blockTapsObject { get; init; } = null!;

    /// <summary>A radio row has none.</summary>
    public Button? button => Owner.Get<Button>();

    public RowLayout layoutGroup => Owner.Require<RowLayout>();

    public string listElementID { get; private set; } = "";

    public ContentDrivenListScreen parentScreen { get; private set; } = null!;

    public ContentDrivenListManager manager { get; private set; } = null!;

    public bool hasButtonAction { get; private set; }

    public bool OpensChild => childListScreen is not null;

    /// <summary>Keeps it disabled from the next refresh on, such as the one that follows a change of the window's size.</summary>
    public bool IsLocked { get; set; }

    /// <summary>More than the usual height when a text wraps.</summary>
    public float Height => Owner.IsActive ? Owner.Rect.PreferredSize(Axis.Vertical) : Sizes.RowHeight;

    protected string buttonCallback { get; set; } = "";

    protected string m_relatedRightSetting { get; private set; } = "";

    /// <summary>What the right-hand area shows: a stored key, "key|value" or the name of an operation.</summary>
    protected string relatedPlayerPref { get; private set; } = "";

    public virtual int GetBackgroundColorState() => shade;

    public virtual void SetListElement(ContentDrivenListElementJSON record, int backgroundShade, ContentDrivenListScreen screen,
        ContentDrivenListManager callingManager)
    {
        ContentDrivenListElementJSONFields fields = record.fields;
        Initialize(callingManager, fields.id ?? "", screen, backgroundShade, fields.enabledPlayerPref, fields.relatedViewSetting);
        SetTitle(fields.title ?? "", fields.titleColorId);
        SetSubtitle(fields.subtitle ?? "", fields.subtitleColorId);
        SetIcon(fields.icon ?? "", fields.iconColorId);
        SetRightArea(fields.rightAreaSetting ?? "", fields.relatedPlayerPref ?? "", fields.rightColorId);
        if (fields.childListScreen is { } child)
        {
            SetButtonPressWithChildListScreen(child);
        }
        else
        {
            SetButtonPressWithCallback(fields.buttonCallback ?? "");
        }

        UpdateElement();
    }

    /// <param name="shownIf">A condition on stored settings; see <see cref="ListConditions"/>.</param>
    /// <param name="enabledIf">A condition on the current view.</param>
    public virtual void Initialize(ContentDrivenListManager callingManager, string id, ContentDrivenListScreen screen,
        int backgroundShade = 0, string? shownIf = null, string? enabledIf = null)
    {
        (manager, listElementID, parentScreen) = (callingManager, id, screen);
        (enabledPlayerPref, relatedViewSetting) = (shownIf ?? "", enabledIf ?? "");
        Owner.Name = id;
        SetShade(backgroundShade);
    }

    public virtual void SetTitle(string text, string? colorID = null, bool isTranslated = false) =>
        Fill(leftTextTitle, text, colorID, isTranslated);

    public virtual void SetSubtitle(string text, string? colorID = null, bool isTranslated = false)
    {
        leftTextSubtitle.Owner.SetActive(text != "");
        Fill(leftTextSubtitle, text, colorID, isTranslated);
    }

    /// <param name="path">A resource with an extension of four characters, such as ".png", whatever its real one.</param>
    public virtual void SetIcon(string path, string? colorID = null)
    {
        leftIcon.Sprite = LoadIcon(path);
        leftIcon.Owner.SetActive(leftIcon.Sprite is not null);
        ListTones.Tint(leftIcon, colorID);
    }

    public virtual void SetRightArea(string kind, string binding, string? colorID = null) =>
        (m_relatedRightSetting, relatedPlayerPref) = (kind, binding);

    /// <summary>Only a text row shows it.</summary>
    public virtual void SetRightAreaText(string text, string? colorID = null, bool showArrow = false) { }

    public virtual void SetButtonPressWithChildListScreen(ContentDrivenListScreenJSON child)
    {
        childListScreen = child;
        SetButtonPressWithAction(OpenListScreen);
    }

    public virtual void SetButtonPressWithCallback(string callback)
    {
        buttonCallback = callback;
        SetButtonPressWithAction(callback == "" ? null : ButtonPress);
    }

    /// <summary>Replaces what a press did before; with none the row cannot be pressed.</summary>
    public virtual void SetButtonPressWithAction(Action? action)
    {
        hasButtonAction = action is not null && button is not null;
        button?.RemoveAllListeners();
        button?.Clicked += action;
        button?.Interactable = hasButtonAction;
        rightImage.Owner.SetActive(hasButtonAction && m_relatedRightSetting == RIGHT_SIDE_ARROW);
    }

    public virtual void OpenListScreen() => manager.OpenListScreenWithJSON(childListScreen, parentScreen);

    public virtual void ButtonPress() => ListCallbacks.Send(buttonCallback);

    /// <summary>Makes it a mere stripe, a faint one so that it is not taken for a row that failed to load.</summary>
    public virtual void SetEmpty(int backgroundShade)
    {
        SetShade(backgroundShade);
        stripe.Tint = Color.White.WithAlpha(BlankOpacity);
        SetTitle("");
        SetSubtitle("");
        SetIcon("");
        SetButtonPressWithAction(null);
    }

    public virtual void UpdateElementWithBackgroundColor(int backgroundShade)
    {
        UpdateElement();
        SetShade(backgroundShade);
    }

    /// <summary>Also enables a row that code has disabled, unless it is locked.</summary>
    public virtual void UpdateElement()
    {
        layoutGroup.Padding = ListTemplates.RowPadding;
        UpdateVisibilityFromPlayerPref();
        UpdateRelatedPlayerPrefInfo();
        UpdateEnabledForViewSettings();
    }

    public virtual void UpdateVisibilityFromPlayerPref() =>
        Owner.SetActive(enabledPlayerPref == "" ? Owner.IsActive : ListConditions.ShowsRow(enabledPlayerPref));

    public virtual void UpdateRelatedPlayerPrefInfo() { }

    public virtual void UpdateEnabledForViewSettings() =>
        SetElementEnabled(!IsLocked && ListConditions.EnablesRow(relatedViewSetting));

    public virtual void SetElementEnabled(bool isEnabled)
    {
        blockTapsObject.SetActive(!isEnabled);
        button?.Interactable = isEnabled && hasButtonAction;
    }

    protected static Sprite? LoadIcon(string? path)
    {
        if (string.IsNullOrEmpty(path))
        {
            return null;
        }

        Sprite? icon = path.Length > ExtensionLength ? Sprite.Load(path[..^ExtensionLength]) : null;
        if (icon is null)
        {
            Log.Once(LogLevel.Warning, $"A list row names the icon \"{path}\", which does not exist.");
        }

        return icon;
    }

    protected static void Fill(UITextCS target, string text, string? colorID, bool isTranslated)
    {
        target.Show(text, isTranslated);
        ListTones.Tint((KestruneTextCS)target.GetTextComponent(), colorID);
    }

    private void SetShade(int backgroundShade)
    {
        shade = backgroundShade;
        stripe.Toned(shade == 0 ? ListTones.Row : ListTones.AlternateRow);
    }
}
