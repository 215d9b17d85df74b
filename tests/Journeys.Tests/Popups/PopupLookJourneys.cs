namespace Journeys.Tests.Popups;

/// <summary>Popups and alerts hold their words in every language, font size and shape of window.</summary>
public sealed class PopupLookJourneys
{
    [Theory]
    [InlineData(false, 1280, 800)]
    [InlineData(false, 1920, 1080)]
    [InlineData(true, 480, 854)]
    [InlineData(true, 854, 480)]
    public void Nothing_is_cut_off_or_overlaps(bool isPhone, int width, int height) => Journey.Run(user =>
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
                    Legibility.AssertWhole(window.windowObj, $"{window.getPopupID()}, {size}", SamplePopups.LongTitle);
                    Assert.True(window.scrollViewRect.Height >= Math.Min(window.displayRect.Height - 1, 2 * Sizes.Pressable));
                }

                window.Close(force: true);
            }

            UniversalAppMaster.SetFontSize("large");
            SlidingAlertManager alerts = SlidingAlertManager.instance;
            alerts.StartRoutine(alerts.BlankTagsInSettingsAlert());
            user.Settle();
            Legibility.AssertWhole(alerts.currentAlert!.Owner);
        }
    }, new StartOptions { Phone = isPhone });

    [Theory]
    [InlineData("en", Theme.White, "small", false)]
    [InlineData("de", Theme.Black, "medium", false)]
    [InlineData("ja", Theme.Grey, "small", false)]
    [InlineData("de", Theme.White, "large", true)]
    public void A_white_sheet_stands_on_a_dark_veil(string language, string theme, string size, bool isPhone) => Journey.Run(user =>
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
}
