/*
 * Checks that clicks, taps and keys on the drawn body select, fade or hide the right structure,
 * and that picking agrees with the picture. Most tests first call ShowOnly for a known scene and
 * camera, then PointOn for a place on a bone, and send input there. Outcomes are read from the
 * list of selected objects, from the highlight manager's lit parts and, in some tests, from the
 * colours of a screenshot. A point holds only while the camera stays put, so it is worked out
 * again after anything that moves the view.
 */
using Journeys.Tests.Visibility;

namespace Journeys.Tests;

public sealed class SelectionJourneys
{
    private const string Skeleton = "000755", LeftFemur = "000854", RightFemur = "000930", Skin = "001540", Hair = "401564";
    /// <summary>
    /// The female counterpart of LeftFemur: with a change of body the selection passes from one to
    /// the other.
    /// </summary>
    private const string FemaleFemur = "301849";

    /// <summary>
    /// The full tint of a selected bone, reached only after a short fade from white.
    /// </summary>
    private static readonly Color Cyan = Color.FromBytes(0, 224, 255);

    private static SelectionFunctions Selection => SelectionFunctions.instance;

    private static BodyHighlightManager Looks => BodyHighlightManager.instance;

    /// <summary>
    /// Evaluated at each use and in the order of choosing, which the assertions on several bones
    /// rely on.
    /// </summary>
    private static IEnumerable<string> Selected => Selection.SelectedObjects.Select(UtilityFunctions.getID);

    [Fact]
    public void A_click_lights_a_bone_up_and_a_second_one_lets_it_go_unless_it_is_a_double_click() => Journey.Run(user =>
    {
        ShowOnly(user, Skeleton);
        Vector2 point = PointOn(user, LeftFemur);
        MeshRenderer femur = user.Structure(LeftFemur).Require<MeshRenderer>();

        Click(point);
        Assert.Equal([LeftFemur], Selected);
        // The tint is already on its way but not complete; 0.2 seconds later it must be exactly
        // cyan.
        Assert.NotEqual(Color.White, femur.Tint);
        user.Seconds(0.2f);
        Assert.Equal(Cyan, femur.Tint);
        Assert.True(IsCyan(user.Look()[(int)point.X, (int)point.Y]));
        user.Keep("selected");
        user.Settle();

        SyntheticInput.Press();
        // Holds the button down while the pointer swings between the point, on even frames, and 30
        // pixels to its right, on odd ones. Frame 30 is even, so the button is released on the
        // bone itself, yet the bone must stay selected because this was a drag.
        for (int frame = 1; frame <= 30; frame++)
        {
            SyntheticInput.MoveTo(point + new Vector2(frame % 2 * 30, 0));
            SyntheticInput.RunUntilTaken();
        }

        // The held bone is tinted halfway between white and cyan: red (1 + 0) / 2 = 0.5, green (1
        // + 224/255) / 2 = 0.939, blue 1. Comparing as hex evens out tiny differences between
        // floats.
        Assert.Equal(new Color(0.5f, 0.9392157f, 1).ToHex(), femur.Tint.ToHex());
        SyntheticInput.Release();
        user.Settle();
        Assert.Equal(Cyan, femur.Tint);

        // The drag may have turned the body, so the old point can no longer be relied on.
        point = PointOn(user, LeftFemur);
        Click(point);
        user.Seconds(0.2f);
        // Letting go is delayed in case a second click makes it a double click: the bone is still
        // selected after 0.2 seconds and released by 0.3.
        Assert.Equal([LeftFemur], Selected);
        user.Seconds(0.1f);
        Assert.Empty(Selected);
        user.Settle();
        Assert.Equal(Color.White, femur.Tint);

        // Once on a bone that is not selected yet, once on one that is.
        for (int round = 0; round < 2; round++)
        {
            // A double click flies to the bone, so the second round needs a new point.
            point = PointOn(user, LeftFemur);
            Click(point);
            Click(point);
            user.Settle();
            Assert.Equal([LeftFemur], Selected);
            Assert.True(Vector3.Distance(femur.Bounds.Center, ObjectInspectionCamera.instance.PivotPosition) < 0.01f);
        }
    });

