/*
 * Builds one screen out of a tool bar, an info panel and a form, works it like a user, and checks
 * it in three pairs of language and theme. Sample puts the screen together from AddBar, AddPanel
 * and AddForm, and the test then finds the pieces by the names they were given there, so a name
 * changed in a builder must change in the test too. Colours are read from a screenshot, one pixel
 * near the left edge of a part, while focus and the chosen value are read from the running
 * objects.
 */
namespace Journeys.Tests;

/// <summary>A sample screen of every building block, with the real texts, icons and colours.</summary>
public sealed class BlocksJourneys
{
    [Theory]
    [InlineData("en", Theme.White)]
    [InlineData("de", Theme.Black)]
    [InlineData("ja", Theme.Grey)]
    public void The_blocks_fit_their_texts_take_the_theme_and_can_be_worked(string language, string theme) => Journey.Run(user =>
    {
        SceneObject sample = Templates.Instantiate(Sample, ScalingManager.canvasScalerRef!.Owner);
        SceneObject Part(string name) => sample.FindDescendant(name)!;
        Themed.Apply(sample, theme);
        user.Frames(2);
        AnimatedButton definition = Part("Definition").Require<AnimatedButton>();
        Part("share").Require<AnimatedButton>().Disable();

        user.Click(definition.Owner);
        user.Click(Part("Tips"));
        // The field is clicked last of the three, so it has the focus when "Anna" is typed and
        // still wears its ring when that is checked below.
        user.Click(Part("Name"));
        SyntheticInput.Type("Anna");
        user.Seconds(0.4f);
        user.Keep($"blocks-{language}-{theme}");

        Screenshot picture = user.Look();
        // AddPanel made this button a switch, so the one click above has left it on and in the
        // colour of a coloured button.
        Assert.Equal(ColorManager.instance.GetColor("iphone_colored_button").ToHex(), NearLeftEdge(picture, definition.Owner));
        Assert.Equal(Tone.Bar.ColorFor(theme).ToHex(), NearLeftEdge(picture, Part("Sample Bar")));
        Legibility.AssertWhole(sample);
        Assert.Contains("Anna", user.Read());
        Assert.True(Part("Name").Require<FocusRing>().IsShown);

        user.Click(Part("Role"));
        Focus.Select(Part("draw"), byKeyboard: true);
        user.Keep($"blocks-{language}-{theme}-list");
        // The open list has toggles of its own, and the last toggle in the world is taken for its
        // last row, "Nurse". The form's two check boxes are toggles as well, so this depends on
        // the list's coming after them.
        user.Click(World.FindAll<Toggle>().Last().Owner);
        Assert.Equal("Nurse", Part("Role").Require<Dropdown>().Caption!.Value);
    }, new StartOptions { Language = language });

    private static string NearLeftEdge(Screenshot picture, SceneObject target)
    {
        // Three pixels in from the edge and halfway up, the fill is read and not the text: an area
        // from X 100, Y 40, 200 wide and 20 high is read at (103, 50).
        Rect area = target.Rect.ScreenRect;
        return picture[(int)area.X + 3, (int)area.Center.Y].ToHex();
    }

    private static SceneObject Sample()
    {
        SceneObject screen = new SceneObject("Sample").Rect.Stretch().Owner;
        AddBar(screen);
        AddPanel(screen);
        AddForm(screen);
        return screen;
    }

    private static void AddBar(SceneObject screen)
    {
        SceneObject bar = screen.Row("Sample Bar", alignment: Alignment.MiddleCenter);
        // The left anchor stays in the corner and the right one goes to (1, 0), so the bar spans
        // the screen's width; the width of 0 in its size adds nothing to that.
        bar.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(0, Sizes.ToolBarHeight)).AnchorMax = Vector2.UnitX;
        bar.Fill(Tone.Bar);
        (string, string)[] tools =
            [("multi_select", "label_multiselect"), ("share", "share"), ("draw", "draw"), ("add_note", "label_add_note")];
        // The icon's name serves as the object's name too, which is how the test finds "share" and
        // "draw".
        foreach ((string icon, string textID) in tools)
        {
            bar.ToolButton(icon, icon, textID).Owner.Require<LayoutElement>().MinWidth = Sizes.ToolButtonWidth;
        }

