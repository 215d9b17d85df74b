namespace Orvalis.Tests.Content;

public class ViewRecordTests : LogicTest
{
    public ViewRecordTests()
    {
        Ship(ContentPaths.ViewSettings("V"), """{"sys":{"id":"V"},"fields":{"fade":true,"hide":" TRUE ","draw":"yes"}}""");
    }

    [Fact]
    public void Absent_null_and_empty_are_told_apart_on_reading_and_writing()
    {
        var view = QuickviewJSON.CreateFromJSON("""
            {"sys":{"id":"A"},"fields":{"name":"","gender":"","scene":null,"thumbnails":[],"secondarySearchTerm":null,
            "associatedWords":{"en":"a"},"associatedStructures":[{"sys":{"id":"1"}},{},{"sys":{"id":"2"}}],
            "quizQuestions":[{"sys":{"id":"Q"},"fields":{"id":"q","answers":[]}}]}}
            """);

        Assert.Equal(("", null), (view.fields.name, view.fields.scene));
        Assert.Empty(view.fields.thumbnails!);
        Assert.Null(view.fields.rainbowMaps);
        Assert.Null(view.fields.associatedWords!.ja);
        Assert.Equal(3, view.fields.associatedStructures!.Length);
        Assert.Null(view.fields.viewSettings!.getLinkEntryID());
        Assert.Equal("""
            {"sys":{"id":"A"},"fields":{"gender":"",
            "associatedWords":{"en":"a","de":"","es":"","fr":"","it":"","ja":"","zh-Hans":""},
            "associatedStructures":[{"sys":{"id":"1"}},{"sys":{"id":"2"}}],"quizQuestions":[{"fields":{"id":"q"}}]}}
            """.ReplaceLineEndings(""), view.GetSaveJSON());
    }

    [Theory]
    [InlineData("associatedStructures")]
    [InlineData("genericLandmarkNodes")]
    public void A_list_that_is_read_names_each_record_once(string member)
    {
        string[] links = [.. new[] { "b", "a", "b", "b", "c", "a" }.Select(id => $$$"""{"sys":{"id":"{{{id}}}"}}""")];
        string Record(params string[] named) => $$$"""{"sys":{"id":"A"},"fields":{"{{{member}}}":[{{{string.Join(',', named)}}}]}}""";

        Assert.Equal(Record(links[0], links[1], links[4]), QuickviewJSON.CreateFromJSON(Record(links)).GetSaveJSON());
    }

    [Fact]
    public void A_copy_is_equal_to_its_source_and_shares_only_the_flag_record()
    {
        var source = QuickviewJSON.CreateFromJSON(RecordSamples.View);

        var copy = QuickviewJSON.CreateFromQuickviewJSON(source);

        Assert.Equal(RecordSamples.View, copy.GetSaveJSON());
        Assert.Same(source.GetViewSettings(), copy.GetViewSettings());
        Assert.All(typeof(QuickviewJSONFields).GetFields().Where(member => member.FieldType != typeof(string)),
            member => Assert.NotSame(member.GetValue(source.fields), member.GetValue(copy.fields)));
        copy.AddCustomDataKeyVal("fade", true);
        copy.GetSubviewAtIndex(0)!.SetTimeline("changed");
        copy.fields.associatedStructures![0].sys!.id = "changed";
        copy.GetQuizQuestion(0)!.GetAnswers()![0].sys!.id = "changed";
        Assert.Equal(RecordSamples.View, source.GetSaveJSON());
    }

    [Fact]
    public void A_copy_takes_another_timeline_only_for_itself()
    {
        var source = QuickviewJSON.CreateFromJSON(RecordSamples.View);
        (source.sys, source.currentSubviewIndex) = (null, 3);

        var copy = QuickviewJSON.CreateFromQuickviewJSON(source, "new");

        Assert.Equal(("customView", "new", 3), (copy.EntryID, copy.GetTimeline(), copy.currentSubviewIndex));
        Assert.Equal("own", copy.GetSubviewAtIndex(0)!.GetTimeline());
    }

    [Fact]
    public void Custom_data_overrides_the_flags_and_is_saved_with_its_changes()
    {
        var view = QuickviewJSON.CreateFromJSON(RecordSamples.View);

        view.RemoveCustomDataKey("fade");
        Assert.Equal("False", view.GetStringValue("fade"));
        Assert.Equal([false, true, false, false], new[] { "fade", "hide", "draw", "unknown" }.Select(view.GetBoolValue));

        view.RemoveCustomDataKey("fade");
        view.AddCustomDataKeyVal("axis", "x");
        Assert.True(view.GetBoolValue("fade"));
        Assert.Equal("""{"size":1.50,"axis":"x"}""", QuickviewJSON.CreateFromJSON(view.GetSaveJSON()).fields.customData);
    }

    [Fact]
    public void Broken_custom_data_is_reported_once_and_leaves_the_flags_in_charge()
    {
        var view = new QuickviewJSON { fields = { customData = "{fade", viewSettings = new("V") } };

        Assert.True(view.GetBoolValue("fade") && view.GetBoolValue("hide"));
        Assert.Single(Errors);
    }

