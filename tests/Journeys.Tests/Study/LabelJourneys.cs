using static Journeys.Tests.InfoPanel.BoxUser;
using static Journeys.Tests.Study.Student;

namespace Journeys.Tests.Study;

/// <summary>Pinning labels to structures, arranging them and finding them again.</summary>
public sealed class LabelJourneys
{
    private static CrossSectionController Stack => CrossSectionController.instance!;

    private const string Humerus = "000796", Radius = "000795", Patella = "000917";

    [Fact]
    public void Labels_stack_follow_the_body_dim_and_come_back_with_their_view() => Journey.Run(user =>
    {
        StructureTag femur = user.Label(LeftFemur), humerus = user.Label(Humerus);
        Assert.Equal(50 + Math.Max(0, SystemsTray.instance.GetSystemTrayCurrentRightEdgePosition()), femur.Card.X, 0.5f);

        // The second one has taken the first one's place, or their lines would cross.
        Assert.Equal(new Vector2(humerus.Card.X, humerus.Card.Y - 10), new Vector2(femur.Card.X, femur.Card.Max.Y));
        Assert.False(LabelRow.addTagButton.IsActive());
        Assert.Contains(LocalizationManager.Text("alert_tags_settings"), user.Read());
        AssertPointsAt(user, humerus);
        user.Speak("de");
        Assert.EndsWith(", links", humerus.title.Value);
        user.CheckInEveryLanguage("labels");

        // Turned far enough, the kneecap goes behind the thigh bone.
        StructureTag patella = Labels.CreateTag(Patella, new Vector2(0.1f), 0, saveTags: false)!;
        for (int turn = 0; turn < 30 && !patella.isStructureObscured; turn++)
        {
            user.Drag(new Vector2(400, 100), new Vector2(480, 100));
        }

        Assert.True(patella.isStructureObscured);
        user.Keep("labels-dimmed");
        user.Press(Key.Digit1);
        Assert.False(patella.isStructureObscured);
        AssertPointsAt(user, humerus);
        user.Click(patella.closeButton.Owner);
        user.Press(Key.H);
        Assert.True(humerus.isStructureObscured);

        user.Drag(femur.Middle(), new Vector2(700, -200));
        Assert.Equal((Humerus, TagArea.Current.Free.Y), (SelectedID, femur.Card.Y));
        user.Click(femur.Middle());
        Assert.Equal(LeftFemur, SelectedID);
        StructureTagData[] left = Labels.ConvertAllTagsToDataList()!.structureTagList!;

        user.Visit("skull");
        Assert.False(Labels.HasAnyTags());
        SeriesUser.Navigation.GoToPreviousView();
        user.Settle();
        AssertPlaces(left);
        Assert.Equal([false, true], Labels.Tags.Select(label => label.isStructureObscured));
        user.Resize(700, 900);
        AssertPlaces(left[..1]);
        user.Resize(1280, 800);

        GenderController.instance.setGender(GenderController.Female);
        user.Settle();
        Assert.Equal([Humerus, Model.FemaleFemur], Labels.Tags.Select(label => label.GetStructureID()));
        Assert.Equal(left[0].rectX, Labels.Tags[1].GetStructureTagData().rectX, 0.001f);

        user.Click(Labels.Tags[0].closeButton.Owner);
        Choose(Radius);
        user.Settle();
        user.Click(LabelRow.clearTagsButton.Owner);
        user.Press(Key.Escape);
        Assert.Single(Labels.Tags);
        user.Click(LabelRow.clearTagsButton.Owner);
        user.Press(Key.Return);
        Assert.Empty(World.FindAll<TagLeaderLine>());
        Assert.Null(SeriesUser.Series.currentQuickview!.fields.structureTagData);
    }, OnSkeleton());

    [Fact]
    public void A_label_from_before_the_view_was_left_makes_room_for_one_whose_line_would_cross() => Journey.Run(user =>
    {
        user.Label(LeftFemur);
        user.Visit("skull");
        SeriesUser.Navigation.GoToPreviousView();
        user.Settle();
        StructureTag humerus = user.Label(Humerus);
        Assert.Equal(humerus.Card.Y - 10, Labels.Tags[0].Card.Max.Y, 0.5f);
    });

