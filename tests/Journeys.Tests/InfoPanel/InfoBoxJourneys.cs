using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests.InfoPanel;

public sealed class InfoBoxJourneys
{
    private const string LeftLeg = "400073", Legs = "000852", Limbs = "000756";

    [Fact]
    public void A_tap_brings_the_box_in_with_the_name_and_it_comes_back_to_where_it_was_dragged() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Assert.Equal(600, Box.X);
        Assert.Equal(Color.White, user.Look()[Screen.Width - 1, (int)Header.Y]);

        QuickClick(user.ShaftOf(LeftFemur));
        user.Seconds(0.15f);
        Assert.InRange(Box.X, 240, 360);
        user.Seconds(0.15f);
        Assert.Equal(0, Box.X, 6f);
        user.Settle();
        Assert.Equal(0, Box.X);
        Assert.Superset(new HashSet<string> { "Selected structure", "Femur, left", "Femur" }, user.Read().ToHashSet());

        user.Speak("de");
        Assert.Contains("Ausgewählte Struktur", user.Read());
        Assert.Equal(StructureManager.GetStructureName(LeftFemur), Naming.primaryText.Value);
        Assert.DoesNotContain("Femur, left", user.Read());

        float top = PanelOnScreen.Max.Y;
        user.Drag(Header, Header + new Vector2(100, -200));
        Assert.Equal(192, Box.X, 0.5f);
        Assert.Equal(top, PanelOnScreen.Max.Y);
        Assert.Equal(LeftFemur, SelectedID);

        user.Click(Nowhere);
        Assert.Equal(600, Box.X);
        user.Click(user.ShaftOf(RightFemur));
        Assert.Equal(192, Box.X, 0.5f);

        user.Swipe(Header, new Vector2(400, 0));
        Assert.Equal(450, Box.X);
        user.Tap(Header);
        Assert.Equal(0, Box.X);
        user.Tap(Header);
        Assert.Equal(450, Box.X);