    /// <summary>On a machine that draws slowly, the pointer arrives and presses within one frame.</summary>
    [Fact]
    public void A_click_on_a_bone_counts_however_soon_it_follows_one_on_a_button() => Journey.Run(user =>
    {
        ShowOnly(user, Skeleton);
        Vector2 bone = PointOn(user, LeftFemur);
        // Nothing is waited for between the two clicks beyond the input being taken; settling here
        // would remove the very case that is tested.
        Click(UIBarManager.instance!.multiSelectToggle.Owner.Rect.ScreenRect.Center);
        Click(bone);
        user.Settle();
        Assert.Equal([LeftFemur], Selected);
    });

    [Fact]
    public void Keys_and_fingers_add_take_away_and_reach_for_the_whole() => Journey.Run(user =>
    {
        ShowOnly(user, Skeleton);
        // The last point lies 250 pixels left of the middle, beside the skeleton, where a click
        // meets no structure.
        Vector2 left = PointOn(user, LeftFemur), right = PointOn(user, RightFemur), nowhere = user.Middle - new Vector2(250, 0);

        user.Click(left);
        user.Click(right);
        Assert.Equal([RightFemur], Selected);

        // Shift stays down for the whole block. With it a click on empty space keeps the
        // selection, whereas the plain tap on the same spot further down clears it.
        SyntheticInput.Press(Key.LeftShift);
        user.Click(left);
        user.Click(nowhere);
        Assert.Equal([RightFemur, LeftFemur], Selected);
        Assert.Equal(1, TimelineManagerFunctions.instance.selectionHash[LeftFemur]);
        user.Click(left);
        Assert.Equal([RightFemur], Selected);
        // Once the latest bone is taken away, the one chosen before it must become the last
        // selected object again.
        Assert.Same(user.Structure(RightFemur), Selection.LastSelectedObject);
        SyntheticInput.Release(Key.LeftShift);

        // With P held, a click reaches for the parent group of the bone and a second click lets
        // the whole group go.
        SyntheticInput.Press(Key.P);
        user.Click(left);
        SceneObject group = user.Structure(LeftFemur).Parent!;
        Assert.Same(group, Selection.LastSelectedObject);
        // Every part below the group has to be lit and nothing else. Sets are compared because the
        // order has no meaning here.
        Assert.Equal(group.GetAllInChildren<BodyAppearanceController>().ToHashSet(), Looks.Selected.ToHashSet());
        user.Click(left);
        Assert.Empty(Looks.Selected);
        SyntheticInput.Release(Key.P);

        // Stepping back must not bring up the bone that the group had replaced.
        user.Press(Key.Z);
        Assert.Contains(LeftFemur, Selected);
        Assert.DoesNotContain(RightFemur, Selected);
        ShowOnly(user, Skeleton);

        user.Tap(right);
        Assert.Equal([RightFemur], Selected);
        user.Tap(nowhere);
        Assert.Empty(Selected);

        // The scalp is a "^" part of the hair, which is what the user means; the eyebrows come along.
        user.Open($"{{0||enableRender|~{Hair}}}{{0||zoom|~{Hair}}}");
        Selection.SelectEvent(null);
        user.Seconds(3);
        Bounds scalp = user.Structure("401565").Require<MeshRenderer>().Bounds;
        // Aims slightly below the top of the scalp's bounds, where the scalp is hit and not one of
        // the other parts.
        user.Tap(OnScreen(user, scalp.Center with { Y = scalp.Max.Y - 0.05f }));
        Assert.Same(user.Structure(Hair), Selection.LastSelectedObject);
        Assert.True(Looks.IsSelected(user.Structure("401567")));

        // When a later choice is taken back, the box speaks of the hair again and not of one of its parts.
        Selection.selectObjectByID(LeftFemur);
        Selection.deselectObjectByID(LeftFemur);
        Assert.Same(user.Structure(Hair), Selection.LastSelectedObject);
    });