    [Fact]
    public void A_line_comes_along_with_a_card_that_has_moved_within_one_slow_frame() => Journey.Run(user =>
    {
        user.Label(LeftFemur);
        user.Settle();
        Rect before = Labels.Tags[0].Card;
        Labels.CreateTag(Humerus);
        for (int frame = 0; frame < 5; frame++)
        {
            Frame.Run(0.5);
        }

        Assert.NotEqual(before, Labels.Tags[0].Card);
        Assert.All(Labels.Tags, label =>
            Assert.Equal(Vector2.Min(label.Path.Start, label.Path.Elbow), label.leaderLine.horizontalLine.AnchoredPosition));
    });

    [Fact]
    public void The_label_of_a_long_structure_points_at_a_part_that_shows_in_a_close_up() => Journey.Run(user =>
    {
        const string SciaticNerve = "401083", GreatSaphenousVein = "401404";
        foreach ((string view, string id) in new[] { ("gluteal_muscles", SciaticNerve), ("ankle_and_foot", GreatSaphenousVein) })
        {
            user.Visit(view);
            VisibilityFunctions.instance.showObjectByID(id);
            StructureTag label = user.Label(id);
            user.Settle();
            user.Keep($"label-of-{id}");
            AssertPointsAt(user, label);
            Assert.False(label.isStructureObscured);
        }
    });

    [Fact]
    public void A_label_that_arrives_behind_the_introduction_points_at_a_part_that_shows() => Journey.RunRealStart(user =>
    {
        const string MedianNerve = "401044";
        user.WaitForStart();
        string hint = LocalizationManager.Text("alert_tags_settings");
        QuickviewJSON view = CopyOf("cubital_fossa");
        view.fields.structureTagData = $$"""{"structureTagList":[{"originalStructureID":"{{MedianNerve}}","rectY":0.9}]}""";
        user.Launch(view);
        user.Seconds(3);
        Assert.DoesNotContain(hint, user.Read());

        OnboardingScreenController.instance!.Close(animate: true);
        user.Seconds(2);
        Assert.Contains(hint, user.Read());
        AssertPointsAt(user, Assert.Single(Labels.Tags));

        // The sign-in may ask later.
        OrvalisPopupManager.instance.OpenUserAccountsLogInPopupWindow();
        user.Seconds(1);
        Assert.DoesNotContain(hint, user.Read());
    });

    /// <summary>The jaw is faded, with teeth behind it; the lung lies behind faded ribs; a nerve runs across the muscle.</summary>
    [Fact]
    public void A_dot_lies_where_nobody_takes_it_for_something_else() => Journey.Run(user =>
    {
        foreach ((string view, Vector2 place) in new (string, Vector2)[]
            { ("infratemporal_fossa", new(340, 180)), ("thorax", new(553, 555)), ("neck_triangles", new(540, 404)) })
        {
            user.Visit(view);
            user.Click(place);
            user.Click(LabelRow.addTagButton.Owner);
            SelectionFunctions.instance.deselectAll();
            user.Seconds(3);
            user.Keep($"dot-{view}");
            AssertStandsApart(user, Assert.Single(Labels.Tags));
        }
    });

    [Fact]
    public void In_a_paused_scene_a_dot_keeps_away_from_the_muscles_beside_its_own() => Journey.Run(user =>
    {
        const string Biceps = "400631", Brachialis = "400634";
        user.OpenView("qv_action_shoulder_elbow_flexion");
        AnimatedSceneController.instance!.pauseAnimation();
        foreach (float time in (float[])[0.4f, 0.5f, 0.6f])
        {
            AnimatedSceneController.instance.seekAnimation(time);
            Labels.CreateTag(Biceps);
            Labels.CreateTag(Brachialis);
            user.Seconds(3);
            user.Keep($"dot-elbow-{time}");
            Assert.All(Labels.Tags, label => AssertStandsApart(user, label));
        }
    });

