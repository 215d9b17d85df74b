/*
 * Tests of cross sections: a stack of slices in the 3D scene, of which one stands at rest, and a
 * panel with the matching picture and its pins. A test opens a view, turns or steps the stack by
 * its buttons or by calls, and compares slices, panel and camera, often by projecting points of
 * the model onto the screen. Moves of the stack take seconds, so Rest has to come before a result
 * is read, except where a test looks into the move on purpose. The properties fetch the current
 * instances at each use, so they follow a change of view.
 */
namespace Journeys.Tests.Overlays;

public sealed class CrossSectionJourneys
{
    private static CrossSectionController Stack => CrossSectionController.instance!;

    private static CrossSectionSliceViewer Panel => CrossSectionSliceViewer.instance!;

    private static SubviewCrossSectionControl Steps => SubviewCrossSectionControl.instance!;

    /// <summary>
    /// Numbers, counted from 0, of the slices that are switched on: just one at rest, but all five
    /// halfway through a step of the stack built by hand below.
    /// </summary>
    private static IEnumerable<int> Standing =>
        Stack.sliceObjects.Index().Where(each => each.Item.IsActive).Select(each => each.Index);

    [Fact]
    public void The_scan_hides_neither_its_own_arrow_nor_the_sign_for_placing_a_drawing() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Launch(ViewManager.instance.GetViewByID("xs_forearm"));
        user.Settle();
        Panel.PlayExpandAnimation();
        user.Settle();
        BarActions.ToggleDrawing();
        user.Settle();
        CanvasRect sign = Assert.Single(World.FindAll<DrawPlanePositioningImage>()).Owner.Rect;
        Assert.False(sign.ScreenRect.Overlaps(Panel.collapsablePanel.ScreenRect));