    [Theory]
    [InlineData("""{"firstSubview":"B"}""", "male", 1)]
    [InlineData("""{"firstSubview":"gone"}""", "male", 0)]
    [InlineData("""{"firstSubview":"B","firstSubviewFemale":"C"}""", "male", 1)]
    [InlineData("""{"firstSubview":"B","firstSubviewFemale":"C"}""", "female", 2)]
    [InlineData("""{"firstSubviewMale":"C"}""", "male", 2)]
    public void The_first_subview_follows_the_gender(string customData, string gender, int index)
    {
        Start<GenderController>().m_gender = gender;
        QuickviewJSON view = View("root", View("A"), View("B"), View("C"));
        view.fields.customData = customData;

        Assert.Equal(index, view.GetFirstSubviewIndex());
    }

    [Fact]
    public void The_chain_of_current_subviews_survives_saving_and_an_index_out_of_range()
    {
        QuickviewJSON middle = View("B", View("B1"), View("B2"));
        QuickviewJSON root = View("root", View("A"), middle);
        root.currentSubviewIndex = middle.currentSubviewIndex = 1;
        Assert.Equal("B2", root.GetCurrentActiveView().GetViewID());
        Assert.Same(middle, root.GetActiveSubviewParent());

        root.UpdateAllFirstSubviewIndexValues();
        var saved = QuickviewJSON.CreateFromJSON(root.GetSaveJSON());
        Assert.Equal((1, 1), (saved.GetFirstSubviewIndex(), saved.GetSubviewAtIndex(1)!.GetFirstSubviewIndex()));

        middle.currentSubviewIndex = 2;
        root.UpdateAllFirstSubviewIndexValues();
        Assert.Same(middle, root.GetCurrentActiveView());
        Assert.Null(root.GetActiveSubviewParent());
        Assert.Equal(["Subview Index OOB", "ERROR: Current subview at index: 2 is NULL"], Errors);
    }

    /// <summary>Two saves of one view share its ID, and a structure's view has none.</summary>
    [Fact]
    public void A_tour_opens_at_its_first_stop_and_again_where_it_was_left_when_stops_share_an_ID()
    {
        QuickviewJSON tour = View("", View("cuff"), View("cuff"), View(""), View(""));
        Assert.Equal(0, tour.GetFirstSubviewIndex());

        for (int stop = 0; stop < 4; stop++)
        {
            tour.SetFirstSubviewIndex(stop);
            Assert.Equal(stop, QuickviewJSON.CreateFromJSON(tour.GetSaveJSON()).GetFirstSubviewIndex());
        }
    }

    [Fact]
    public void A_tour_answers_with_the_landmarks_of_its_first_stop()
    {
        Ship(ContentPaths.Landmark("L"), RecordSamples.All["landmark"].Text);
        ShipTexts(Languages.Chinese);
        StartLocalization(Languages.Chinese);
        QuickviewJSON stop = View("stop");
        stop.fields.genericLandmarkNodes = [new("gone"), new("L")];
        QuickviewJSON tour = View("tour", stop);

        Assert.Empty(tour.GetLandmarks()!);
        Assert.Equal(("股骨头", "Caput", "ERROR"), (tour.GetLandmarkName(0), tour.GetLandmarkLatin(0), tour.GetLandmarkName(1)));
        Assert.Equal((false, true), (tour.IsLandmarkWithIDInView("femur_12"), stop.IsLandmarkWithIDInView("femur_12")));
        Assert.Equal(
            [
                "Landmark file missing: Contentful/structures/landmarks/gone",
                "QuickviewJSON - GetLandmarkName: invalid index for stop: 1, Name: stop",
            ],
            Errors);
    }

    [Theory]
    [InlineData("", "{0||enableRender|~7}{0||zoom|~7}{0||radiusBlast|~7}")]
    [InlineData("eye", "{0||enableRender|~7}{0||zoom|~7}")]
    public void The_view_of_a_structure_reveals_neighbours_only_in_the_body(string scene, string timeline) =>
        Assert.Equal(timeline, QuickviewJSON.CreateForStructureView("7", scene).GetTimeline());

    [Theory]
    [InlineData("male", "first", "first")]
    [InlineData("female", "first", "hers")]
    [InlineData("male", "gone", "stop")]
    [InlineData("male", null, null)]
    public void A_thumbnail_follows_the_gender_and_falls_back_to_the_first_subview(string gender, string? own, string? shown)
    {
        Start<GenderController>().m_gender = gender;
        Start<AssetAddressLoader>();
        foreach (string name in new[] { "first", "hers", "stop" })
        {
            Ship(name, """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path d="M0 0H8V8Z"/></svg>""", ".svg");
        }

        QuickviewJSON view = View("tour", View("stop"));
        view.GetSubviewAtIndex(0)!.fields.thumbnails = ["stop"];
        view.fields.thumbnails = own is null ? [] : [own, "hers"];
        view.AddCustomDataKeyVal("thumbFemale", "hers");
        List<string> loaded = [];

        view.GetThumbnail(null, picture => loaded.Add(picture.Name));
        RunFrames(3);

        Assert.Equal(shown, loaded.SingleOrDefault());
    }

    private static QuickviewJSON View(string id, params QuickviewJSON[] subviews) =>
        new() { EntryID = id, fields = { id = id, viewSettings = new("V"), subviews = [.. subviews] } };
}