    /// <summary>From the side its middle shows, which the spine of the scapula covers from behind.</summary>
    [Fact]
    public void The_label_of_a_half_covered_muscle_points_at_what_shows_also_after_a_look_from_the_side() => Journey.Run(user =>
    {
        user.Visit("rotator_cuff");
        StructureTag label = user.Label("400624");
        user.Settle();
        user.Drag(new(900, 650), new(400, 650));
        user.Keep("label-from-the-side");
        AssertPointsAt(user, label);
        guiMenu.instance.refreshButton();
        user.Settle();
        user.Keep("label-from-behind");
        AssertPointsAt(user, label);
        Assert.False(label.isStructureObscured);
    });

    /// <summary>The view was saved with the box away, and a tour always opens it.</summary>
    [Fact]
    public void At_a_stop_of_a_tour_a_label_makes_way_for_the_info_box() => Journey.Run(user =>
    {
        QuickviewJSON view = CopyOf("skeleton");
        view.fields.structureTagData = $$"""{"structureTagList":[{"originalStructureID":"{{Humerus}}","rectX":1,"rectY":0.95}]}""";
        user.Launch(QuickviewJSON.CreateForShareableContentTour("Arm", [view, CopyOf("skull")]));
        user.Seconds(3);
        user.Keep("labels-in-tour");
        Assert.False(Assert.Single(Labels.Tags).Owner.Rect.ScreenRect.Overlaps(PanelOnScreen));
    });

    [Theory]
    [InlineData("400502", "large", 2)]
    [InlineData("400478", "small", 4)]
    public void On_an_upright_phone_the_names_of_a_muscle_s_nerves_stand_beside_all_panels_and_what_they_name(
        string muscle, string fontSize, int count) => Journey.Run(user =>
    {
        UniversalAppMaster.SetFontSize(fontSize);
        QuickviewJSON explored = QuickviewJSON.CreateFromQuickviewJSON(StructureManager.GetStructureExploreView(muscle)!);
        user.Launch(explored.GetSubviewAtIndex(2)!);
        user.Seconds(4);
        user.Keep("labels-of-nerves");
        Rect[] cards = [.. Labels.Tags.Select(label => label.Owner.Rect.ScreenRect)];
        Rect[] all = [.. cards, PanelOnScreen, SystemsTray.instance.TabPlace!.Value];
        Assert.Equal(count, cards.Length);
        Assert.All(cards, card => Assert.Single(all, card.Overlaps));
        Assert.All(Labels.Tags, label =>
            Assert.DoesNotContain(cards, card => card.Contains(label.leaderLine.targetPoint.ScreenRect.Center)));
    }, OnSkeleton(phone: true));

    /// <summary>The muscle bends around the skull, where their cards would stand.</summary>
    [Fact]
    public void On_a_phone_labels_make_way_for_what_the_info_box_speaks_of() => Journey.Run(user =>
    {
        const string Pectoralis = "400503";
        user.Resize(480, 854);
        user.Visit("skull_base");
        foreach (string bone in (string[])["400187", "400186", "001085", "001142"])
        {
            Labels.CreateTag(bone);
        }

        StructureVisit.GoTo(Pectoralis, GenderController.Male);
        user.Seconds(3);
        user.Keep("labels-and-found-muscle");
        Assert.InRange(ShareUnderLabels(user, Pectoralis), 0, 0.1f);
        Assert.Equal(4, Labels.Tags.Count(label => !label.IsWaiting));
    }, OnSkeleton(phone: true));

    [Fact]
    public void Labels_make_way_for_a_bone_that_is_searched_for_and_stand_still_between_taps() => Journey.Run(user =>
    {
        foreach (string structure in (string[])["401464", "400680", "400844", "400753", "400588", "400751"])
        {
            Labels.CreateTag(structure);
        }

        StructureVisit.GoTo(Radius, GenderController.Male);
        user.Seconds(3);
        user.Keep("labels-and-found-bone");
        Assert.InRange(ShareUnderLabels(user, Radius), 0, 0.06f);

        user.Click(user.PointOn("400751"));
        user.Seconds(2);
        Vector2[] places = [.. Labels.Tags.Select(label => label.Place)];
        user.Click(user.PointOn("401464"));
        user.Seconds(2);
        Assert.Equal("401464", SelectedID);
        Assert.Equal(places, Labels.Tags.Select(label => label.Place));
    });

