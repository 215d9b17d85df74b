namespace Orvalis.Menus;

/// <summary>Stands in for the settings list: background, text size and language, each stored and applied at once.</summary>
[Placeholder]
public static class DisplaySettingsPopup
{
    private const int MostInRow = 4;
    private const float SwatchSize = 32;

    private static readonly string[] FontSizes = ["small", "medium", "large"];
    private static readonly TextStyle HeadingStyle = TextStyle.PanelTitle with { FollowsFontSize = true };
    private static readonly TextStyle ChoiceStyle = TextStyle.Body.Centred.OneLine with { LineSpacing = 1 };

    public static void OpenDisplaySettingsPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.DisplaySettings, "settings_title", window =>
        {
            // No veil, or it would falsify the very colours that are being chosen.
            window.SetBackground(interactable: true);
            window.maxHeight = 900;
            window.displayBoxVerticalLayout.Spacing = Space.Large;

            var themes = AddChoices(window, "fade", "settings_background", Theme.All, Theme.Current, ChangeBackground);
            themes.ForEach(AddSwatch);
            string size = Settings.GetText(UniversalAppMaster.FontSizeKey);
            AddChoices(window, "note_text", "settings_text_size", FontSizes, size, UniversalAppMaster.SetFontSize);
            AddChoices(window, "definitions", "settings_language", Languages.All, LocalizationManager.Language,
                LocalizationManager.instance.ChangeLanguage);
            return [new PopupAnswer("done")];
        });

    private static void ChangeBackground(string theme)
    {
        Settings.SetText(Theme.SettingKey, theme);
        if (UIBarManager.instance is { } bar)
        {
            bar.SwitchBackground(theme);
        }
        else
        {
            guiMenu.instance.SpreadTheme(theme);
        }
    }

    /// <param name="values">Each is also the key of its label and the name of its button.</param>
    private static List<AnimatedButton> AddChoices(PopupWindow window, string icon, string titleID, IReadOnlyList<string> values,
        string chosen, Action<string> apply)
    {
        SceneObject group = window.displayBox.Column(titleID, Space.Small);
        window.displayElements.Add(group);
        SceneObject heading = group.Row("Heading", Space.Small);
        heading.Icon(icon, Sizes.SmallIcon, "button");
        heading.Label(titleID, HeadingStyle, "popup_text");

        List<AnimatedButton> choices = [];
        foreach (string[] line in values.Chunk(MostInRow))
        {
            SceneObject row = group.FilledRow("Choices", Space.Small);
            choices.AddRange(line.Select(value => row.TextButton(value, value, look: ButtonLook.Popup, style: ChoiceStyle)));
        }

        foreach (AnimatedButton choice in choices)
        {
            choice.AsSwitch().ShareWidth().onceOnStaysOn = true;
            choice.Owner.Require<LayoutElement>().MinHeight = Sizes.FieldHeight;
            choice.OnClick(() =>
            {
                choices.FindAll(other => other != choice).ForEach(other => other.TurnOff());
                apply(choice.Owner.Name);
                Settings.Save();
            });
        }

        choices.Find(choice => choice.Owner.Name == chosen)?.TurnOn(force: true);
        return choices;
    }

    private static void AddSwatch(AnimatedButton choice)
    {
        SceneObject swatch = choice.Owner.Box("Swatch").Sized(SwatchSize, SwatchSize);
        swatch.MoveToFirst();
        swatch.Add(new Image
        {
            Color = Theme.Background(choice.Owner.Name) ?? Color.White,
            Radii = CornerRadii.Full,
            BorderWidth = Sizes.Line,
            BorderColor = ColorManager.instance.GetColor("popup_inputfield_border"),
            CatchesPointer = false,
        });
    }
}
