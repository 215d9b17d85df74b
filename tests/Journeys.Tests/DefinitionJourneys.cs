/*
 * Follows the info box through definitions, diseases, isolating, exploring and a view's own info
 * text, on wide windows and on phones. Select chooses structures and lets the app settle, the
 * tests then press the box's buttons, and the static properties read the outcome afresh from the
 * running controls. AssertWhole checks the box's layout after a change of text, language, font
 * size or window. One test works on a copy of the content with a file removed, and the last reads
 * the definitions without opening the box.
 */
using System.Text.RegularExpressions;

namespace Journeys.Tests;

public sealed class DefinitionJourneys
{
    private const string Pectoral = "400502", AxillaryNerve = "401041", Heart = "401110", RightAtrium = "000705";
    private const string LeftFemur = "000854", RightFemur = "000930";

    private static MainButtonsControl Buttons => MainButtonsControl.instance!;

    private static DefinitionsAndDiseasesControl Section => DefinitionsAndDiseasesControl.instance!;

    private static ScrollView List => Section.scrollRect;

    private static string Shown => Section.definitionText.Value;

    private static CanvasRect Handle => Section.Owner.GetInChildren<Scrollbar>()!.Handle;

    /// <summary>
    /// A row counts as open if its drawer has any height. The rows are read at each use, so those
    /// of an earlier selection are not kept.
    /// </summary>
    private static IEnumerable<string?> OpenRows =>
        Section.nihObjects.Where(row => row.Drawer.Owner.Rect.Height > 0).Select(row => row.Item.id);

    /// <summary>
    /// The IDs come sorted, so a check need not know the order of the renderers. Names without "~"
    /// and those with "#female" are left out.
    /// </summary>
    private static IEnumerable<string> Drawn =>
        KestruneSceneManager.instance.GetAllRenderers()
            .Where(part => part.IsRunning && part.Owner.Name.Contains('~') && !part.Owner.Name.Contains("#female"))
            .Select(part => UtilityFunctions.getID(part.Owner)).Order();

    [Fact]
    public void A_definition_follows_the_selection_and_outlasts_double_clicks_and_stray_drags() => Journey.Run(user =>
    {
        Select(user, AxillaryNerve);
        Assert.False(Buttons.diseasesButton.IsActive());
        Select(user, Pectoral);
        Assert.True(Buttons.pronunciationButton.IsActive());
        user.Click(Buttons.definitionsButton.Owner);
        Assert.Contains("\n<b>Origin:</b> sternum", Shown);
        Assert.False(Handle.Owner.IsActive);
        user.Keep("definition");

        Select(user, LeftFemur);
        Assert.Contains("femur", Shown);
        AssertWhole();

        // The first click runs for only a few frames before the second, so the two come as a quick
        // pair and must not close the text.
        Vector2 button = Middle(Buttons.definitionsButton);
        SyntheticInput.Click(button);
        SyntheticInput.RunUntilTaken();
        user.Frames(5);
        Assert.Contains("femur", Shown);
        user.Click(button);
        // Both drags begin on a button and end 300 pixels below the first one, so neither may
        // switch a button or leave it pressed.
        user.Drag(button, button - new Vector2(0, 300));
        user.Drag(Middle(Buttons.diseasesButton), button - new Vector2(0, 300));
        Assert.Equal((true, false), (Buttons.definitionsButton.IsOn(), Buttons.diseasesButton.IsPressed()));
        Assert.Contains("femur", Shown);
        AssertWhole();

        // The call toggles the draw mode: the first closes the box, the second must bring back the
        // same text.
        DrawManager.Instance.DetermineDrawMode();
        user.Settle();
        Assert.False(Buttons.IsOpen() || Section.IsOn());
        DrawManager.Instance.DetermineDrawMode();
        user.Settle();
        Assert.Contains("femur", Shown);

        // With nothing selected in between, the button's state must last, so the muscle's text
        // appears without another click.
        Select(user);
        Select(user, Pectoral);
        Assert.Contains("pectoralis", Shown);
        user.Tap(Middle(Buttons.definitionsButton));
        Assert.Equal(("", 0), (Shown, Section.Owner.Rect.Height));
    });

