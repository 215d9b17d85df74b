using static Journeys.Tests.Search.Seeker;

namespace Journeys.Tests.Search;

public sealed class ContentSearchJourneys
{
    private static ViewManager Views => ViewManager.instance;

    [Fact]
    public void Two_letters_search_everything_and_a_result_opens_and_the_word_is_kept() => Journey.Run(user =>
    {
        user.OpenSearch();
        user.Keep("search-empty");
        Assert.False(user.Camera.Enabled);
        user.Retype("s");
        Assert.Equal((0, true), (GroupTitles.Length, Content.menuLinks.IsOpen()));

        user.Retype("skel");
        string[] order =
        [
            "structures", "landmarks", "muscle_details", "views", "mycontent", "xsections", "pathologies", "muscleactions",
            "quizzes",
        ];
        Assert.Equal(order.Intersect(GroupTitles), GroupTitles);
        Assert.Empty(new[] { "structures", "views", "quizzes" }.Except(GroupTitles));

        user.Retype("heart");
        user.Settle();
        user.Keep("search");
        var first = (StructureContentElement)Group("structures").contents[0];
        Assert.Equal(("1. Heart", "Cor"), (first.title.Value, first.latinText.Value));
        Assert.Matches(@"^[^.]{20,}\.$", first.definitionText.Value);
        List<string> views = Group("views").container.contents.ConvertAll(item => item.GetContentQuickview()!.GetViewID()!);
        Assert.Equal(views.Distinct(), views);

        Content.scrollRect.Reveal(Group("views").Owner.Rect);
        user.Frames(2);
        float place = Content.scrollRect.Offset.Y;
        user.Click(Group("views").contents[0].Owner);
        user.Until(() => !Views.IsLaunching);
        Assert.Equal((false, true, views[0]), (Content.IsOpen(), user.Camera.Enabled, Views.GetCurrentRootView()!.GetViewID()));

        user.CloseEyes();
        user.OpenSearch();
        Assert.Equal(("heart", "structures"), (Content.input.Text, GroupTitles[0]));
        Assert.Equal(place, Content.scrollRect.Offset.Y, 1f);
        user.Retype("zzzz");
        Assert.True(Content.nothingFound.IsActive);
        user.Click(Content.input.clearButton.Owner);
        Assert.Equal((true, false), (Content.menuLinks.IsOpen(), Content.nothingFound.IsActive));
        user.Click(user.Find("Link orvalis_systems"));
        Assert.Equal((false, true), (Content.IsOpen(), MainMenuScreen.instance.IsOpen()));
        Assert.Equal("orvalis_systems", MainMenuManager.Instance.MenuRootNode!.CurrentChild!.Name);

        user.Click(MainMenuScreen.instance.bottomBar.searchButton.Owner);
        user.Retype("zzzz");
        user.Retype("z");
        user.Press(Key.Escape);
        user.Click(MainMenuScreen.instance.bottomBar.searchButton.Owner);
        Assert.Equal(("z", true, false), (Content.input.Text, Content.menuLinks.IsOpen(), Content.nothingFound.IsActive));
    });

    [Fact]
    public void Return_opens_the_first_result_or_keeps_the_caret() => Journey.Run(user =>
    {
        user.OpenSearch();
        user.Retype("zzzz");
        user.Press(Key.Return);
        user.Retype("myocardial infarction");
        user.Press(Key.Return);
        user.Until(() => !Views.IsLaunching);
        Assert.Equal((false, "Myocardial infarction"), (Content.IsOpen(), Views.GetCurrentRootView()!.GetName()));
    });