    [Fact]
    public void On_a_phone_labels_keep_clear_of_a_cross_section_also_after_the_box_has_closed() => Journey.Run(user =>
    {
        UniversalAppMaster.SetFontSize("medium");
        user.Launch(ViewManager.instance.GetViewByID("xs_forearm"));
        user.Seconds(3);
        foreach (string name in (string[])["Extensor digitorum", "Radius", "Flexor carpi ulnaris, humeral head"])
        {
            Choose(UtilityFunctions.getID(Piece(name).Owner));
            user.Seconds(2);
            user.Click(LabelRow.addTagButton.Owner);
            user.Seconds(2);
            user.Keep("section-" + name[..3]);
        }

        SelectionFunctions.instance.deselectAll();
        user.Seconds(3);
        user.Keep("labels-on-section");
        Assert.All(Labels.Tags, label => Assert.DoesNotContain(
            Stack.Slice!.GetAllInChildren<MeshRenderer>(),
            piece => label.Card.Contains(user.Camera.WorldToScreenPoint(piece.Bounds.Center).AsVector2() / ScalingManager.ScaleFactor)));

        Rect scanButton = CrossSectionSliceViewer.instance!.Owner.GetAllInChildren<AnimatedButton>()
            .First(button => button.Owner.Name == "Scan Box Icon").Owner.Rect.ScreenRect;
        Assert.All(Labels.Tags, label => Assert.False(
            label.Owner.Rect.ScreenRect.Overlaps(scanButton) || label.Owner.Rect.ScreenRect.Overlaps(PanelOnScreen)));

        MeshRenderer Piece(string name) =>
            Stack.Slice!.GetAllInChildren<MeshRenderer>().First(piece => piece.Owner.Name.Contains(name));
    }, OnSkeleton(phone: true));

    /// <summary>There all vertices lie.</summary>
    [Fact]
    public void Close_to_a_cross_section_labels_point_into_their_pieces_and_not_at_the_edges() => Journey.Run(user =>
    {
        user.Launch(ViewManager.instance.GetViewByID("xs_forearm"));
        user.Seconds(3);
        ComeNearer(user, new Vector2(0.4f, 0.62f), notches: 8);
        foreach (float height in (float[])[0.2f, 0.35f, 0.5f, 0.65f])
        {
            Labels.CreateTag(UtilityFunctions.getID(At(Screen.Size * new Vector2(0.3f, height))));
        }

        user.Seconds(3);
        user.Keep("labels-close-to-section");
        Assert.Equal(3, Labels.Tags.Count);
        Assert.All(Labels.Tags, label =>
        {
            Vector2 dot = label.leaderLine.targetPoint.ScreenRect.Center;
            Assert.All((Vector2[])[new(4, 0), new(-4, 0), new(0, 4), new(0, -4)],
                aside => Assert.Equal(label.GetStructureID(), UtilityFunctions.getID(At(dot + aside))));
        });

        static SceneObject? At(Vector2 place) => SelectionFunctions.instance.GetStructureAtScreenPoint(place);
    }, OnSkeleton(phone: true));

    [Fact]
    public void A_label_points_into_the_sliver_of_a_piece_that_shows_at_the_edge_of_the_window() => Journey.Run(user =>
    {
        user.Launch(ViewManager.instance.GetViewByID("xs_head_vertex"));
        user.Seconds(8);
        ComeNearer(user, new Vector2(0.4f, 0.5f), notches: 6);
        string[] sides = [.. Stack.Slice!.GetAllInChildren<MeshRenderer>().Select(piece => piece.Owner)
            .Where(piece => piece.Name.Contains("Precentral")).Select(UtilityFunctions.getID)];
        foreach (string side in sides)
        {
            Choose(side);
            user.Seconds(2);
            Labels.CreateTag(side);
        }

        user.Seconds(3);
        user.Keep("labels-at-window-edge");
        Assert.Equal(sides, Labels.Tags.Select(label => UtilityFunctions.getID(
            SelectionFunctions.instance.GetStructureAtScreenPoint(label.leaderLine.targetPoint.ScreenRect.Center))));
    }, OnSkeleton(phone: true));