        Box.HideBox();
        user.Click(user.ShaftOf(LeftFemur));
        Assert.Equal(600, Box.X);
        Box.UnhideBox();
        user.Settle();
        Assert.Equal(450, Box.X);
    }, OnSkeleton());

    [Fact]
    public void Nothing_sticks_when_a_slide_or_a_drag_is_interrupted() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;

        // The window changes while the box is on its way in.
        Choose(LeftFemur);
        user.Seconds(0.1f);
        user.Resize(1000, 1100);
        Assert.Equal(0, Box.X);
        Assert.InRange(PanelOnScreen.Max.Y, Screen.Height - InfoBoxMargins.Top * ScalingManager.ScaleFactor, Screen.Height + 2);
        Assert.Equal(1536 * 1.1f - InfoBoxMargins.Top - 120 - Sizes.Line, InfoBox.instance!.maxHeight, 0.1f);
        user.Resize(1280, 800);

        // The selection goes while the box is being dragged.
        SyntheticInput.MoveTo(Header);
        SyntheticInput.Press();
        SyntheticInput.RunUntilTaken();
        SyntheticInput.MoveTo(Header + new Vector2(60, 0));
        SyntheticInput.RunUntilTaken();
        Assert.True(Box.dragControl.IsDragging());
        SelectionFunctions.instance.deselectAll();
        user.Seconds(0.5f);
        SyntheticInput.Release();
        user.Settle();
        Choose(LeftFemur);
        user.Settle();
        Assert.Equal(0, Box.X);
        user.Drag(Header, Header + new Vector2(50, 0));
        Assert.Equal(96, Box.X, 0.5f);

        // It is sent away before it has arrived.
        SelectionFunctions.instance.deselectAll();
        user.Settle();
        Choose(LeftFemur);
        user.Seconds(0.1f);
        SelectionFunctions.instance.deselectAll();
        user.Settle();
        Assert.Equal(600, Box.X);
        Assert.False(Box.dragControl.Enabled);

        // Two clicks on the name in a row leave the list closed, three open, with each parent once.
        Choose(LeftFemur);
        user.Settle();
        for (int click = 1; click <= 3; click++)
        {
            QuickClick(Naming.primaryText.Rect.ScreenRect.Center);
            Assert.Equal(click % 2 == 1, Naming.IsOpen());
            Assert.Equal(click % 2 == 1, Naming.breadcrumbButton.IsOn());
        }

        user.Settle();
        Assert.Distinct(Naming.breadcrumbObjects.Select(row => row.objID));
        Assert.Equal(Naming.GetDesiredHeight(), Naming.Owner.Rect.Height, 0.01f);
    }, OnSkeleton());

    [Fact]
    public void The_breadcrumb_climbs_to_the_whole_one_undo_step_at_a_time() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Tap(user.ShaftOf(LeftFemur));
        float closed = Naming.Owner.Rect.Height;
        user.Tap(Naming.breadcrumbArrow.Rect.ScreenRect.Center);
        List<BreadcrumbObject> rows = Naming.breadcrumbObjects;
        Assert.Equal([LeftLeg, Legs, Limbs, Skeleton], rows.Select(row => row.objID));
        Assert.Equal(closed + 2 * 64, Naming.Owner.Rect.Height);
        Assert.False(IsInView(rows[2]));
        user.Swipe(Naming.breadcrumbScrollRect.Viewport.ScreenRect.Center, new Vector2(0, -60));
        Assert.True(IsInView(rows[2]));
        Assert.Equal(LeftFemur, SelectedID);
        user.Swipe(Naming.breadcrumbScrollRect.Viewport.ScreenRect.Center, new Vector2(0, 120));

        // A double click climbs once.
        int steps = HistoryManager.instance.CurrentHistoryIndex;
        Vector2 nearest = rows[0].Owner.Rect.ScreenRect.Center;
        QuickClick(nearest);
        QuickClick(nearest);
        user.Settle();
        Assert.Equal(LeftLeg, SelectedID);
        Assert.Equal(steps + 1, HistoryManager.instance.CurrentHistoryIndex);

        user.Tap(rows[0].Owner.Rect.ScreenRect.Center);
        Assert.Equal(Legs, SelectedID);
        Assert.Contains(user.Structure(RightFemur), SelectionFunctions.instance.SelectedObjects);
        Assert.Equal([Limbs, Skeleton], rows.Select(row => row.objID));
        Assert.True(rows.TrueForAll(IsInView) && rows[1].Owner.Rect.ScreenRect.Y > rows[0].Owner.Rect.ScreenRect.Y);
        Assert.Equal([true, false], rows.Select(row => row.arrow.Owner.IsActive));

        user.Press(Key.Z);
        Assert.Equal(LeftLeg, SelectedID);
        Assert.Equal(StructureManager.GetStructureName(LeftLeg), Naming.primaryText.Value);
        Assert.DoesNotContain(user.Structure(RightFemur), SelectionFunctions.instance.SelectedObjects);

        Choose(Skeleton);
        user.Settle();
        user.Click(Naming.breadcrumbButton.Owner);
        Assert.False(Naming.IsOpen() || Naming.HasBreadCrumbs() || Naming.breadcrumbArrow.IsActive);
    }, OnSkeleton());

    [Fact]
    public void The_round_button_reveals_the_neighbours() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Click(user.ShaftOf(LeftFemur));
        int hidden = BodyHighlightManager.instance.Hidden.Count;
        user.Click(Naming.radiusBlastButton.Owner);
        Assert.True(BodyHighlightManager.instance.Hidden.Count < hidden);
        Assert.False(Naming.IsOpen());

        for (int press = 0; Naming.radiusBlastButton.IsActive(); press++)
        {
            Assert.True(press < 30, "The button never ran out of neighbours.");
            user.Click(Naming.radiusBlastButton.Owner);
        }
    }, OnSkeleton());

    [Fact]
    public void Each_kind_of_view_has_its_title_and_shows_only_what_it_may() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Text title = TopHeaderControl.instance!.textObject;
        Launch(user, "blood_tour");
        Assert.Equal((0, "The path of blood"), (Box.X, title.Value));
        Launch(user, "layers");
        Assert.Equal((0, "From skin to bone"), (Box.X, title.Value));

        QuickviewJSON view = Launch(user, "skeleton");
        Assert.Equal(600, Box.X);
        view.AddCustomDataKeyVal(ViewSettings.INFO_BOX_TITLE_TYPE, ViewSettings.INFO_BOX_QUICKVIEW_NAME);
        view.AddCustomDataKeyVal(ViewSettings.BREADCRUMB_HIERARCHY, false);
        user.Click(user.ShaftOf(LeftFemur));
        Assert.Equal(view.GetName(), title.Value);
        Assert.Equal("Femur, left", Naming.primaryText.Value);
        Assert.False(Naming.breadcrumbArrow.IsActive || Naming.radiusBlastButton.Owner.IsActive);

        // A title that is too long runs, and a new selection does not send it back to its start.
        view.AddCustomDataKeyVal(ViewSettings.INFO_BOX_TITLE_TYPE, ViewSettings.INFO_BOX_PARENT_QUICKVIEW_NAME);
        view.fields.name = "The bones of the whole body, from the skull down to the last toe";
        Choose(RightFemur);
        user.Seconds(1);
        float x = title.Rect.ParentRect!.AnchoredPosition.X;
        Assert.InRange(x, -60, -45);
        view.AddCustomDataKeyVal(ViewSettings.SHOW_STRUCTURE_NAME, false);
        Choose(LeftFemur);
        user.Frames();
        Assert.True(title.Rect.ParentRect.AnchoredPosition.X < x);
        Assert.DoesNotContain("Femur, left", user.Read());
        user.Settle();
        Assert.Equal(0, Naming.Owner.Rect.Height);

        user.Expect("Unknown type for infoBoxTitleType: banner");
        view.AddCustomDataKeyVal(ViewSettings.INFO_BOX_TITLE_TYPE, "banner");
        Choose(RightFemur);
        Assert.Equal(view.fields.name, title.Value);
    });

    [Fact]
    public void A_box_that_was_tucked_away_comes_back_for_a_quiz_a_drawing_and_a_tour() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Tap(user.ShaftOf(LeftFemur));
        user.Tap(Header);
        Assert.Equal(450, Box.X);
        Launch(user, "quiz_skeleton");
        Assert.Equal(0, Box.X);

        // Whoever tucks it away after that wants it so.
        user.Tap(Header);
        QuizManager.Instance.SubmitAnswer();
        user.Tap(user.ShaftOf(LeftFemur));
        QuizManager.Instance.SubmitAnswer();
        user.Settle();
        Assert.Equal(450, Box.X);

        Launch(user, "skeleton");
        user.Tap(user.ShaftOf(LeftFemur));
        user.Tap(Header);
        Assert.Equal(450, Box.X);
        DrawManager.Instance.DetermineDrawMode();
        user.Settle();
        Assert.Equal(0, Box.X);
        user.Tap(Header);
        DrawManager.Instance.DetermineDrawMode();
        user.Settle();
        Assert.Equal(450, Box.X);

        Launch(user, "brain_tour");
        Assert.Equal(0, Box.X);
    }, OnSkeleton());

    [Theory]
    [InlineData(false, 1280, 800)]
    [InlineData(true, 480, 854)]
    [InlineData(true, 854, 480)]
    public void The_longest_names_are_whole_in_every_language_and_size(bool phone, int width, int height) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(width, height);
        Choose(LeftFemur);
        user.Settle();
        user.Click(Naming.breadcrumbButton.Owner);
        foreach (string language in Languages.All)
        {
            user.Speak(language);
            foreach (string size in (string[])["small", "medium", "large"])
            {
                UniversalAppMaster.SetFontSize(size);
                foreach (string id in HardestNames())
                {
                    Choose(id);
                    user.Frames();
                    Box.tab.Owner.GetAllInChildren<InfoBoxSection>().ForEach(section => section.animation.Finish());
                    Box.tab.LayOutNow();
                    Legibility.AssertWhole(Box.tab.Owner, size);
                    Rect button = Naming.radiusBlastButton.Owner.Rect.ScreenRect;
                    Assert.True(button.Y >= Naming.breadcrumbButton.Owner.Rect.ScreenRect.Y);
                    Assert.True(InfoBox.instance!.IsLow || Naming.GetDesiredHeight() < InfoBox.instance.maxHeight / 2);
                }
            }
        }
    }, OnSkeleton(phone));

    [Fact]
    public void An_open_definition_fills_the_box_also_once_the_text_is_larger() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        UniversalAppMaster.SetFontSize("small");
        Choose(LeftFemur);
        user.Settle();
        user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        float margins = Margins();
        UniversalAppMaster.SetFontSize("large");
        user.Settle();
        Assert.Equal(margins, Margins(), 1f);

        static float Margins() => InfoBox.SectionWidth - DefinitionsAndDiseasesControl.instance!.definitionText.Rect.Width;
    }, OnSkeleton());

    private static IEnumerable<string> HardestNames()
    {
        List<string> ids = StructureManager.GetAllStructureIDs()
            .FindAll(id => KestruneSceneManager.instance.GetStructureByID(id) is { Children.Count: 0 });
        static int LongestWord(string? text) => (text ?? "").Split(' ', '-').Max(word => word.Length);
        yield return ids.MaxBy(id => StructureManager.GetStructureName(id)!.Length)!;
        yield return ids.MaxBy(id => LongestWord(StructureManager.GetStructureName(id)))!;
        yield return ids.MaxBy(id => StructureManager.GetStructureLatinName(id)?.Length)!;
        yield return ids.MaxBy(id => LongestWord(StructureManager.GetStructureLatinName(id)))!;
    }

    private static bool IsInView(BreadcrumbObject row) =>
        Naming.breadcrumbScrollRect.Viewport.ScreenRect.Contains(row.Owner.Rect.ScreenRect.Center);

    private static QuickviewJSON Launch(User user, string id)
    {
        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID(id)!);
        user.Until(() => !ViewManager.instance.CurrentlyLoadingView());
        user.Settle();
        return ViewManager.instance.GetCurrentActiveView()!;
    }

    [Fact]
    public void On_a_phone_one_tap_adds_a_label_whether_upright_or_not_and_whatever_is_open() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(420, 790);
        Action[] meanwhile =
        [
            () => { },
            () => user.Resize(790, 420),
            () => user.Resize(420, 790),
            () => user.Click(MainButtonsControl.instance!.definitionsButton.Owner),
            () => user.Click(OptionsDropdownTab.instance!.button.Owner),
        ];
        foreach ((string id, Action change) in new[] { LeftFemur, RightFemur, "000796", "000795", "000917" }.Zip(meanwhile))
        {
            Choose(id);
            user.Settle();
            change();
            user.Settle();
            user.Click(StructureTagsControl.instance!.addTagButton.Owner);
            Assert.Contains(StructureTagManager.instance.Tags, label => label.GetStructureID() == id);
        }
    }, OnSkeleton(phone: true));
}
