namespace Journeys.Tests.Popups;

/// <summary>Popups and alerts hold their words in every language, font size and shape of window.</summary>
public sealed class PopupLookJourneys
{
    [Theory]
    [InlineData(false, 1280, 800)]
    [InlineData(false, 1920, 1080)]
    [InlineData(true, 480, 854)]
    [InlineData(true, 854, 480)]
    public void NothingIsCutOffOrOverlaps(bool isPhone, int width, int height) => Journey.Run(user =>
    {
        user.Resize(width, height);
        var samples = new SamplePopups();
        Func<PopupWindow>[] openers =
            [() => samples.Form(withTerms: true), samples.Choices, samples.ThreeWays, samples.Pictures, samples.LongWords];
        foreach (string language in Languages.All)
        {
            LocalizationManager.instance.ChangeLanguage(language);
            user.Settle();
            foreach (Func<PopupWindow> open in openers)
            {
                PopupWindow window = open();
                window.Open(force: true);
                window.displayBox.GetInChildren<PopupInputField>()?.ShowInputFieldError();
                foreach (string size in new[] { "small", "large", "medium" })
                {
                    UniversalAppMaster.SetFontSize(size);
                    user.Frames(4);
                    AssertHoldsItsTexts(window.windowObj, $"{window.getPopupID()}, {language}, {size}");
                    Assert.True(window.scrollViewRect.Height >= Math.Min(window.displayRect.Height - 1, 2 * Sizes.Pressable));
                }

                window.Close(force: true);
            }

            UniversalAppMaster.SetFontSize("large");
            SlidingAlertManager alerts = SlidingAlertManager.instance;
            alerts.StartRoutine(alerts.BlankTagsInSettingsAlert());
            user.Settle();
            AssertHoldsItsTexts(alerts.currentAlert!.Owner, $"alert, {language}");
        }
    }, new StartOptions { Phone = isPhone });

    [Theory]
    [InlineData("en", Theme.White, "small", false)]
    [InlineData("de", Theme.Black, "medium", false)]
    [InlineData("ja", Theme.Grey, "small", false)]
    [InlineData("de", Theme.White, "large", true)]
    public void AWhiteSheetStandsOnADarkVeil(string language, string theme, string size, bool isPhone) => Journey.Run(user =>
    {
        UniversalAppMaster.SetFontSize(size);
        var samples = new SamplePopups();
        PopupWindow form = samples.Form(withTerms: true);
        user.Settle();
        SyntheticInput.Type("anna.berger@");
        user.Press(Key.Return);
        user.Click(samples.Terms.toggleCS.Owner);
        samples.Name.BeginEditing();
        SyntheticInput.Type("Anna");
        user.Settle();

        Screenshot picture = user.Look();
        Rect title = form.topBar.Rect.ScreenRect, go = form.bottomBarButtons[1].Owner.Rect.ScreenRect;
        Assert.Equal(Color.White, picture[(int)title.X + 4, (int)title.Center.Y]);
        Assert.Equal(ColorManager.instance.GetColor("iphone_colored_button"), picture[(int)go.X + 4, (int)go.Center.Y]);
        Assert.True(picture[2, Screen.Height / 2].R < 0.6f);

        string Name(string what) => $"popup-{language}-{theme}-{size}-{what}";
        user.Keep(Name("form"));
        foreach (Func<PopupWindow> open in new[] { samples.Choices, samples.ThreeWays, samples.Pictures, samples.LongWords })
        {
            SamplePopups.Manager.CloseAll();
            PopupWindow window = open();
            user.Settle();
            user.Press(Key.Tab);
            user.Press(Key.Tab);
            user.Keep(Name(window.getPopupID().ToString()));
        }

        SamplePopups.Manager.CloseAll();
        SlidingAlertManager.instance.StartRoutine(SlidingAlertManager.instance.BlankTagsInSettingsAlert());
        user.Settle();
        user.Keep(Name("alert"));
    }, new StartOptions { Language = language, Theme = theme, Phone = isPhone });

    private static void AssertHoldsItsTexts(SceneObject panel, string situation)
    {
        Rect frame = panel.Rect.ScreenRect;
        Assert.True(IsInside(frame, new Rect(0, 0, Screen.Width, Screen.Height)), $"{situation}: leaves the screen");
        List<Text> texts = panel.GetAllInChildren<Text>().FindAll(text => text.IsRunning && text.Value != "");
        foreach (Text text in texts)
        {
            string what = $"{situation}: \"{text.Value}\"";
            ScrollView? list = text.Owner.GetInParents<ScrollView>();
            Rect area = text.Rect.ScreenRect;
            Assert.False(text.Layout.IsCut && text.Value != SamplePopups.LongTitle, $"{what} is cut");
            Assert.True(text.Layout.Width <= text.Rect.Width + 1 && text.Layout.Height <= text.Rect.Height + 1, $"{what} spills");
            Assert.False(BreaksAWord(text) && text.Value != SamplePopups.LongTitle, $"{what} breaks within a word");
            Assert.True(IsInside(area, list?.Content.ScreenRect ?? frame), $"{what} leaves the panel");
            Assert.False(
                texts.Exists(other => other != text && other.Owner.GetInParents<ScrollView>() == list
                    && other.Rect.ScreenRect.Contains(area.Center)),
                $"{what} overlaps another text");
        }
    }

    private static bool BreaksAWord(Text text) => text.Layout.LineStarts.Any(start =>
        start > 0 && start < text.Value.Length && char.IsLower(text.Value[start - 1]) && char.IsLower(text.Value[start]));

    private static bool IsInside(Rect inner, Rect outer) =>
        inner.X >= outer.X - 1 && inner.Y >= outer.Y - 1 && inner.Max.X <= outer.Max.X + 1 && inner.Max.Y <= outer.Max.Y + 1;
}