    [Fact]
    public void On_a_phone_a_label_steps_aside_when_the_body_makes_room_for_a_note_unless_it_was_dragged() => Journey.Run(user =>
    {
        const string MitralValve = "401115";
        user.Visit("heart_valves");
        Choose(MitralValve);
        user.Seconds(3);
        Labels.CreateTag(MitralValve);
        user.Seconds(3);
        SelectionFunctions.instance.deselectAll();
        user.Seconds(3);
        StructureTag label = Assert.Single(Labels.Tags);
        Rect before = label.Card;
        OpenNote();
        user.Keep("label-and-note");
        Assert.False(label.Card.Contains(label.leaderLine.Target));
        Assert.NotEqual(before, label.Card);
        user.Press("Close Note");
        user.Seconds(3);
        Assert.Equal(before, label.Card);

        user.Drag(label.Middle(), label.Middle() + new Vector2(0, 10));
        Rect dragged = label.Card;
        OpenNote();
        Assert.Equal(dragged, label.Card);

        void OpenNote()
        {
            NotepadManager.instance!.CreateNotepadBox("");
            user.Seconds(3);
        }
    }, OnSkeleton(phone: true));

    [Fact]
    public void Labels_in_a_column_stay_apart_in_large_text() => Journey.Run(user =>
    {
        foreach (string id in Model.Drawn().Select(UtilityFunctions.getID).Where(StructureTagManager.CanBeTagged).Distinct().Take(8))
        {
            Labels.CreateTag(id);
        }

        user.Settle();
        UniversalAppMaster.SetFontSize("large");
        user.Settle();
        user.Keep("labels-large");
        Assert.InRange(Labels.Tags.Count, 6, 8);
        Assert.Empty(Labels.Tags.SelectMany((label, index) =>
            Labels.Tags.Skip(index + 1).Where(other => other.Card.Overlaps(label.Card)).Select(other => other.title.Value)));
    }, OnSkeleton());

    [Fact]
    public void Two_fingers_widen_a_label_and_one_without_a_counterpart_hides_in_the_other_body() => Journey.Run(user =>
    {
        user.Visit("human_body");
        Labels.CreateTag(Model.Prostate);
        StructureTag label = Labels.Tags[0];
        user.Settle();
        (Vector2 middle, float width) = (label.Middle(), label.Card.Width);
        Vector2 apart = new(20, 0);
        SyntheticInput.TouchDown(0, middle - apart);
        SyntheticInput.TouchDown(1, middle + apart);
        foreach (float spread in new[] { 2f, 3f, 4f })
        {
            SyntheticInput.RunUntilTaken();
            SyntheticInput.TouchMove(0, middle - apart * spread);
            SyntheticInput.TouchMove(1, middle + apart * spread);
        }

        SyntheticInput.RunUntilTaken();
        SyntheticInput.TouchUp(0, middle - apart * 4);
        SyntheticInput.TouchUp(1, middle + apart * 4);
        user.Settle();
        Assert.InRange(label.GetManualWidthOverride(), width + 60, width + 120);
        Assert.Equal(label.GetManualWidthOverride(), label.Card.Width);
        float widened = label.Card.Width;
        user.Visit("skull");
        SeriesUser.Navigation.GoToPreviousView();
        user.Settle();
        label = Assert.Single(Labels.Tags);
        Assert.Equal(widened, label.Card.Width, 1f);

        GenderController.instance.setGender(GenderController.Female);
        user.Drag(new Vector2(300, 200), new Vector2(340, 200));
        Assert.False(label.Owner.IsActive || label.leaderLine.Owner.IsActive);

        // Its counterpart is no structure that could be labelled.
        const string femaleUrethra = "401501";
        StructureTag urethra = Labels.CreateTag(femaleUrethra, Vector2.Zero, 0, saveTags: true)!;
        GenderController.instance.setGender(GenderController.Male);
        user.Settle();
        Assert.True(label.Owner.IsActive);
        Assert.Contains(urethra, Labels.Tags);
        GenderController.instance.setGender(GenderController.Female);
        user.Settle();
        Assert.True(urethra.Owner.IsActive);
    }, OnSkeleton(phone: true));