    [Fact]
    public void Tab_leads_from_the_field_through_every_group_of_results_and_Return_opens_the_one_reached() => Journey.Run(user =>
    {
        user.OpenSearch();
        user.Press(Key.Tab);
        Assert.Equal(Content.menuLinks.Owner, Focus.Selected!.GetInParents<MenuSelector>()!.Owner);
        user.Press(Key.LeftShift, Key.Tab);
        user.Retype("biceps brachii");
        user.Settle();
        user.Press(Key.Tab);
        Assert.Equal(Group("structures").contents[0].button.Owner, Focus.Selected);
        user.Press(Key.LeftShift, Key.Tab);
        HashSet<string> reached = [];
        AssetContainerContentElement? at = null;
        for (int steps = 0; steps < 100 && (steps == 0 || !Content.input.IsEditing); steps++)
        {
            user.Press(Key.Tab);
            at = Focus.Selected!.GetInParents<AssetContainerContentElement>() ?? at;
            reached.UnionWith(Focus.Selected!.GetInParents<AssetContainerElement>() is { } group ? [group.container.title] : []);
            Assert.True(Content.input.IsEditing || Content.scrollRect.Rect.ScreenRect.Overlaps(Focus.Selected.Rect.ScreenRect));
        }

        Assert.True(Content.input.IsEditing && GroupTitles.Length > 2);
        Assert.Equal(GroupTitles.ToHashSet(), reached);
        user.Press(Key.LeftShift, Key.Tab);
        string last = at!.content.GetContentQuickview()!.GetViewID()!;
        user.Press(Key.Return);
        user.Until(() => !Views.IsLaunching);
        Assert.Equal((false, last), (Content.IsOpen(), Views.GetCurrentRootView()!.GetViewID()));
    });

    [Fact]
    public void A_close_up_of_a_part_shows_and_names_that_part_and_not_its_organ() => Journey.Run(user =>
    {
        const string Diaphragm = "100097", ItsCrus = "410140";
        foreach ((string text, int row, string name, string body) in new[]
        {
            ("right coronary artery", 0, "Right coronary artery", GenderController.Male),
            ("pons", 0, "Pons", GenderController.Male),
            ("transverse folds of rectum", 1, "Transverse folds of rectum", GenderController.Female),
        })
        {
            user.OpenSearch();
            user.Retype(text);
            user.Settle();
            user.Click(Group("landmarks").contents[row].Owner);
            user.Settle();
            Assert.Equal((name, body), (SelectedObjectInfoControl.instance!.primaryText.Value, GenderController.instance.m_gender));
            Assert.False(HistoryManager.instance.ShouldUndoBeAvailable());
            SceneObject part = SelectionFunctions.instance.LastSelectedObject!;
            Assert.True(part.Require<MeshRenderer>().Enabled && part.IsWithin(Views.GetTrackedObject()!) && part != Views.GetTrackedObject());
        }

        // Pages that a part shares with others tell of it as well.
        new ExploreStructureContent(AssetKind.Explore, ItsCrus).OnClick();
        user.Settle();
        Assert.Equal((true, Diaphragm), (Views.GetCurrentRootView()!.HasSubviews(), Views.GetTrackedStructureObjectID()));
    });

    [Fact]
    public void A_search_from_a_slice_tells_the_two_bodies_apart() => Journey.Run(user =>
    {
        user.Visit("xs_thigh");
        user.OpenSearch();
        user.Retype("gluteus maximus right");
        user.Settle();
        AssetContainerContentElement[] rows = [.. Group("structures").contents.Take(2)];
        Assert.Equal(
            ["1. Gluteus maximus, right (male)", "2. Gluteus maximus, right (female)"], rows.Select(row => row.title.Value));
        user.Click(rows[1].Owner);
        user.Until(() => !Views.IsLaunching);
        Assert.Equal(GenderController.Female, GenderController.instance.m_gender);
    });