    [Fact]
    public void A_pick_agrees_with_the_screen_pixel_for_pixel_and_reaches_through_what_is_faded() => Journey.Run(user =>
    {
        // At a display scale of 2, a pick that confused pixels with scaled units would miss the
        // bone.
        Screen.Resize(2000, 1250, displayScale: 2);
        ShowOnly(user, Skeleton);
        SceneObject femur = user.Structure(LeftFemur);
        // Cut to whole pixels, so that the picks and the colours read from the picture refer to
        // the same places.
        Vector2 point = Vector2.Truncate(PointOn(user, LeftFemur));
        Looks.SelectObject(femur, force: true);
        user.Frames();

        // A pixel that the outline crosses is a mixture, so only plain bone and plain background have a say.
        Screenshot picture = user.Look();
        // Sampled 150 pixels to the right of the shaft, which must be clear of any bone.
        Color background = picture[(int)point.X + 150, (int)point.Y];
        // Takes 50 pixels in a row, from 25 left of the point to 24 right of it, and groups their
        // colours by what is picked there. A lookup accepts null as a key, so pixels that hit
        // nothing form a group of their own.
        var row = Enumerable.Range(-25, 50).Select(offset => point + new Vector2(offset, 0)).ToLookup(
            pixel => Selection.GetStructureAtScreenPoint(pixel), pixel => picture[(int)pixel.X, (int)pixel.Y]);
        Assert.InRange(row[femur].Count(), 10, 40);
        Assert.DoesNotContain(background, row[femur]);
        // Up to two pixels on either side of the comparison may disagree, to allow for the blended
        // edges of the bone.
        Assert.InRange(row[femur].Count(color => !IsCyan(color)), 0, 2);
        Assert.InRange(row[null].Count(color => color != background), 0, 2);
        Assert.Null(Selection.GetStructureAtScreenPoint(new Vector2(-50, 99999)));

        // Labels: one just beside its bone, one on the same point whose bone is elsewhere, one far from its bone.
        Vector2 beside = point, far = PointOn(user, RightFemur);
        // Walks right to the first pixel that no longer yields the femur, so that only a search of
        // the surroundings can find it from there.
        while (Selection.GetStructureAtScreenPoint(beside) == femur)
        {
            beside.X++;
        }

        Dictionary<string, Vector2> anchors = new() { [LeftFemur] = beside, [RightFemur] = beside, [Hair] = far };
        // Answers are keyed by point. Where two labels share one, the label whose bone is near
        // wins, so the left femur is given. At the far point the hair is nowhere near, so the bone
        // actually drawn there is given instead.
        var answers = SecretColorManager.instance.GetStructuresAtScreenPoints(
            anchors, user.Camera, ignoreFadedObjects: false, checkSurroundingPoints: true);
        Assert.Equal((femur, user.Structure(RightFemur)), (answers[beside], answers[far]));

        Looks.DeselectObject(femur, force: true);
        SceneParent.instance!.ShowSkinOutline();
        VisibilityFunctions.instance.transparentObjectByID(Skin, true, false);
        // A plain click stops at the skin although it is transparent; with T held, the same click
        // goes through it to the femur.
        user.Click(point);
        Assert.StartsWith("Skin of the lower limb, L#male", Selection.LastSelectedObject?.Name);
        SyntheticInput.Press(Key.T);
        user.Click(point);
        Assert.Equal([LeftFemur], Selected);
    });

