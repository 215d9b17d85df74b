namespace Orvalis.Tests.UI;

public sealed class ColourKeyedTests : InterfaceTest
{
    private static readonly Color Half = new(0.5f, 0.5f, 0.5f);

    [Fact]
    public void A_button_tints_its_images_and_texts_over_their_own_colours()
    {
        SceneObject face = Place("Button", 0, 0, 200, 200);
        Image plain = face.Add<Image>();
        Image clear = face.Box("Clear").Add(new Image { Color = Color.Clear });
        KestruneImageCS thumbnail = face.Box("Thumbnail").Add(new KestruneImageCS { colorID = "red" });
        Text text = face.Box("Text").Add<KestruneTextCS>(label => label.colorID = "white");
        UITextCS localized = text.Owner.Add(new UITextCS { changeColor = true, upColorID = "blue" });
        KestruneButtonCS button = face.Add(new KestruneButtonCS
        {
            images = [plain, null, clear, thumbnail],
            texts = [localized, null],
            Colors = new ColorBlock { Pressed = Half, Highlighted = Color.Black },
        });
        button.ChangeThumbColorID("green");

        SyntheticInput.MoveTo(new Vector2(50, 50));
        RunFrames(2);
        Assert.Equal((Color.White, Green), (plain.Color, thumbnail.Color));

        SyntheticInput.Press();
        RunFrames();
        Assert.Equal((Half, Color.Clear, Green * Half, Blue * Half), (plain.Color, clear.Color, thumbnail.Color, text.Color));

        SyntheticInput.Release();
        RunFrames();
        Assert.Equal((Color.White, Blue), (plain.Color, text.Color));
    }

    [Fact]
    public void A_toggle_shows_the_down_text_while_on_whoever_switched_it()
    {
        StartLocalization();
        Text text = Canvas.Box("Text").Add(new Text { Color = Red });
        KestruneToggleCS toggle = Canvas.Box("Toggle").Add<KestruneToggleCS>(
            made => made.uiText = text.Owner.Add(new UITextCS { upTextID = "up", downTextID = "down" }));

        toggle.IsOn = true;
        Assert.Equal(("Down", Red), (text.Value, text.Color));

        toggle.Select();
        Assert.Equal(Color.Black, text.Color);
    }

    [Theory]
    [InlineData(false, false, false, false, true)]
    [InlineData(true, false, false, true, false)]
    [InlineData(true, true, false, true, true)]
    [InlineData(true, true, true, true, false)]
    public void A_two_look_toggle_changes_sprite_or_colour_and_always_its_child(
        bool hasSprites, bool both, bool ignoresBox, bool swaps, bool recolours)
    {
        Sprite? down = hasSprites ? Sprite.FromPixels(1, 1, [0, 0, 0, 0]) : null;
        Image image = Canvas.Box("Toggle").Add<Image>();
        Text child = image.Owner.Box("Child").Add<Text>();
        ToggleCS toggle = image.Owner.Add(new ToggleCS { downSprite = down, changeColorAndSprite = both, upColorID = "white" });
        toggle.downColorID = "green";
        toggle.childToggle = child.Owner.Add(new ToggleCS { upColorID = "red", downColorID = "blue" });

        toggle.setState(true, false, ignoresBox);
        RunFrames();

        Assert.Equal(
            (swaps, recolours, Blue, true),
            (image.Sprite is not null, image.Color == Green, child.Color, toggle.getState()));
    }

    [Fact]
    public void A_theme_reaches_hidden_blocks_and_buttons_keep_their_state()
    {
        var tone = new Tone("red", "blue");
        SceneObject panel = Canvas.Column("Panel");
        Text words = panel.Words("Words", TextStyle.Row, tone);
        AnimatedButton button =
            panel.Box("Button").MakeButton(new ButtonLook("white", "white", "white") { OnFill = tone }).AsSwitch();
        button.TurnOn();
        panel.SetActive(false);

        Themed.Apply(Canvas, Theme.Black);
        panel.SetActive(true);
        words.Owner.Require<UITextCS>().setText(false);
        RunFrames(30);

        Assert.Equal((Blue, Blue, true), (words.Color, button.background!.Color, button.IsOn()));
    }

    [Theory]
    [InlineData(500, 500)]
    [InlineData(5000, 1960)]
    public void A_fitter_stops_short_of_the_screens_edge(float content, float expected)
    {
        SceneObject banner = Canvas.Box("Banner").Add(new LayoutElement { PreferredWidth = content }).Owner;
        banner.Add(new KestruneContentSizeFitter { Horizontal = Fit.Preferred });

        RunFrames();

        Assert.Equal(expected, banner.Rect.Width);
    }

    [Fact]
    public void Linked_objects_follow_the_object_but_not_its_parent()
    {
        SceneObject linked = Canvas.Box("Linked");
        SceneObject leader = Canvas.Box("Parent").Box("Leader").Add(new LinkObjectActive { linkedObjects = [linked] }).Owner;

        leader.SetActive(false);
        Assert.False(linked.IsActive);
        leader.SetActive(true);
        leader.Parent!.SetActive(false);
        Assert.True(linked.IsActive);
    }
}