    [Fact]
    public void A_synonym_finds_its_structure_and_the_whole_group_has_a_screen_of_its_own() => Journey.Run(user =>
    {
        user.OpenSearch();
        user.Retype("funny bone");
        Assert.StartsWith("1. Humerus", Group("structures").contents[0].title.Value);
        user.Retype("circle of willis");
        Assert.Contains("views", GroupTitles);
        user.Retype("slipped disc");
        Assert.Contains("pathologies", GroupTitles);

        user.Retype("nerve");
        user.Settle();
        user.Click(Group("structures").expandButton!);
        StructureSearchScreen whole = StructureSearchScreen.instance!;
        user.Keep("search-all");
        Assert.Equal(Group("structures").container.contents.Count, whole.elements[0].container.contents.Count);
        user.Press(Key.Escape);
        Assert.Equal((false, true), (whole.IsOpen(), Content.IsOpen()));

        user.Click(Group("structures").expandButton!);
        AssetContainerContentElement fifth = whole.elements[0].contents[4];
        Assert.Equal(StructureManager.GetStructureName(fifth.content.id), fifth.title.Value);
        SceneObject chosen = user.Structure(fifth.content.id);
        user.Click(fifth.Owner);
        user.Until(() => !Views.IsLaunching);
        user.Settle();
        user.Keep("search-structure");
        Assert.Equal((false, false), (whole.IsOpen(), Content.IsOpen()));
        Assert.True(VisibilityFunctions.instance.IsObjectVisible(chosen));

        // Whoever still clicks "Show more" while the search slides away wants to see the body.
        user.OpenSearch();
        user.Retype("nerve");
        user.Settle();
        AssetContainerElement leaving = Group("structures");
        Content.CancelButton();
        leaving.ExpandButton();
        user.Settle();
        Assert.Equal((false, false), (whole.IsOpen(), Content.IsOpen()));

        user.Click(MainMenuScreen.instance.bottomBar.searchButton.Owner);
        user.Retype("iliacus, left");
        user.Settle();
        AssetContainerElement few = Group("structures");
        Assert.InRange(few.contents.Count, 1, 2);
        Assert.Equal(few.contents[^1].Owner.Rect.ScreenRect.Y, few.Owner.Rect.ScreenRect.Y, 1f);
        user.Click(few.contents[0].Owner);
        user.Until(() => !Views.IsLaunching);
        user.Settle();
        user.Keep("search-behind-others");
        chosen = SelectionFunctions.instance.LastSelectedObject!;
        Assert.True(Model.Drawn().Count > 1);
        Assert.Equal([chosen], Model.Drawn().Where(part => !Model.Looks.IsFaded(part)));

        string english = Window.Title;
        LocalizationManager.instance.ChangeLanguage("ja");
        user.Settle();
        Assert.NotEqual(english, Window.Title);
        Assert.Equal(StructureManager.GetStructureName(UtilityFunctions.getID(chosen)) + " – Orvalis", Window.Title);
    });

    [Fact]
    public void An_item_of_the_library_that_is_deleted_leaves_the_results() => Journey.Run(user =>
    {
        user.CloseEyes();
        ShareableContent item = ShareableContentManager.instance.GetShareableContentByIndex("0")!;
        user.OpenSearch();
        user.Retype(item.m_contentName);
        bool IsListed() => Content.elements.SelectMany(group => group.container.contents)
            .OfType<ShareableContainerContent>().Any(row => row.content == item);
        Assert.True(IsListed());
        ShareableContentManager.instance.DeleteElement(item);
        Assert.False(IsListed());
    });

    [Fact]
    public void A_searchable_list_of_the_menu_narrows_as_one_types_and_is_whole_again_when_cleared() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Click(user.Find("Menu"));
        user.Click(user.Find("orvalis_muscle_actions"));
        var list = (SearchableResultsContentSelector)MainMenuScreen.instance.levels.Shown[^1];
        MenuNode node = list.m_mNode;
        List<string> Shown() => list.Owner.GetAllInChildren<ResultsSelectorElement>().ConvertAll(group => group.Title!);
        List<string> all = Shown();
        Assert.Equal(node.childNodes.Select(child => LocalizationManager.Text(child.TitleKey)).Order(), all);