    [Fact]
    public void A_click_takes_what_a_view_is_about_behind_its_faded_organs_and_a_kidney_for_its_capsule() => Journey.Run(user =>
    {
        const string LeftGastricArtery = "401256", Capsule = "410212", Kidney = "401494";
        // Finds a pixel at which the structure can be clicked, by trying all its vertices. With
        // behindFaded true, it has to be picked when faded objects are ignored while a faded one
        // lies in front; with false, it has to be in front itself and not faded. First throws if
        // no vertex qualifies.
        Vector2 PlaceOf(string id, bool behindFaded)
        {
            SceneObject structure = user.Structure(id);
            Vector2[] places = [.. structure.Require<MeshRenderer>().Mesh!.Positions.ToArray()
                .Select(vertex => Vector2.Truncate(user.Camera.WorldToScreenPoint(structure.PointToWorld(vertex)).AsVector2()))];
            // Each place is paired first with the pick that treats faded objects as asked and then
            // with the plain pick, so both result lists must be in the order of the places.
            return places.Zip(SecretColorManager.instance.GetStructuresAtScreenPoints(places, user.Camera, behindFaded))
                .Zip(SecretColorManager.instance.GetStructuresAtScreenPoints(places, user.Camera, ignoreFadedObjects: false))
                .First(met => met.First.Second == structure && Looks.IsFaded(met.Second) == behindFaded).First.First;
        }

        user.Visit("celiac_trunk");
        user.Click(PlaceOf(LeftGastricArtery, behindFaded: true));
        Assert.Equal([LeftGastricArtery], Selected);

        user.Visit("kidneys");
        // The capsule is what lies under the pointer, but the kidney it belongs to must become the
        // selected object.
        user.Click(PlaceOf(Capsule, behindFaded: false));
        Assert.Same(user.Structure(Kidney), Selection.LastSelectedObject);
        Assert.True(StructureTagManager.CanBeTagged(Kidney));
    });

    [Theory]
    [InlineData(1920, 1200, 1.5f)]
    [InlineData(2560, 1600, 2)]
    public void A_pick_follows_the_body_when_the_lens_is_shifted(int width, int height, float scale) => Journey.Run(user =>
    {
        Screen.Resize(width, height, scale);
        ShowOnly(user, Skeleton);
        Vector2 before = PointOn(user, RightFemur);
        user.Click(PointOn(user, LeftFemur));
        user.Click(SystemsTray.instance.tab);
        user.Seconds(2);
        // A precondition: unless opening the tray has moved the body by more than 100 pixels, the
        // comparison below would not test a shifted lens.
        Assert.True(PointOn(user, RightFemur).X - before.X > 100, "The body has not made way for the tray.");

        // Across both legs, whatever shows as the lit bone is picked as it, and nothing else is.
        SceneObject femur = user.Structure(LeftFemur);
        Screenshot picture = user.Look();
        Vector2 middle = Vector2.Truncate(PointOn(user, LeftFemur));
        // Covers 160 pixels, from 120 left of the bone's middle to 39 right of it.
        Vector2[] row = [.. Enumerable.Range(-120, 160).Select(offset => middle + new Vector2(offset, 0))];
        Vector2[] picked = Array.FindAll(row, pixel => Selection.GetStructureAtScreenPoint(pixel) == femur);
        Vector2[] lit = Array.FindAll(row, pixel => IsCyan(picture[(int)pixel.X, (int)pixel.Y]));
        // Only the two ends of the picked and lit stretches are compared, with one pixel of
        // tolerance for blended edges. An empty stretch throws at the index.
        Assert.Equal(lit[0].X, picked[0].X, 1f);
        Assert.Equal(lit[^1].X, picked[^1].X, 1f);

        user.Click(PointOn(user, RightFemur));
        Assert.Equal([RightFemur], Selected);
    });