    [Fact]
    public void Of_a_stranger_s_labels_only_the_sound_ones_appear() => Journey.Run(user =>
    {
        user.Expect("Cannot read the labels of a view");
        (string Text, string[] Shown)[] cases =
        [
            ("{broken", []),
            ($$"""
             {"structureTagList":[7,null,{},{"originalStructureID":"../x"},{"originalStructureID":"{{Humerus}}","rectX":0.5},
             {"originalStructureID":"{{Humerus}}"},{"originalStructureID":"{{Radius}}","rectY":"NaN"},
             {"originalStructureID":"{{LeftFemur}}","fixedStructureID":"1","manualWidthOverride":-5}]}
             """, [Humerus, LeftFemur]),
        ];
        foreach ((string text, string[] shown) in cases)
        {
            QuickviewJSON view = CopyOf("skeleton");
            view.fields.structureTagData = text;
            user.Launch(view);
            user.Settle();
            Assert.Equal(shown, Labels.Tags.Select(label => label.GetStructureID()));
            Assert.Equal(shown.Length, World.FindAll<TagLeaderLine>().Count());
        }
    });

    /// <param name="place">In shares of the window.</param>
    private static void ComeNearer(User user, Vector2 place, int notches)
    {
        SyntheticInput.MoveTo(Screen.Size * place);
        for (int notch = 0; notch < notches; notch++)
        {
            user.Frames(2);
            SyntheticInput.Scroll(1);
        }

        user.Seconds(3);
    }

    private static float ShareUnderLabels(User user, string id)
    {
        SceneObject structure = user.Structure(id);
        Vector3[] vertices = structure.Require<MeshRenderer>().Mesh!.Positions;
        return (float)vertices.Count(vertex => Labels.Tags.Any(label => !label.IsWaiting && label.Owner.Rect.ScreenRect.Contains(
            user.Camera.WorldToScreenPoint(structure.PointToWorld(vertex)).AsVector2()))) / vertices.Length;
    }

    private static void AssertPointsAt(User user, StructureTag label) => Assert.Same(user.Structure(label.GetStructureID()),
        SelectionFunctions.instance.GetStructureAtScreenPoint(label.leaderLine.targetPoint.ScreenRect.Center));

    /// <summary>What is solid is met first, and behind and before something faded nothing else is met.</summary>
    private static void AssertStandsApart(User user, StructureTag label)
    {
        AssertPointsAt(user, label);
        SceneObject own = user.Structure(label.GetStructureID());
        bool isFaded = BodyHighlightManager.instance.IsFaded(own);
        Vector2 dot = label.leaderLine.targetPoint.ScreenRect.Center;
        SceneObject?[] met = SecretColorManager.instance.GetStructuresAtScreenPoints(
            new Vector2[] { new(0, 0), new(5, 0), new(-5, 0), new(0, 5), new(0, -5) }.Select(aside => dot + aside),
            user.Camera, ignoreFadedObjects: false, part => !isFaded || part != own);
        Assert.All(met, seen => Assert.Same(isFaded ? null : own, seen));
    }

    private static void AssertPlaces(StructureTagData[] expected) => Assert.All(expected.Zip(Labels.Tags), pair =>
    {
        StructureTagData now = pair.Second.GetStructureTagData();
        Assert.Equal(pair.First.originalStructureID, now.originalStructureID);
        Assert.True(Vector2.Distance(new(pair.First.rectX, pair.First.rectY), new(now.rectX, now.rectY)) < 0.001f);
    });
}