        user.Click(list.inputField.Owner);
        user.Retype(all[^1]);
        user.Keep("searchable");
        Assert.Equal([all[^1]], Shown());
        user.Retype("biceps");
        Assert.Equal(["Elbow and forearm", "Hip", "Knee", "Shoulder"], Shown());
        user.Retype("bicepz");
        Assert.Contains(LocalizationManager.Text("label_no_results"), user.Read());
        user.Click(list.inputField.clearButton.Owner);
        Assert.Equal(all, Shown());
    });

    [Fact]
    public void Related_views_come_once_each_and_never_the_one_on_screen() => Journey.Run(
        user =>
        {
            user.Choose(Model.MaleFemur);
            user.Settle();
            user.Keep("related");
            RelatedContentControl strip = RelatedContentControl.instance!;
            List<string> Offered() => strip.relatedContentThumbs.ConvertAll(thumb => thumb.contentEntry!.EntryID!);
            IEnumerable<string> linked = StructureManager.GetStructuresRelatedViews(Model.MaleFemur)
                .Union(Views.GetCurrentRootView()!.GetRelatedContentIDs());
            Assert.Contains(Views.GetCurrentRootView()!.EntryID, linked);
            Assert.Equal(linked.Where(id => id != Views.GetCurrentRootView()!.EntryID), Offered());
            Assert.Equal([20, 158], strip.relatedContentThumbs.Take(2).Select(thumb => thumb.Owner.Rect.AnchoredPosition.X));

            user.CloseEyes();
            user.Click(RelatedContentButton.instance!.button.Owner);
            user.Choose(Visibility.Body.Tibia);
            user.Settle();
            Assert.Equal(0, strip.Owner.Rect.Height);
            user.Click(RelatedContentButton.instance.button.Owner);
            string second = Offered()[1];
            user.Click(strip.relatedContentThumbs[1].Owner);
            Assert.Equal(second, Views.GetCurrentRootView()!.EntryID);

            Assert.DoesNotContain(
                StructureManager.GetAllStructureIDs().Select(user.Structure),
                structure => !StructureManager.HasRelatedContentAvailable(structure));
        },
        new StartOptions { View = "knee_joint" });

    [Fact]
    public void No_name_of_a_related_view_is_cut_in_any_language() => Journey.Run(
        user =>
        {
            user.CloseEyes();
            user.Choose(Model.MaleFemur);
            user.Settle();
            RelatedContentElement thumb = RelatedContentControl.instance!.relatedContentThumbs[0];
            List<string> cut = [];
            foreach (string language in Languages.All)
            {
                Orvalis.Menus.OrvalisContentDrivenListManager.instance!.SettingsChangeLanguage(language);
                user.Settle();
                foreach (QuickviewJSON view in Views.AllViews)
                {
                    thumb.SetContentEntry(view);
                    thumb.Owner.Rect.LayOutNow();
                    cut.AddRange(thumb.title.Layout.IsCut ? [thumb.title.Value] : []);
                }
            }

            Assert.Empty(cut);
        },
        new StartOptions { View = "knee_joint" });

    [Fact]
    public void An_upright_phone_shows_the_whole_body_and_keeps_the_box_short_until_more_is_asked_for() => Journey.Run(
        user =>
        {
            user.Resize(420, 860);
            user.CloseEyes();
            user.Settle();
            Bounds shin = user.Structure(Visibility.Body.Tibia).GetInChildren<MeshRenderer>()!.Bounds;
            float bar = InfoBoxMargins.Bottom * ScalingManager.ScaleFactor;
            Assert.True(user.Camera.WorldToScreenPoint(shin.Min).Y > bar + 20);

            user.Choose(Model.MaleFemur);
            user.Settle();
            Assert.InRange(InfoBox.instance!.Panel.Height, 1, InfoBox.instance.maxHeight / 2);
            static (bool Labels, bool Related) Open() => (StructureTagsControl.instance!.Owner.Rect.Height > 0,
                RelatedContentControl.instance!.Owner.Rect.Height > 0);
            Assert.Equal((false, false), Open());

            user.Click(OptionsDropdownTab.instance!.button.Owner);
            user.Settle();
            user.Click(RelatedContentButton.instance!.button.Owner);
            Assert.Equal((true, true), Open());

            user.Launch(StructureManager.GetStructureExploreView(Model.MaleFemur));
            user.Settle();
            Assert.False(Open().Related);
        },
        new StartOptions { Phone = true, View = "human_body" });

    [Fact]
    public void On_a_phone_the_rows_grow_with_the_text_size() => Journey.Run(user =>
    {
        UniversalAppMaster.SetFontSize("large");
        user.PressOnBar("Search");
        user.Retype("heart");
        user.Settle();
        user.Keep("search-phone-large");
        var rows = Group("structures").contents.Cast<StructureContentElement>().ToList();
        Assert.True(rows[0].definitionText.Layout.FontSize > 30);
        Assert.All(rows.Zip(rows[1..]), pair => Assert.Equal(pair.First.Owner.Rect.ScreenRect.Y, pair.Second.Owner.Rect.ScreenRect.Max.Y, 1f));
        Assert.All(rows, row => Assert.True(row.definitionText.Rect.ScreenRect.Y >= row.Owner.Rect.ScreenRect.Y));
    }, new StartOptions { Phone = true });

    private static AssetContainerElement Group(string title) => Content.elements.First(group => group.container.title == title);
}