    [Fact]
    public void A_tap_finds_the_body_that_is_shown_and_fades_or_hides_the_bone_of_both() => Journey.Run(user =>
    {
        GenderController gender = GenderController.instance;
        gender.setGender("female");
        ShowOnly(user, Skeleton);
        user.Click(PointOn(user, FemaleFemur));
        Assert.Equal([FemaleFemur], Selected);

        // Fading lets go of a bone that was selected, and wins over hiding.
        Main_ZQ.instance.MultiFadeMode = true;
        user.Click(PointOn(user, FemaleFemur));
        // LookOf gives one word for each id, so this says that the bone of the body not on display
        // has been faded too.
        Assert.Equal("faded faded", user.LookOf(FemaleFemur, LeftFemur));
        Assert.Empty(Selected);
        // Both modes are on now, and the tibia must come out faded, not hidden.
        Main_ZQ.instance.MultiHideMode = true;
        user.Click(PointOn(user, Body.Tibia));
        Assert.Equal("faded", user.LookOf(Body.Tibia));

        Main_ZQ.instance.MultiFadeMode = false;
        user.Click(PointOn(user, FemaleFemur));
        Assert.Equal("hidden hidden", user.LookOf(FemaleFemur, LeftFemur));
        // Unlike fading, hiding leaves the clicked bone selected, and the change of body below
        // hands that selection to its male counterpart.
        Assert.Equal([FemaleFemur], Selected);

        gender.setGender("male");
        Assert.Equal([LeftFemur], Selected);
        // Takes back the hiding alone: the femur returns to being faded, and the tibia faded
        // earlier stays so.
        user.Press(Key.Z);
        Assert.Equal("faded faded", user.LookOf(LeftFemur, Body.Tibia));
    });

    [Fact]
    public void A_group_takes_along_and_gives_back_the_other_copy_of_a_structure_that_is_modelled_twice() => Journey.Run(user =>
    {
        const string Oropharynx = "001376", OtherCopy = "001255";
        SceneObject pharynx = user.Structure(Oropharynx).Parent!;
        // The other copy is drawn first, so that its highlight is put to the test together with
        // the group's.
        Looks.ShowObject(user.Structure(OtherCopy), force: true);

        Selection.selectObject(pharynx);
        Assert.True(Looks.IsSelected(user.Structure(OtherCopy)));
        Selection.deselectObject(pharynx);

        Assert.Empty(Selected);
        // Checked apart from the list of selected objects, because a copy could stay lit without
        // being in that list.
        Assert.Empty(Looks.Selected);
    });

    /// <summary>
    /// Everything is hidden before the one structure is shown, and the camera is reset last. Points
    /// on the screen should be worked out only after this returns, as the reset moves the view.
    /// </summary>
    private static void ShowOnly(User user, string id)
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        VisibilityFunctions.instance.HideAllObjects("");
        VisibilityFunctions.instance.showObjectByID(id, true, false);
        ObjectInspectionCamera.instance.resetCamera();
        user.Settle();
    }

    /// <summary>The middle of a bone's shaft, worked out from the mesh so that it owes nothing to picking.</summary>
    private static Vector2 PointOn(User user, string id)
    {
        MeshRenderer bone = user.Structure(id).Require<MeshRenderer>();
        IEnumerable<Vector3> vertices = bone.Mesh!.Positions.ToArray().Select(bone.Owner.PointToWorld);
        // Averages the vertices within 0.1 of the height of the bounds' centre, a slice through
        // the shaft. The centre of the bounds itself may lie outside a slanting or curved bone.
        // With no vertex in the slice, Aggregate throws.
        Vector3[] ring = [.. vertices.Where(vertex => MathF.Abs(vertex.Y - bone.Bounds.Center.Y) < 0.1f)];
        return OnScreen(user, ring.Aggregate(Vector3.Add) / ring.Length);
    }

    private static Vector2 OnScreen(User user, Vector3 point) => user.Camera.WorldToScreenPoint(point).AsVector2();

    /// <summary>
    /// Tests for a cyan cast and not the exact tint, since shading alters the colour: green and
    /// blue must both exceed red by more than 0.2. Cyan at (0, 0.88, 1) passes, while white and
    /// greys fail.
    /// </summary>
    private static bool IsCyan(Color color) => color.B > color.R + 0.2f && color.G > color.R + 0.2f;

    /// <summary>
    /// Returns as soon as the input is taken, without waiting for fades or flights, so that callers
    /// can measure the time after a click or let a second one follow at once.
    /// </summary>
    private static void Click(Vector2 point)
    {
        SyntheticInput.Click(point);
        SyntheticInput.RunUntilTaken();
    }
}