    [Fact]
    public void A_long_text_scrolls_by_finger_wheel_and_handle_and_keeps_the_box_off_the_bar() => Journey.Run(user =>
    {
        Select(user, Pectoral);
        user.Tap(Middle(Buttons.definitionsButton));
        UniversalAppMaster.SetFontSize("large");
        user.Settle();
        Assert.Equal(39, Section.definitionText.FontSize);
        Assert.True(Handle.Owner.IsActive);
        AssertWhole();

        Vector2 text = Middle(List);
        SyntheticInput.TouchDown(0, text);
        SyntheticInput.TouchMove(0, text + new Vector2(0, 30));
        SyntheticInput.TouchMove(0, text + new Vector2(0, 60));
        SyntheticInput.TouchUp(0, text + new Vector2(0, 60));
        user.Settle();
        Assert.True(List.Offset.Y > 30);

        // Dragged to the window's bottom, the handle brings the list to its end, where the
        // normalized position is 0.
        user.Drag(Handle.ScreenRect.Center, new Vector2(20, 0));
        Assert.Equal(0, List.VerticalNormalizedPosition, 0.001);
        SyntheticInput.MoveTo(text);
        SyntheticInput.Scroll(1);
        user.Settle();
        // Range.Y is the greatest offset, so one notch up from the end must leave exactly one
        // wheel step below.
        Assert.Equal(List.Range.Y - List.WheelStep, List.Offset.Y, 1.0);

        user.Click(SelectedObjectInfoControl.instance!.breadcrumbButton.Owner);
        AssertWhole();
        Assert.True(List.Rect.Height > 2 * Sizes.Pressable);
        Select(user, LeftFemur);
        Assert.Equal(0, List.Offset.Y, 0.01);

        // The drag goes 100 sideways and only 5 up, so it moves the whole box instead of scrolling
        // the list.
        user.Drag(Middle(List), Middle(List) + new Vector2(100, 5));
        Assert.True(Middle(List).X > text.X + 50);
    }, new() { Phone = true });

    [Fact]
    public void On_a_phone_on_its_side_the_breadcrumb_and_the_definition_take_turns() => Journey.Run(user =>
    {
        SelectedObjectInfoControl naming = SelectedObjectInfoControl.instance!;
        Select(user, Pectoral);
        user.Tap(Middle(naming.breadcrumbButton));
        user.Tap(Middle(Buttons.definitionsButton));
        Assert.True(naming.IsOpen() && Section.IsOn());

        // Upright, both are open together; at a height of 480 they must take turns. The
        // definition, opened last, is the one that stays.
        user.Resize(854, 480);
        AssertTurnOf(definition: true);
        user.Keep("definition-low");
        user.Tap(Middle(naming.breadcrumbButton));
        AssertTurnOf(definition: false);
        user.Keep("breadcrumb-low");
        user.Tap(Middle(Buttons.definitionsButton));
        AssertTurnOf(definition: true);

        void AssertTurnOf(bool definition)
        {
            Assert.Equal((definition, definition), (Buttons.definitionsButton.IsOn(), List.Rect.Height > 2 * Sizes.Pressable));
            Assert.Equal((!definition, !definition), (naming.breadcrumbButton.IsOn(), naming.HasBreadCrumbs()));
            Legibility.AssertWhole(InfoBox.instance!.Panel.Owner);
        }
    }, new() { Phone = true, Language = "de" });

