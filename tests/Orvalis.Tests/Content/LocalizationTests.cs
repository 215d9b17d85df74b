/*
 * Checks how LocalizationManager picks a language, reads its texts and tells its listeners of a
 * change. The constructor ships texts for English and Japanese only, so a test that starts in
 * another language runs without any. The language is kept in the setting _zq_lang and the captions
 * in closedCaptions; tests fill these beforehand to get past the choice of the first start.
 */
namespace Orvalis.Tests.Content;

public class LocalizationTests : LogicTest
{
    public LocalizationTests()
    {
        // The list holds the awkward cases: of the repeated "yes" the first counts, "lines"
        // contains a backslash and an n that become a line feed on reading, and "blank" has no
        // text.
        ShipTexts("en", ("yes", "Yes"), ("yes", "Later"), ("lines", "One\\nTwo"), ("blank", null));
        ShipTexts("ja", ("yes", "はい"));
    }

    /// <summary>
    /// The plain "zh" is mapped to zh-Hans, and "pt" falls back to English. Captions are switched
    /// on in the two cases that do not end in English.
    /// </summary>
    [Theory]
    [InlineData("ja", "ja", 1)]
    [InlineData("zh", "zh-Hans", 1)]
    [InlineData("pt", "en", 0)]
    public void The_first_start_takes_the_language_of_the_system(string system, string language, int captions)
    {
        Stage.Hosting.Device.Language = system;

        LocalizationManager manager = Start<LocalizationManager>();
        RunFrames();

        Assert.Equal((language, language), (manager.currentLanguage, Settings.GetText("_zq_lang")));
        // The default of -1 tells a setting that was never written from a stored 0.
        Assert.Equal(captions, Settings.GetInt("closedCaptions", -1));
    }

    [Fact]
    public void The_texts_are_read_before_the_first_frame_and_a_missing_one_is_empty()
    {
        Settings.SetText("_zq_lang", "en");
        LocalizationManager manager = Start<LocalizationManager>();
        List<string> seen = [];
        // Subscribing before the first frame is early enough, and three frames must raise the
        // event just once, with the texts already readable.
        manager.uiReadyEvent += () => seen.Add(LocalizationManager.Text("yes"));

        RunFrames(3);

        Assert.Equal(["Yes"], seen);
        Assert.Equal("One\nTwo", LocalizationManager.Text("lines"));
        Assert.Equal(0, Settings.GetInt("closedCaptions", -1));
        // The blank text is asked for twice, yet one error is all that may be logged.
        Assert.Equal("", LocalizationManager.Text("blank") + LocalizationManager.Text("blank"));
        Assert.False(LocalizationManager.HasText("blank"));
        Assert.Single(Errors);
    }

    [Fact]
    public void Every_listener_hears_of_a_new_language_once_it_is_in_place()
    {
        LocalizationManager manager = StartLocalization();
        List<string> seen = [];
        // Registered first on purpose: the second listener is reached only if the exception of
        // this one is caught on the way.
        manager.languageChangeEvent += () => throw new InvalidOperationException("faulty listener");
        manager.languageChangeEvent += () =>
            seen.Add($"{LocalizationManager.Text("yes")} {manager.currBoldFont.Language} {Settings.GetText("_zq_lang")}");

        // Leaves no entry in seen, so choosing the language already in use raises no event.
        manager.ChangeLanguage("en");
        manager.ChangeLanguage("ja");

        Assert.Equal(["はい ja ja"], seen);
        Assert.Equal(1, Settings.GetInt("closedCaptions"));
        // This text exists in English only, so the old table must be gone after the change and not
        // fill gaps in the new one.
        Assert.False(LocalizationManager.HasText("lines"));
        Assert.Equal(("Yes", ""), (manager.GetEnglishTextForHash("yes"), manager.GetEnglishTextForHash("unknown")));
    }

    [Fact]
    public void A_row_that_is_replaced_during_the_change_need_not_take_it_on()
    {
        LocalizationManager manager = StartLocalization();
        Row row = new SceneObject("Row").Add(new Row());
        // The first listener destroys the row while the event is still going round. TakeOn would
        // then fail its assertion, which would show up in Errors and not as an exception here, so
        // the manager has to pass over the row.
        manager.languageChangeEvent += () => row.Owner.Destroy();
        manager.languageChangeEvent += row.TakeOn;

        manager.ChangeLanguage("ja");

        Assert.Empty(Errors);
    }

    [Fact]
    public void A_stored_language_that_is_unknown_gives_way_to_the_systems()
    {
        Assert.Equal(Languages.FromSystemLocale(Device.Language), StartLocalization("xx").currentLanguage);
    }

    [Fact]
    public void A_stored_language_without_texts_does_not_hold_up_the_start()
    {
        // Stored beforehand, so that the check for 0 below shows that the start leaves an existing
        // choice alone.
        Settings.SetInt("closedCaptions", 0);

        LocalizationManager manager = StartLocalization("it");

        Assert.Equal(("it", true, 0), (manager.currentLanguage, manager.uiReady, Settings.GetInt("closedCaptions")));
        Assert.Empty(manager.uiTextHash);
    }

    [Fact]
    public void View_names_are_saved_and_read_and_the_first_of_a_name_wins()
    {
        var names = new ViewNameCollection();
        // The ampersand and the brackets have to survive being escaped in XML, and the empty
        // second name must not replace the first.
        names.names = [new("skeletal", "skull", "Schädel & <Kiefer>"), new("skeletal", "skull", "")];
        names.Save(Path.Combine(PackFolder, "names.xml"));
        LocalizationManager manager = StartLocalization();

        manager.ReadViewNameText("names");

        Assert.Equal("Schädel & <Kiefer>", manager.viewNameHash["skeletal"]["skull"]);
    }

    private sealed class Row : Component
    {
        public void TakeOn() => Assert.False(IsDestroyed);
    }
}