        bar.IconButton("Undo", "undo");
    }

    private static void AddPanel(SceneObject screen)
    {
        SceneObject panel = screen.Column("Sample Panel").FitHeight();
        panel.Rect.Place(Vector2.One, new Vector2(0, -Sizes.TopBarHeight), new Vector2(Sizes.InfoBoxWidth, 0));
        panel.Panel(new CornerRadii(0, 0, 0, Sizes.PanelRadius));
        SceneObject header = panel.Row("Header", padding: new Edges(Space.Large, 0)).Sized(height: Sizes.HeaderHeight);
        header.Fill(Tone.Header);
        header.Label("selected_structure", TextStyle.PanelTitle).Grow();
        SceneObject names = panel.Column("Names", padding: new Edges(Space.Large, Space.Medium));
        names.Words("Structure", TextStyle.StructureName).Value = "Left pectoralis major";
        names.Words("Latin", TextStyle.Latin).Value = "Musculus pectoralis major";
        panel.Divider();

        SceneObject buttons =
            panel.FilledRow("Buttons", Space.Tight, new Edges(Space.Tight)).Sized(height: Sizes.ButtonRowHeight);
        buttons.ToolButton("Definition", "definitions", "label_definition").AsSwitch();
        buttons.ToolButton("Diseases", "diseases", "label_diseases").AsSwitch();
        buttons.ToolButton("Isolate", "isolate", "label_isolate", ButtonLook.Special);
        panel.Divider();
        panel.ScrollList("Scroll", padding: new Edges(Space.Large)).Sized(height: 260)
            .Content.Owner.Words("Body", TextStyle.Body).Value =
            string.Join('\n', Enumerable.Repeat("<b>Origin:</b> inner half of the clavicle, front of the sternum.", 6));
        panel.Column("Opacity", padding: new Edges(Space.Large, 0)).Slider("Slider").Value = 0.4f;
        panel.Divider();

        SceneObject cells = panel.FilledRow("Cells").Sized(height: Sizes.RowHeight);
        cells.TextButton("Fade", "label_fade", "fade", ButtonLook.Special).Rounded(0).ShareWidth();
        cells.Divider();
        cells.TextButton("Hide", "label_hide", "hide", ButtonLook.Special).Rounded(0).ShareWidth();
    }

    private static void AddForm(SceneObject screen)
    {
        SceneObject sheet = screen.Column("Sample Form").Sized(width: Sizes.PopupWidth).FitHeight();
        sheet.Sheet();
        sheet.Label("user_accounts_create_an_account", TextStyle.Heading.Centred, "popup_text").Sized(height: Sizes.RowHeight);
        sheet.Divider("popup_top");
        SceneObject form = sheet.Column("Fields", Space.Medium, new Edges(Space.Wide));
        form.Field<InputField>("Address", "email_user_account_entry");
        form.Field<InputField>("Name", "enter_first_name");
        // "Nurse" must stay last, since the test clicks the last row of the list and expects that
        // caption.
        form.Choice<Dropdown>("Role").Options = ["Student", "Teacher", "Nurse"];
        form.CheckBox<Toggle>("Tips", "label_email");
        form.CheckBox<Toggle>("Round", "save_view", isRound: true).IsOn = true;
        SceneObject answers = sheet.FilledRow("Answers").Sized(height: Sizes.PopupButtonHeight);
        answers.TextButton("Cancel", "cancel", look: ButtonLook.Popup, style: TextStyle.PanelTitle).Rounded(0).ShareWidth();
        answers.TextButton("Go", "user_accounts_continue", look: ButtonLook.Coloured, style: TextStyle.PanelTitle)
            .Rounded(0).ShareWidth();
    }
}