    [Fact]
    public void Diseases_open_and_close_and_stay_open_in_another_language() => Journey.Run(user =>
    {
        Select(user, Heart);
        user.Click(Buttons.definitionsButton.Owner);
        user.Click(Buttons.diseasesButton.Owner);
        Assert.Equal(("", false), (Shown, Buttons.definitionsButton.IsOn()));
        Assert.Contains("Heart failure", user.Read());
        // Measured with all rows shut. With one open, the section may grow only by the height of
        // that row's drawer.
        float closed = Section.Owner.Rect.Height;

        user.Click(Row("heart_failure").Header.Owner);
        user.Tap(Middle(Row("atrial_fibrillation").Header));
        user.Keep("diseases");
        // Both rows are open by now, as opening one does not shut the other; the tap shuts the
        // first.
        user.Tap(Middle(Row("heart_failure").Header));
        Assert.Equal(["atrial_fibrillation"], OpenRows);
        Assert.Equal(closed + Row("atrial_fibrillation").Drawer.Owner.Rect.Height, Section.Owner.Rect.Height, 0.01);

        LocalizationManager.instance!.ChangeLanguage("de");
        UniversalAppMaster.SetFontSize("large");
        user.Settle();
        Assert.Equal("Vorhofflimmern", Row("atrial_fibrillation").Name.Value);
        Assert.Equal(["atrial_fibrillation"], OpenRows);

        InfoBox.instance!.UpdateColors(Theme.Black);
        Assert.Equal(Tone.Text.ColorFor(Theme.Black), Row("heart_failure").Explanation.Color);

        UniversalAppMaster.SetFontSize("medium");
        user.Settle();

        // A row that opens below the edge of a full list comes into sight.
        user.Click(Section.nihObjects[0].Header.Owner);
        DiseaseRow last = Section.nihObjects[^1];
        last.Header.button.Click();
        user.Settle();
        last.Header.button.Click();
        user.Settle();
        Assert.True(List.Offset.Y > 0);
        // Screen Y grows upwards, so equal values mean that the row's lower edge lies on the
        // list's.
        Assert.Equal(List.Rect.ScreenRect.Y, last.Owner.Rect.ScreenRect.Y, 1.0);
        AssertWhole();

        Select(user, RightAtrium);
        Assert.NotEmpty(Section.nihObjects);
        Assert.Empty(OpenRows);
        Select(user, AxillaryNerve);
        Assert.Equal(0, Section.Owner.Rect.Height);
    });

    [Fact]
    public void Isolate_shows_just_the_selected_and_explore_opens_the_structures_own_view() => Journey.Run(user =>
    {
        // Without it the second femur would replace the first instead of joining it. The order of
        // the IDs below is the order in which the timeline names them.
        SelectionFunctions.instance.MultiSelect = true;
        Select(user, RightFemur, LeftFemur);
        user.Click(Buttons.definitionsButton.Owner);
        string camera = ObjectInspectionCamera.instance.GetCameraString();
        int launches = 0;
        ViewManager.instance.onPrepareForNewView += () => launches++;
        string? timeline = null;
        ViewManager.instance.onInitializeQuickview += (_, _, _) =>
            timeline = ViewManager.instance.GetCurrentActiveView()!.GetTimeline();
        // This click and the next one come without a pause, and together may launch only one view.
        SyntheticInput.Click(Middle(Buttons.isolateButton));
        user.Click(Buttons.isolateButton.Owner);
        Assert.Equal(1, launches);
        // The timeline starts from the camera as it stood before the click, and then has one
        // enableRender for each selected structure.
        Assert.Equal(camera + "{0||enableRender|~000930}{0||enableRender|~000854}", timeline);
        Assert.Equal([LeftFemur, RightFemur], Drawn);
        Assert.False(Buttons.definitionsButton.IsOn() || Section.IsOn());
        user.Settle();
        user.Keep("isolated");

        // The thighs lay below the window's edge, and now fill its middle.
        Bounds thigh = user.Structure(LeftFemur).Require<MeshRenderer>().Bounds;
        // The lower end must lie between 80 and 260 and the upper between 600 and 780, so the
        // thigh takes up 340 to 700 pixels of the height.
        Assert.InRange(user.Camera.WorldToScreenPoint(thigh.Center with { Y = thigh.Min.Y }).Y, 80, 260);
        Assert.InRange(user.Camera.WorldToScreenPoint(thigh.Center with { Y = thigh.Max.Y }).Y, 600, 780);

        string whole = ObjectInspectionCamera.instance.GetCameraString();
        user.Drag(new Vector2(200, 300), new Vector2(400, 340));
        // The drag has turned the camera away, and the refresh must restore the framing that was
        // noted before it.
        HistoryManager.instance.Refresh();
        user.Settle();
        Assert.Equal(whole, ObjectInspectionCamera.instance.GetCameraString());

        Select(user, LeftFemur);
        user.Tap(Middle(Buttons.detailsButton));
        Assert.Equal(LeftFemur, UtilityFunctions.getID(ViewManager.instance.GetTrackedObject()));
        Assert.Contains(LeftFemur, Drawn);
        Assert.DoesNotContain(RightFemur, Drawn);
        Assert.Equal(1, user.Structure(LeftFemur).Require<MeshRenderer>().Tint.A);
        user.Keep("explored");
    });