        // What stood beside the slice does not cover it in an upright window. Opened there and pushed up, it stops below the info box.
        BarActions.ToggleDrawing();
        // An upright window closes the panel by itself and the wide one opens it again, so it has
        // to be opened by a call in the second upright window.
        user.Resize(800, 1100);
        Assert.False(Panel.viewerOpen);
        user.Resize(1280, 800);
        Assert.True(Panel.viewerOpen);
        user.Resize(800, 1100);
        Panel.PlayExpandAnimation();
        user.Settle();
        Rect before = Panel.collapsablePanel.ScreenRect;
        // The pull starts 20 pixels below the panel's top edge. It has to move the panel up, but
        // the panel's top must stay below the info box's lower edge, with one pixel allowed.
        Vector2 grip = new(before.Center.X, before.Max.Y - 20);
        user.Drag(grip, grip + new Vector2(0, 500));
        Assert.True(Panel.collapsablePanel.ScreenRect.Y > before.Y);
        Assert.InRange(Panel.collapsablePanel.ScreenRect.Max.Y, 0, InfoBoxPositioner.instance!.tab.ScreenRect.Y + 1);
        BarActions.ToggleDrawing();
        user.Settle();
        user.Keep("section-upright-drawing");
    });

    [Fact]
    public void Reset_gives_a_slice_as_it_was_prepared_also_after_back_and_forward() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Visit("xs_thorax_t7");
        Rest(user);
        // Keeps the prepared state as a check to be run at the end. The click and the drag depart
        // from it, and the selection must survive the visit to the heart, or Reset would have less
        // to undo.
        Action assertPrepared = SeriesUser.Remember();
        user.Click(PinOf("Thoracic aorta"));
        user.Drag(new(600, 200), new(700, 240));
        user.Visit("heart");
        user.Click(SeriesUser.BackButton);
        Rest(user);
        Assert.NotNull(SelectionFunctions.instance.LastSelectedObject);
        guiMenu.instance.refreshButton();
        user.Settle();
        assertPrepared();
    });

    [Fact]
    public void Five_slices_spread_turn_and_come_together_on_time() => Journey.Run(user =>
    {
        user.Expect("missing axis");
        user.Expect("Quickview is missing");
        // A stack built by hand. The array is filled at once, so the five children hang under the
        // root before the controller is added to it.
        var root = new SceneObject("Stack");
        SceneObject[] slices = [.. Enumerable.Range(0, 5).Select(index => new SceneObject($"Slice {index}", root))];
        root.Add<CrossSectionController>();
        // A quaternion and its negative are the same rotation, so the absolute value of the dot
        // product is compared: 1 means equal.
        void AssertTurned(float yaw) =>
            Assert.Equal(1, MathF.Abs(Quaternion.Dot(root.LocalRotation, Rotations.FromEuler(0, yaw, 0))), 4);

        Stack.GoToSlice(2, firstTime: true);
        // The timeline of a first showing: after 0.7 s the slices still lie together, at 3.15 s
        // the move still runs, at 3.4 s it is over.
        user.Seconds(0.7f);
        Assert.All(slices, slice => Assert.Equal(Vector3.Zero, slice.LocalPosition));
        user.Seconds(2.45f);
        Assert.True(Stack.IsAnimating());
        user.Seconds(0.25f);
        // Slices lie 0.01 apart in height, counted from the chosen slice 2. Its direct neighbours
        // move to -0.3 in depth and those two away to 0.3, so slice 0 ends at (0, -0.02, 0.3).
        Vector3[] spread = [new(0, -0.02f, 0.3f), new(0, -0.01f, -0.3f), Vector3.Zero, new(0, 0.01f, -0.3f), new(0, 0.02f, 0.3f)];
        Assert.All(spread.Zip(slices), pair => Assert.True(Vector3.Distance(pair.First, pair.Second.LocalPosition) < 1e-4f));
        AssertTurned(-90);
        Assert.Equal([2], Standing);
        Assert.Equal((false, "ERROR", null), (Stack.IsAnimating(), Panel.topTitle.Value, Panel.currImage));

        Stack.Flip();
        user.Seconds(1.9f);
        Assert.True(Stack.IsAnimating());
        user.Seconds(0.2f);
        Assert.False(Stack.IsAnimating());
        AssertTurned(90);

        // A number that the series lacks stands for its first slice.
        Stack.GoToSlice(99, firstTime: false);
        // At 2.7 s the step is still under way: all slices are on, in the same place and turned
        // back to 0. Only after Rest is one left standing.
        user.Seconds(2.7f);
        Assert.Equal([0, 1, 2, 3, 4], Standing);
        Assert.All(slices, slice => Assert.Equal(Vector3.Zero, slice.LocalPosition));
        AssertTurned(0);
        Rest(user);
        Assert.Equal([0], Standing);
    });

    [Fact]
    public void The_aorta_is_found_on_the_scan_at_T7_and_the_slice_turned_over() => Journey.RunUsualStart(user =>
    {
        user.GoTo("orvalis_sections");
        user.Pick("xs_thorax_t7");
        Rest(user);
        Assert.Superset(new HashSet<string> { "Seen from below", "CT scan", "Simulated from the 3D body", "6/7" },
            user.Read().ToHashSet());
        // The viewport's X is a fraction of the window, hence the product. The view has to begin
        // at the panel's right edge or up to 17 pixels inside it, so no gap shows between them.
        Assert.InRange(Panel.collapsablePanel.ScreenRect.Max.X - user.Camera.Viewport.X * Screen.Width, 0, 17);

        // A coat that is cut like a solid organ paints over what it holds.
        Assert.DoesNotContain(Stack.Slice!.GetAllInChildren<MeshRenderer>(), piece => piece.Owner.Name.Contains("Costal pleura"));

        SceneObject pin = PinOf("Thoracic aorta");
        user.Click(pin);
        Assert.Contains("Aorta thoracica", user.Read());
        Assert.Equal(pin.Name, UtilityFunctions.getID(SelectionFunctions.instance.LastSelectedObject));
        user.Keep("section-aorta");

        // The slice stands clear of the open box, and a structure in parts takes a label.
        user.Click(PinOf("Left atrium"));
        Assert.All(Stack.Slice!.GetAllInChildren<MeshRenderer>(), piece => Assert.False(
            InfoBoxPositioner.instance!.tab.ScreenRect.Contains(user.Camera.WorldToScreenPoint(piece.Bounds.Center).AsVector2())));
        user.Click(StructureTagsControl.instance!.addTagButton.Owner);
        StructureTag label = Assert.Single(StructureTagManager.instance.Tags);
        Assert.False(label.isStructureObscured);
        Assert.False(label.Owner.Rect.ScreenRect.Overlaps(Panel.collapsablePanel.ScreenRect));

        float distance = ObjectInspectionCamera.instance.DistanceFromPivot;
        // Two clicks 0.3 s apart count as a double click and bring the camera to less than a third
        // of its distance, which Refresh then restores.
        SyntheticInput.Click(pin.Rect.ScreenRect.Center);
        user.Seconds(0.3f);
        user.Click(pin);
        Assert.True(ObjectInspectionCamera.instance.DistanceFromPivot < distance / 3);
        Model.History.Refresh();
        user.Settle();
        Assert.Equal(distance, ObjectInspectionCamera.instance.DistanceFromPivot, 2);

        SyntheticInput.Click(Steps.flipButton.Owner.Rect.ScreenRect.Center);
        user.Until(Stack.IsAnimating);
        // The title changes between 1.4 and 1.6 s after the turn began, while the picture's angle
        // is 75 to 90 degrees, so it must not run ahead of the picture.
        user.Seconds(1.4f);
        Assert.Equal("Seen from below", Panel.topTitle.Value);
        user.Seconds(0.2f);
        Assert.Equal("Seen from above", Panel.topTitle.Value);
        Assert.InRange(MathF.Abs(Panel.currImage!.Angle), 75, 90);
        Rest(user);
        Assert.False(label.isStructureObscured);
        Assert.True(SelectionFunctions.instance.GetStructureAtScreenPoint(label.leaderLine.targetPoint.ScreenRect.Center)!
            .IsWithin(user.Structure(label.GetStructureID())));

        // The fat has no mesh in the body, and a name all the same.
        user.ClickOn(user.Structure("490001-6"));
        Assert.Contains("Subcutaneous tissue", user.Read());
        foreach (string language in Languages.All)
        {
            user.Speak(language);
            Legibility.AssertWhole(Panel.collapsablePanel.Owner, language);
            Assert.Equal(Stack.GetFlipName(), Panel.topTitle.Value);
        }

        user.Click(user.Find("CollapsablePanel").FindChild("Top Area")!.FindChild("Close")!);
        Assert.Equal((false, 0f), (Panel.IsOpen(), user.Camera.Viewport.X));
        user.Click(user.Find("Scan Box Icon"));
        Assert.True(Panel.IsOpen());

        // Left in mid-step, nothing of it stays behind.
        SyntheticInput.Click(Steps.nextButton.Owner.Rect.ScreenRect.Center);
        user.Until(Stack.IsAnimating);
        Open(user, "skull");
        Assert.Equal((false, 0f), (Panel.Owner.IsActive, user.Camera.Viewport.X));
    });

    [Fact]
    public void Left_and_right_are_right_on_both_faces_and_every_pin_selects_what_lies_under_it() => Journey.Run(user =>
    {
        (string View, string OnLeft, string OnRight)[] cases =
        [
            ("xs_abdomen_t12", "Segment", "Spleen"),
            ("xs_coronal_orbits", ", R#", ", L#"),
            ("xs_sagittal_median", "Body of the tongue", "C02 Axis"),
        ];
        foreach ((string view, string onLeft, string onRight) in cases)
        {
            Open(user, view);
            foreach (bool isTurned in (bool[])[false, true])
            {
                // Mean position across the window of the pieces whose name contains the text.
                // Average throws on an empty sequence, so a slice without such a piece fails the
                // test as well.
                float Across(string name) => Stack.sliceObjects[Stack.m_currSlice].GetAllInChildren<MeshRenderer>()
                    .Where(piece => piece.Owner.Name.Contains(name))
                        .Average(piece => user.Camera.WorldToScreenPoint(piece.Bounds.Center).X);
                Assert.Equal(!isTurned, Across(onLeft) < Across(onRight));

                // Pins stand on the picture as their pieces do in the model.
                var pins = Panel.currImage!.PinParent.Children.Select(pin => (pin.Name, OnPicture: pin.Rect.ScreenRect.Center,
                    InModel: user.Camera.WorldToScreenPoint(StructureManager.GetStructureMeshWorldCenterPosition(
                        guiMenu.ConvertSpecialIDToNormal(pin.Name), pin.Name)).AsVector2())).ToList();
                Assert.InRange(pins.Count, 12, 24);
                // Compares the directions from the first pin to the others, on the picture and in
                // the model, so the picture's scale and place do not matter. A product above 0.95
                // allows about 18 degrees. The first pin is skipped, because its distance to
                // itself is zero and cannot be normalised.
                Assert.All(pins.Skip(1), pin => Assert.True(Vector2.Dot(
                    Vector2.Normalize(pin.OnPicture - pins[0].OnPicture),
                        Vector2.Normalize(pin.InModel - pins[0].InModel)) > 0.95f, pin.Name));
                Assert.All(pins.Take(4), pin => Assert.True(UtilityFunctions.isAncestor(
                    SelectionFunctions.instance.GetStructureAtScreenPoint(pin.InModel), user.Structure(pin.Name)), pin.Name));
                user.Click(Steps.flipButton.Owner);
                Rest(user);
            }
        }
    });

    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void Every_slice_has_the_body_s_left_on_the_right_from_below_and_on_the_left_from_above() => Journey.Run(user =>
    {
        user.CloseEyes();
        foreach (string series in (string[])["head_vertex", "coronal_orbits", "neck_c2", "thorax_t2", "abdomen_t10",
            "pelvis_sacrum", "pelvis_ovaries"])
        {
            Open(user, "xs_" + series);
            foreach (int index in Enumerable.Range(0, Stack.sliceObjects.Count))
            {
                float Across(string side) => Stack.Slice!.GetAllInChildren<MeshRenderer>()
                    .Where(piece => piece.Owner.Name.Contains(side))
                    .Average(piece => user.Camera.WorldToScreenPoint(piece.Bounds.Center).X);
                // The order matters: a slice is expected from below first, and the two turns bring
                // it back there before the step to the next.
                foreach (bool isBottom in (bool[])[true, false])
                {
                    // Series and index stand in the tuples so that a failure names the slice. From
                    // below, isBottom is true and the R# pieces must lie left of the L# ones; from
                    // above both are false.
                    Assert.Equal((series, index, isBottom, isBottom),
                        (series, Stack.m_currSlice, Stack.IsFlippedBottom(), Across(", R#") < Across(", L#")));
                    user.Click(Steps.flipButton.Owner);
                    Rest(user);
                }

                if (index + 1 < Stack.sliceObjects.Count)
                {
                    user.Click(Steps.nextButton.Owner);
                    Rest(user);
                }
            }
        }
    });

    [Fact]
    public void A_saved_slice_opens_again_with_its_face_its_picture_and_its_selection() => Journey.Run(user =>
    {
        Open(user, "xs_thigh");

        // The pieces have no group, so a tap that means one takes the piece.
        SelectionFunctions.instance.ParentSelect = true;
        SelectionFunctions.instance.SelectEvent(Stack.sliceObjects[Standing.Single()].GetAllInChildren<MeshRenderer>()
            .Select(piece => piece.Owner).First(piece => UtilityFunctions.getID(piece) != ""));
        SelectionFunctions.instance.ParentSelect = false;
        Assert.NotEqual("", UtilityFunctions.getID(SelectionFunctions.instance.LastSelectedObject));

        user.Click(Steps.nextButton.Owner);
        // The name in the bar changes before the move is over, so this wait ends in the middle of
        // the step, and the panel's title must have changed by then too.
        user.Until(() => MainMenuScreen.instance.bottomBar.ViewName!.Value == "Knee");
        Assert.Equal((true, "Knee"), (Stack.IsAnimating(), user.Find("CollapsablePanel").GetAllInChildren<Text>()[0].Value));
        Rest(user);
        user.Click(Steps.flipButton.Owner);
        Rest(user);
        user.Click(PinOf("Patella"));
        user.Click(Panel.cadaverAnimatedButton.Owner);
        user.PressSave();
        user.NameAndSave("My knee");
        Assert.True(Panel.IsOpen() && user.Camera.Viewport.X > 0);
        // The record was saved with the cadaver picture. Switching to the scan first makes sure
        // that reopening restores the choice and does not just find it still set.
        user.Click(Panel.ctAnimatedButton.Owner);
        Open(user, "skull");

        Shelf.Items.GetElementNamed("My knee")!.Open();
        // The pattern also fails while there is no controller, so this waits for the saved view to
        // arrive. Rest alone would not, as it takes a missing controller for a resting one.
        user.Until(() => CrossSectionController.instance is { IsChangingSlice: false });
        Rest(user);
        Assert.Equal([1], Standing);
        Assert.Equal(("Seen from above", true, false), (Panel.topTitle.Value, Panel.IsOpen(), Panel.ctLoaded));
        Assert.Contains("Patella", SelectionFunctions.instance.LastSelectedObject!.Name);
    });

    [Fact]
    public void What_is_drawn_round_an_organ_stays_there_when_the_slice_is_turned_over_and_kept() => Journey.Run(user =>
    {
        Vector3 Spleen() => Stack.Slice!.GetAllInChildren<MeshRenderer>()
            .Single(piece => piece.Owner.Name.Contains("Spleen")).Bounds.Center;
        // Checks the number of strokes and that each has its centre within 0.06 of the spleen, or
        // of the given place. Only X and Y count, so a stroke may lie in front of the slice.
        void AssertRound(int strokes, Vector3? place = null)
        {
            List<StrokeLine> lines = DrawingParent.instance.Owner.GetAllInChildren<StrokeLine>();
            Assert.Equal(strokes, lines.Count);
            Assert.All(lines, line => Assert.InRange(
                Vector2.Distance(line.Renderer.Bounds.Center.AsVector2(), (place ?? Spleen()).AsVector2()), 0, 0.06f));
        }

        void TurnOver()
        {
            user.Click(Steps.flipButton.Owner);
            Rest(user);
            user.Seconds(1);
        }

        void Draw()
        {
            Vector2 spleen = user.Camera.WorldToScreenPoint(Spleen()).AsVector2();
            user.Drag(spleen - new Vector2(25, 0), spleen + new Vector2(25, 0));
        }

        Open(user, "xs_abdomen_t12");
        user.BeginDrawing();
        Draw();
        AssertRound(1);

        // No stroke goes onto the back of a sheet.
        TurnOver();
        AssertRound(1);
        Assert.True(Pen.Drawings.IsOff());

        user.PressSave();
        user.NameAndSave("My spleen");
        Open(user, "skull");
        ShareableContent kept = Shelf.Items.GetElementNamed("My spleen")!;
        kept.Open();
        user.Until(() => CrossSectionController.instance is { IsChangingSlice: false });
        Rest(user);
        AssertRound(1);

        // Whoever goes on with it sees it from where it was made.
        user.Press("Draw", "Last Drawing");
        Rest(user);
        user.Seconds(1);
        // The record was saved from above although the drawing was made from below, so going on
        // with the drawing has to turn the slice over.
        Assert.True(Stack.IsFlippedBottom());
        Draw();
        AssertRound(2);
        TurnOver();
        AssertRound(2);

        // An older record does not say on which face it lies: it opens as it was left.
        var older = QuickviewJSON.CreateFromQuickviewJSON(ViewNavigationController.instance!.GetCurrentViewSeriesQuickview()!);
        QuickviewJSON slice = older.GetCurrentActiveView();
        string before = slice.fields.drawingData!;
        slice.fields.drawingData = before.Replace(",\"isOnBottomFace\":true", "");
        // Makes sure the text was found and cut out; otherwise the record would still name the
        // face and the rest would prove nothing.
        Assert.NotEqual(before, slice.fields.drawingData);
        Vector3 fromAbove = Spleen();
        TurnOver();
        Vector3 fromBelow = Spleen();
        user.Launch(older);
        Rest(user);
        // The record was taken from above and opens so. Without the face, the strokes keep the
        // place they had from below, so they lie round the spot where the spleen is on the other
        // face, and a turn takes them to the spot it has from above.
        Assert.False(Stack.IsFlippedBottom());
        AssertRound(2, fromBelow);
        TurnOver();
        AssertRound(2, fromAbove);
    });

    [Fact]
    public void A_strangers_view_with_an_unknown_slice_and_a_path_for_a_picture_shows_the_first_slice_bare() => Journey.Run(user =>
    {
        QuickviewJSON hostile = QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetViewByID("xs_forearm")!);
        // The first slice asked for does not exist, and the picture's name leads out of its
        // folder. The view has to open all the same, with slice 0 and no picture.
        hostile.AddCustomDataKeyVal(ViewSettings.FIRST_SUBVIEW, "xs_nowhere");
        hostile.GetSubviewAtIndex(0)!.AddCustomDataKeyVal(ViewSettings.SLICE_VIEWER_BOTTOM, "../slices/xs_arm_bottom");
        user.Launch(hostile);
        Rest(user);
        Assert.Equal([0], Standing);
        Assert.Equal(("Seen from below", null), (Panel.topTitle.Value, Panel.currImage));
    });

    [Fact]
    public void On_a_phone_the_panel_waits_until_it_is_asked_for_and_narrows_the_view_only_on_its_side() => Journey.Run(user =>
    {
        user.Resize(480, 854);
        Open(user, "xs_thigh");
        Assert.False(Panel.IsOpen());
        user.Click(user.Find("Scan Box Icon"));
        Assert.Contains("Images are larger in landscape format", user.Read());
        Assert.Equal(0, user.Camera.Viewport.X);

        user.Resize(854, 480);
        user.Settle();
        Assert.DoesNotContain("Images are larger in landscape format", user.Read());
        Assert.InRange(user.Camera.Viewport.X, 0.3f, 0.46f);
        Legibility.AssertWhole(Panel.collapsablePanel.Owner);
        user.Keep("section-phone");

        // Between panel and info box there is no room for the slice.
        Open(user, "xs_thorax_t7");
        Assert.False(Panel.IsOpen());
        user.ClickOn(user.Structure("000347-6"));
        user.Seconds(2);
        user.Keep("section-phone-side");
        Assert.All(Stack.Slice!.GetAllInChildren<MeshRenderer>(), piece => Assert.False(
            BoxUser.PanelOnScreen.Contains(user.Camera.WorldToScreenPoint(piece.Bounds.Center).AsVector2())));
    }, new StartOptions { Phone = true });

    [Fact]
    public void On_a_phone_a_cross_section_opens_with_the_way_to_its_next_slice_also_after_a_note() => Journey.Run(user =>
    {
        user.AddNoteOnUprightPhone();
        Open(user, "xs_thigh");
        Assert.InRange(Steps.nextButton.Rect.ScreenRect.Max.X, 0, Screen.Width);
    }, PhoneUser.OnPhone);

    private static void Rest(User user)
    {
        // The pattern also holds when there is no controller, so Rest can follow the opening of a
        // view that has no slices.
        user.Until(() => CrossSectionController.instance is not { m_isAnimating: true });
        user.Settle();
    }

    private static void Open(User user, string view)
    {
        user.Launch(ViewManager.instance.GetViewByID(view));
        Rest(user);
    }

    /// <summary>
    /// A pin is named by an ID, which is converted and looked up to get the structure's name. The
    /// first pin whose name begins with the text is taken; First throws when there is none, and the
    /// panel must have a picture.
    /// </summary>
    private static SceneObject PinOf(string name) => Panel.currImage!.PinParent.Children
        .First(pin => StructureManager.GetStructureName(guiMenu.ConvertSpecialIDToNormal(pin.Name))!.StartsWith(name));
}
