/*
 * Checks how UITextCS labels get their text, font size and rotation from the LocalizationManager,
 * and how they follow a change of language or of the font size setting. Most tests start the
 * localization, make a label through the helper at the end, change a setting and read the Text
 * component beside the label. Labels made before the table is read have to catch up when it is.
 * The last test turns to the layout blocks, which must show something even for unknown keys.
 */
namespace Orvalis.Tests.UI;

public sealed class LocalisedTextTests : InterfaceTest
{
    [Fact]
    public void A_text_made_before_the_table_is_read_shows_its_look_in_every_language()
    {
        UITextCS label = Label(new UITextCS { upTextID = "up", downTextID = "down" });
        LocalizationManager languages = StartLocalization();
        Assert.Equal("Up", label.GetText());

        // True selects downTextID. The label is then switched off, yet has to take both the German
        // text and the German font.
        label.setText(true);
        label.Owner.SetActive(false);
        languages.ChangeLanguage("de");
        Assert.Equal(("Ab", "de"), (label.GetText(), label.GetTextComponent().Font.Language));

        // A destroyed label must no longer react to either change; if it did so with an error, the
        // list would not be empty.
        label.Owner.DestroyNow();
        languages.ChangeLanguage("en");
        UniversalAppMaster.SetFontSize("large");
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The rows fit factors of 1, 1.25 and 1.5 with halves rounded to the even number: 26 gives
    /// 32.5 and so 32, while 25 gives 37.5 and so 38.
    /// </summary>
    [Theory]
    [InlineData("small", 26, 20, 25, 10)]
    [InlineData("medium", 32, 25, 31, 12)]
    [InlineData("large", 39, 30, 38, 15)]
    public void Sizes_are_scaled_once_from_the_original(string setting, int size, int a, int b, int c)
    {
        string expected = $"<size='{a}'>a</size><size='{b}'>b</size><size='{c}'>c</size>";
        StartLocalization();
        UITextCS setByCode = Label(new UITextCS { changeText = false, useAppSettingScaledFontSize = true });
        setByCode.GetTextComponent().Value = LocalizationManager.Text("sized");

        // Going through "large" first exposes scaling on top of scaling: for "medium", 39 would
        // become 48 or 49 instead of 32.
        UniversalAppMaster.SetFontSize("large");
        UniversalAppMaster.SetFontSize(setting);
        setByCode.setText(false);
        UITextCS firstShowing = Label(new UITextCS { upTextID = "sized", useAppSettingScaledFontSize = true });

        Assert.Equal((expected, expected), (firstShowing.GetText(), setByCode.GetText()));
        Assert.Equal(size, setByCode.GetTextComponent().FontSize);
    }

    [Fact]
    public void The_first_override_for_language_and_device_counts_and_is_undone_with_the_language()
    {
        LocalizationManager languages = StartLocalization();
        languages.globalLocalizedTextData.Add(new LocalizedTextData("de", 18, 45) { lineSpacing = 2 });
        UITextCS label = Label(new UITextCS
        {
            upTextID = "up",
            localizedData = [new("de", 10, 0) { iPhoneOnly = true }, new("de", 20, 90), new("de", 30, 0)],
        });
        Text text = label.GetTextComponent();

        // The iPhone entry is passed over and the next German one gives size 20 and angle 90,
        // ahead of the global 18 and 45. It sets no line spacing, so the global 2 comes through.
        languages.ChangeLanguage("de");
        Assert.Equal((20, 2, 90), (text.FontSize, text.LineSpacing, MathF.Round(text.Owner.EulerAngles.Z)));

        languages.ChangeLanguage("en");
        Assert.Equal((26, 1, 0), (text.FontSize, text.LineSpacing, MathF.Round(text.Owner.EulerAngles.Z)));
    }

    [Fact]
    public void Placeholders_are_replaced_a_missing_key_keeps_the_text_and_no_key_empties_it()
    {
        StartLocalization();
        UITextCS label = Label(new UITextCS
        {
            upTextID = "marked",
            downTextID = "lost",
            boldStartString = "[b]",
            boldEndString = "[/b]",
            newLineString = "[n]",
            versionString = "[v]",
        });

        // The key "lost" is in no table, so the text of the up state stays, and asking twice logs
        // one error only.
        label.setText(true);
        label.setText(true);
        Assert.Equal($"<b>Version</b>\n{AssetStoreAnalytics.appVersion}", label.GetText());
        Assert.Contains("lost", Assert.Single(Errors));

        label.downTextID = null;
        label.setText(true);
        Assert.Equal("", label.GetText());
    }

    [Fact]
    public void Blocks_show_a_quiet_stand_in_and_one_log_line_for_what_is_missing()
    {
        StartLocalization();
        Logged.Clear();

        Text[] labels = [Canvas.Label("lost", TextStyle.Row, "red"), Canvas.Label("lost", TextStyle.Row, "red")];
        Image[] icons = [Canvas.Icon("nothing", tone: "mauve"), Canvas.Icon("nothing", tone: "mauve")];
        RunFrames(2);

        Assert.All(labels, label => Assert.Equal("…", label.Value));
        Assert.All(icons, icon => Assert.NotNull(icon.Sprite));
        // One line each for the text "lost", the icon "nothing" and the colour "mauve", although
        // each is asked for twice; "red" is in the colour table.
        Assert.Equal(3, Logged.Count);
    }

    private UITextCS Label(UITextCS settings) => Canvas.Box("Text").Add(new Text { FontSize = 26 }).Owner.Add(settings);
}