    [Fact]
    public void A_view_with_an_info_text_shows_its_title_or_that_text_while_nothing_is_selected() => Journey.Run(user =>
    {
        QuickviewJSON heart = ViewManager.instance.GetViewByID("heart")!, brain = ViewManager.instance.GetViewByID("brain")!;
        heart.AddCustomDataKeyVal(ViewSettings.INFO_BOX_IS_ALWAYS_ON, true);
        ViewManager.instance.LaunchQuickview(heart);
        user.Settle();
        Assert.Equal((heart.GetName(), true), (Buttons.titleText.Value, Buttons.titleText.IsRunning));
        Assert.False(Buttons.definitionsButton.IsRunning);
        user.Keep("title");

        user.Click(Buttons.infoButton.Owner);
        Assert.Equal(($"<b>About this view</b>\n{heart.GetInfo()}", false), (Shown, Buttons.titleText.IsRunning));
        user.Keep("info");
        user.Click(Buttons.infoButton.Owner);
        Assert.Equal(("", true), (Shown, Buttons.titleText.IsRunning));

        // The info text stays open over the change of view, and must then be that of the new view.
        user.Click(Buttons.infoButton.Owner);
        ViewManager.instance.LaunchQuickview(brain);
        user.Settle();
        Assert.EndsWith(brain.GetInfo(), Shown);
        QuickviewJSON withoutText = ViewManager.instance.GetViewByID("skull")!;
        // A view without a text has nothing to show, so the box must close although the info text
        // was open.
        withoutText.fields.infoLink = null;
        ViewManager.instance.LaunchQuickview(withoutText);
        user.Settle();
        Assert.False(Buttons.IsOpen() || Section.IsOn());
    });

