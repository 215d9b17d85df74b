namespace Orvalis.Tests.Content;

public class ViewSettingsTests : LogicTest
{
    [Fact]
    public void Every_kind_of_flag_value_becomes_a_text()
    {
        var flags = ViewSettingsJSON.CreateFromJSON(
            """{"fields":{"fade":true,"axis":"x","list":["a",false,2],"none":null,"empty":[],"object":{},"size":1.5}}""");

        Assert.Equal("fade:true\naxis:x\nlist:a|false|2\nnone:\nempty:\nobject:\nsize:1.5\n", flags.ToString());
        Assert.Equal((null, null, ""), (flags.fields["none"], flags.fields["empty"], flags.fields["object"]));
    }

    [Theory]
    [InlineData("body", true, true)]
    [InlineData("none", true, true)]
    [InlineData("eye", false, true)]
    [InlineData("heart", false, false)]
    public void A_plain_view_of_another_scene_loses_features_and_the_shared_record_none(string scene, bool tray, bool hide)
    {
        ShipFlags();
        var view = new QuickviewJSON { fields = { scene = scene, viewSettings = new(ViewSettings.DefaultEntryID) } };

        Assert.Equal((tray, hide), (view.GetBoolValue(ViewSettings.SYSTEMS_TRAY), view.GetBoolValue(ViewSettings.HIDE)));
        Assert.True(ViewSettings.IsFeatureOn(ViewSettings.SYSTEMS_TRAY) && ViewSettings.IsFeatureOn(ViewSettings.HIDE));
    }

    [Fact]
    public void The_shown_subview_decides_unless_the_root_is_asked()
    {
        ShipFlags();
        var stop = QuickviewJSON.Create("", "male", "body");
        stop.AddCustomDataKeyVal(ViewSettings.HIDE, false);

        Start<ViewManager>().m_currentViewRoot = QuickviewJSON.CreateForShareableContentTour("Tour", [stop]);

        Assert.False(ViewSettings.IsFeatureOn(ViewSettings.HIDE));
        Assert.True(ViewSettings.IsFeatureOn(ViewSettings.HIDE, checkRoot: true));
        Assert.True(ViewSettings.HasMatchingValue(ViewSettings.INFO_BOX_TITLE_TYPE, "parent_quickview_name"));
        Assert.False(stop.ContainsSettingField(ViewSettings.INFO_BOX_TITLE_TYPE));
    }

    [Fact]
    public void Favourites_and_old_tours_change_copies_of_the_flags()
    {
        ShipFlags();

        var favourite = QuickviewJSON.CreateForFavorite("t", "male", "body", "own", "My note");
        var tour = QuickviewJSON.CreateForOldTour("Tour", ["a", "b"], ["male"], ["eye", "  "], ["own"], null);

        Assert.Equal("favorites", favourite.GetStringValue("infoBoxTitleType"));
        Assert.False(favourite.GetBoolValue("saveView"));
        Assert.Equal(
            [("tour_view_0", "eye", "own", false), ("tour_view_1", "body", ViewSettings.TourEntryID, true)],
            tour.GetSubviews()!.Select(stop =>
                (stop.GetViewID()!, stop.GetScene()!, stop.GetViewSettings().EntryID!, stop.GetBoolValue("saveView"))));
        Assert.Equal("systemsTray:true\nhide:true\nsaveView:true\n", ViewSettings.LoadViewSettings("own").ToString());
    }

    [Theory]
    [InlineData("missing")]
    [InlineData("../../../secret")]
    [InlineData("..\\AppDataRoot")]
    [InlineData("../AppDataRoot")]
    [InlineData("tour_view_settings")]
    [InlineData("a\0b")]
    [InlineData(null)]
    public void A_name_that_is_no_flag_record_gives_a_warning_and_the_plain_flags(string? name)
    {
        ShipFlags();
        ViewSettings.SetDefaultViewSettings();
        File.WriteAllText(Path.Combine(TestFolder, "secret.txt"), """{"fields":{"leak":true}}""");

        Assert.Same(ViewSettings.GetDefaultViewSettings(), ViewSettings.LoadViewSettings(name));
        Assert.StartsWith("Cannot Load View Settings. File Not Found: Contentful/viewSettings/", Logged[^1].Message);
    }

    [Fact]
    public void Without_any_flag_record_every_feature_is_off()
    {
        Assert.False(ViewSettings.IsFeatureOn(ViewSettings.FADE));
        Assert.Empty(ViewSettings.GetTourViewSettings().fields);
        Assert.Equal(4, Logged.Count);
    }

    private void ShipFlags()
    {
        Ship(ContentPaths.AppDataRoot, new AppDataRootJSON { EntryID = "R", fields = { defaultSceneSettings = new("S") } });
        Ship(ContentPaths.SceneSettings("S"), new SceneSettingsJSON("body"));
        string[] ids =
        [
            ViewSettings.DefaultEntryID, ViewSettings.QuizEntryID, ViewSettings.CrossSectionEntryID, ViewSettings.TourEntryID,
            "own",
        ];
        foreach (string id in ids)
        {
            var flags = new ViewSettingsJSON { EntryID = id };
            flags.fields = new() { ["systemsTray"] = "true", ["hide"] = "true", ["saveView"] = "true" };
            Ship(ContentPaths.ViewSettings(id), flags);
        }
    }
}