    [Fact]
    public void A_missing_definition_shows_a_stand_in_and_never_the_text_before()
    {
        // The pack is copied because a file is deleted from it. The folder is disposed of only
        // after Journey.Run has returned, so it lasts as long as the app reads from it.
        using var pack = new ScratchFolder();
        PackCopy.To(pack.Path);
        File.Delete(Path.Combine(pack.Path, "Contentful/definitions/definition_" + Pectoral + ".json"));
        Journey.Run(user =>
        {
            user.Expect("Definition file missing");
            Select(user, LeftFemur);
            user.Click(Buttons.definitionsButton.Owner);
            SelectionFunctions.instance.selectObjectByID(Pectoral);
            user.Resize(1400, 800);
            Assert.Equal("<i>This definition is not available.</i>", Shown);
            Assert.Single(user.Logged, line => line.Contains("Definition file missing"));
        }, new() { ContentFolder = pack.Path });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_is_cut_off_in_any_language_or_font_size(bool phone) => Journey.Run(user =>
    {
        string[] sizes = ["small", "medium", "large"];
        // Pairs each language with the three sizes. Language and size carry over into the next
        // pass, so each selection starts in the settings of the pass before.
        foreach ((string language, string size) in Languages.All.SelectMany(_ => sizes, ValueTuple.Create))
        {
            Select(user, Heart);
            user.Click(Buttons.diseasesButton.Owner);
            user.Click(Section.nihObjects[0].Header.Owner);
            LocalizationManager.instance!.ChangeLanguage(language);
            UniversalAppMaster.SetFontSize(size);
            user.Settle();
            AssertWhole($"the diseases in {language}, {size}");
            Assert.Equal(!phone, Buttons.definitionsButton.text!.IsRunning);

            user.Click(Buttons.definitionsButton.Owner);
            Select(user, Pectoral);
            Assert.Equal(5, Regex.Count(Shown, "\n<b>"));
            AssertWhole($"the definition in {language}, {size}");
        }
    }, new() { Phone = phone });

    [Fact]
    public void Every_definition_of_the_pack_has_as_many_bold_labels_in_each_language_as_in_English() => Journey.Run(user =>
    {
        // The fixed order of the IDs ties the counts, the attachments and the expected numbers
        // together by index.
        string[] ids =
        [
            .. KestruneSceneManager.instance.GetAllRenderers().Select(part => UtilityFunctions.getID(part.Owner))
                .Where(id => StructureManager.Find(id) is not null),
        ];
        // Counted into an array before the language changes; Texts reads anew at each use, in
        // whichever language is then loaded.
        int[] english = CountLabels();
        bool[] hasAttachments = [.. Texts().Select(text => text.Contains("Attachment:"))];
        // There must be more labels than structures, so that texts without any labels cannot pass
        // as equal.
        Assert.True(english.Sum() > ids.Length);
        foreach (string language in Languages.All)
        {
            LocalizationManager.instance!.ChangeLanguage(language);
            user.Until(() => StructureManager.doneLoading);

            // German has no one word for both ends of a muscle, so a bone lists its origins and its insertions apart.
            IEnumerable<int> expected = Texts().Select((text, index) =>
                english[index] + (hasAttachments[index] && text.Contains("Ursprung:") && text.Contains("Ansatz:") ? 1 : 0));
            // A bone with 3 labels in English, one of them "Attachment:", needs 4 in German if it
            // lists both ends. The IDs are paired with the counts so that a failure names the
            // structure.
            Assert.Equal(ids.Zip(expected), ids.Zip(CountLabels()));
        }

        IEnumerable<string> Texts() => ids.Select(id => LocalizationManager.instance!.readDefinition(id)!);

        int[] CountLabels() =>
        [
            .. Texts().Select(text => Regex.Count(InfoBoxTextFormattingUtility.FormatTextForBox(text, new TextSettings()), "<b>")),
        ];
    });

    private static DiseaseRow Row(string id) => Section.nihObjects.Single(row => row.Item.id == id);

    private static Vector2 Middle(Component control) => control.Owner.Rect.ScreenRect.Center;

    private static void Select(User user, params string[] ids)
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        SelectionFunctions.instance.deselectAll(ids is [] ? "" : ContentBoxMode.DoNotUpdate);
        foreach (SceneObject structure in ids.Select(user.Structure))
        {
            // A structure without a mesh of its own is chosen by way of selectParent.
            if (structure.Get<MeshRenderer>() is null)
            {
                SelectionFunctions.instance.selectParent(structure);
            }
            else
            {
                SelectionFunctions.instance.selectObject(structure);
            }
        }

        user.Settle();
    }

    /// <summary>The box ends above the bar, all of the list can be reached, and each text has the room it needs.</summary>
    private static void AssertWhole(string what = "the text")
    {
        float bar = InfoBoxMargins.Bottom * ScalingManager.ScaleFactor;
        Assert.True(InfoBox.instance!.Panel.ScreenRect.Y >= bar - 0.5f, $"{what}: the box reaches into the bar.");
        // Both sides are yes or no, so this fails for a handle without need as well as for a
        // missing one.
        Assert.True(List.Range.Y > 0.5f == Handle.Owner.IsActive, $"{what}: the handle is there if, and only if, the list can be scrolled.");
        float height = Section.GetDesiredHeight() - Sizes.Line;
        Assert.True(Math.Abs(height - List.Content.Height) < 0.01, $"{what}: the list is {List.Content.Height} high and asks for {height}.");
        Legibility.AssertWhole(InfoBox.instance.Panel.Owner);
    }
}
