namespace Journeys.Tests.Overlays;

public sealed class PinJourneys
{
    private const string LongHead = "400631", RightLongHead = "400694", Radius = "000795", RightRadius = "000806";
    private const string Scapula = "000982", Serratus = "400510", Psoas = "400760";

    private static MusclePinsControl Pins => MusclePinsControl.instance;

    private static MuscleAttachmentsButtons Buttons => MuscleAttachmentsButtons.instance!;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    [Fact]
    public void The_tray_pins_the_selected_muscle_and_paints_the_skeleton() => Journey.Run(user =>
    {
        user.Open(Script(Model.Skeleton, LongHead));
        user.Click(SystemsTray.instance.tab);
        Assert.False(Buttons.pinsButton.IsActive());

        user.Click(user.PointOn(LongHead));
        user.Click(Buttons.pinsButton.Owner);
        user.Keep("pins-from-tray");
        Assert.Equal([Radius, Scapula], Painted().Order());
        user.Click(PointOf(user, PinOf(LongHead, "PinInsertion", Radius)));
        Assert.Contains("Insertion: Biceps brachii, long head, left", user.Read());

        user.Press(Key.Z);
        user.Press(Key.LeftShift, Key.Z);
        Assert.Equal((true, true, 2), (Pins.ArePinsOn(), Pins.HasSelectedPin(), Painted().Count));
        Assert.Equal([LongHead], Model.SelectedIDs());

        user.Click(Buttons.paintButton.Owner);
        user.Click(Buttons.pinsButton.Owner);
        Assert.False(Pins.ArePinsOn());
        Assert.Contains(Model.MaleFemur, Painted());
        guiMenu.instance.genderButton();
        user.Settle();
        Assert.Equal([Model.FemaleFemur], Painted().Intersect([Model.MaleFemur, Model.FemaleFemur]));
        user.Click(Buttons.paintButton.Owner);
        Assert.Empty(Painted());

        // No script brings back what the button has pinned, so these pins have to move over themselves.
        SelectionFunctions.instance.SelectOnly(Model.FemaleFemur);
        user.Settle();
        user.Click(Buttons.pinsButton.Owner);
        guiMenu.instance.genderButton();
        user.Settle();
        Assert.Contains(Pins.GetLoadedPinsForStructure(Model.MaleFemur), pin => pin.IsActiveInHierarchy);
        user.Click(Buttons.pinsButton.Owner);

        foreach (int count in (int[])[50, 49])
        {
            SelectionFunctions.instance.deselectAll();
            Model.Drawn().Where(Model.IsOfCurrentBody).Select(UtilityFunctions.getID).Where(MusclePinsControl.CheckPinsExistForID)
                .Take(count).ToList().ForEach(id => SelectionFunctions.instance.selectObjectByID(id));
            user.Settle();
            user.Click(Buttons.pinsButton.Owner);
            Assert.Equal((count == 50, count == 50 ? 0 : 49),
                (user.Read().Contains("Too many structures"), Pins.GetObjectIDsForCurrentPins().Count));
            user.Click(user.Middle with { X = 300, Y = 100 });
        }
    });

    [Theory]
    [InlineData("male", LongHead, Radius, "left")]
    [InlineData("female", RightLongHead, RightRadius, "right")]
    public void Explore_shows_where_the_biceps_inserts_and_what_supplies_it(string gender, string muscle, string bone,
        string side) =>
        Journey.Run(user =>
    {
        user.Choose(muscle);
        user.Settle();
        user.Click(MainButtonsControl.instance!.detailsButton.Owner);
        user.Click(PointOf(user, PinOf(muscle, "PinInsertion", bone)));
        Assert.Contains($"Insertion: Radius, {side}", user.Read());
        Assert.DoesNotContain("Select a pin", user.Read());
        user.Keep($"biceps-{side}");

        // Switch backs out from this pin, then closes in on the nearest of the other kind.
        SyntheticInput.Click(user.Find("Switch").Rect.ScreenRect.Center);
        user.Until(() => Pins.waitingForPinBackout);
        user.Until(() => !Pins.waitingForPinBackout);
        Assert.Equal(Orbit.ModifyDistanceForNewFieldOfView(10), Orbit.DistanceFromPivot, 0.01f);
        user.Settle();
        Assert.Equal(Orbit.ModifyDistanceForNewFieldOfView(7), Orbit.DistanceFromPivot, 0.01f);
        Assert.Contains($"Origin: Scapula, {side}", user.Read());
        Assert.Same(Pins.selectedPin, SelectionFunctions.instance.GetStructureAtScreenPoint(PointOf(user, Pins.selectedPin!)));

        // A flight to another pin would turn the camera away from the drawing's plane.
        user.Press("Draw");
        Assert.Equal((null, null), (World.Find("Cycle"), World.Find("Switch")));
        user.Press("Draw");
        Assert.NotNull(World.Find("Switch"));

        user.Press(Key.R);
        Assert.Equal((true, false), (Pins.ArePinsOn(), Pins.HasSelectedPin()));
        Assert.Contains(bone, Painted());

        foreach ((string button, string vessel) in ((string, string)[])
            [("Blood supply", "Brachial artery"), ("Innervation", "Musculocutaneous nerve")])
        {
            user.Click(World.FindAll<Text>().First(text => text.Value == button).Owner);
            Assert.Contains($"{vessel}, {side}", user.Read());
            Assert.Equal((false, 0), (Pins.ArePinsOn(), Painted().Count));
            user.Keep($"biceps-{side}-{button}");
        }
    }, new StartOptions { Gender = gender });

    [Fact]
    public void A_muscle_of_hers_has_her_own_nerve_labelled() => Journey.Run(user =>
    {
        user.Explore("421075", subview: 2);
        Assert.Contains("Nerve to obturator internus, left", user.Read());
    }, new StartOptions { Gender = "female" });

    [Fact]
    public void The_short_head_is_shown_with_the_tendon_that_it_shares_and_its_artery_labelled_through_it() => Journey.Run(user =>
    {
        QuickviewJSON view = QuickviewJSON.CreateFromQuickviewJSON(StructureManager.GetStructureExploreView("400632")!);
        user.Launch(view.GetSubviewAtIndex(1)!);
        user.Settle();
        Assert.Contains(user.Structure(LongHead), Model.Drawn());
        Assert.False(Assert.Single(StructureTagManager.instance.Tags).isStructureObscured);
    });

    [Fact]
    public void Pins_are_cycled_from_top_to_bottom_and_follow_the_body_and_the_language() => Journey.Run(user =>
    {
        user.Explore(Serratus);
        List<SceneObject> origins = [.. Pins.GetLoadedPinsForStructure(Serratus).Where(pin => pin.Name.Contains("PinOrigin"))
            .OrderByDescending(pin => pin.Position.Y)];
        Pins.SelectPin(origins[^1]);
        user.Settle();
        foreach (SceneObject next in origins.Take(3))
        {
            user.Click(user.Find("Cycle"));
            Assert.Same(next, Pins.selectedPin);
        }

        foreach (string language in Languages.All.Reverse())
        {
            user.Speak(language);
            Assert.Contains(user.Read(), text => text.StartsWith(LocalizationManager.Text("origin"), StringComparison.Ordinal));
            Legibility.AssertWhole(user.Find("PinText").Parent!.Parent!, language);
            Text tab = World.FindAll<Text>().First(text => text.Value == LocalizationManager.Text("bloodsupply"));
            Legibility.AssertWhole(tab.Owner.Parent!.Parent!, language);
        }

        user.Explore(Psoas);
        Pins.SelectPin(PinOf(Psoas, "PinInsertion", Model.MaleFemur));
        guiMenu.instance.genderButton();
        user.Settle();
        Assert.Equal(Model.FemaleFemur, PinNames.BoneIn(PinOf(Psoas, "PinInsertion").Name));
        Assert.Equal([Model.FemaleFemur], Painted().Intersect([Model.MaleFemur, Model.FemaleFemur]));
        Assert.False(Pins.HasSelectedPin());

        // On a bone, a pin names its muscle and brings it in, as one step.
        user.Explore(Model.MaleFemur, subview: 1);
        Assert.Equal([Model.FemaleFemur], Pins.GetObjectIDsForCurrentPins());
        foreach (string femur in new[] { Model.MaleFemur, Model.FemaleFemur })
        {
            guiMenu.instance.genderButton();
            user.Settle();
            Assert.Contains(Pins.GetLoadedPinsForStructure(femur), pin => pin.IsActiveInHierarchy);
        }

        Pins.SelectPin(Pins.GetLoadedPinsForStructure(Model.FemaleFemur).First(pin => PinNames.MuscleIn(pin.Name) == Psoas));
        user.Settle();
        Assert.Contains("Insertion: Psoas major, left", user.Read());
        Assert.Equal((null, null, true), (World.Find("Cycle"), World.Find("Switch"), Model.Looks.IsShown(user.Structure(Psoas))));
        user.Press(Key.Z);
        Assert.Equal((true, true), (Model.Looks.IsHidden(user.Structure(Psoas)), Model.History.ShouldRedoBeAvailable()));
    });

    [Fact]
    public void Pins_and_paint_of_a_view_that_are_switched_off_stay_off_until_it_is_refreshed() => Journey.Run(user =>
    {
        user.Open(Script(Model.Skeleton, LongHead) + $"{{0||pinsOn|~{LongHead}}}{{0||showAllPaint}}");
        user.Click(SystemsTray.instance.tab);
        void AssertKept(bool pins, bool paint)
        {
            user.Choose(Radius);
            user.Settle();
            user.Press(Key.H);
            user.Press(Key.Z);
            Assert.Equal((pins, paint), (Pins.ArePinsOn(), Painted().Contains(Model.MaleFemur)));
            Assert.True(Model.Looks.IsShown(user.Structure(Radius)));
        }

        AssertKept(pins: true, paint: true);
        user.Click(Buttons.paintButton.Owner);
        AssertKept(pins: true, paint: false);
        user.Click(Buttons.pinsButton.Owner);
        AssertKept(pins: false, paint: false);
        guiMenu.instance.genderButton();
        user.Settle();
        Assert.Equal((false, 0), (Pins.ArePinsOn(), Painted().Count));
        guiMenu.instance.genderButton();
        user.Settle();
        user.Press(Key.R);
        Assert.Equal((true, true), (Pins.ArePinsOn(), Painted().Contains(Model.MaleFemur)));
    });

    [Fact]
    public void Pins_that_went_with_an_undone_muscle_come_back_with_it_unless_they_were_switched_off() => Journey.Run(user =>
    {
        user.Open(Script(Scapula, Radius));
        user.OpenIndex();
        user.Retype("biceps brachii, long head");
        user.Press(Key.Return);
        user.Click(SystemsTray.instance.tab);
        foreach (bool isOn in (bool[])[true, false])
        {
            user.Click(Buttons.pinsButton.Owner);
            user.Press(Key.Z);
            Assert.False(Pins.ArePinsOn());
            user.Press(Key.LeftShift, Key.Z);
            Assert.Equal((isOn, isOn ? 2 : 0), (Pins.ArePinsOn(), Painted().Count));
        }
    });

    [Fact]
    public void An_undo_brings_back_a_muscle_with_its_pins() => Journey.Run(user =>
    {
        user.Open(Script(Scapula, Radius, LongHead));
        user.Choose(LongHead);
        user.Click(SystemsTray.instance.tab);
        user.Click(Buttons.pinsButton.Owner);
        foreach (Action hide in (Action[])
            [() => user.Press(Key.H), () => SystemAndRegionManager.instance.TurnSystemOff("muscular", SystemAndRegionManager.FullBody)])
        {
            hide();
            user.Settle();
            Assert.False(Pins.ArePinsOn());
            user.Press(Key.Z);
            Assert.Equal((true, 2), (Pins.ArePinsOn(), Painted().Count));
        }

        // A faded muscle keeps them, whatever else is undone.
        user.Press(Key.V);
        user.Choose(Scapula);
        user.Press(Key.Z);
        Assert.True(Pins.ArePinsOn());
        user.Press(Key.Z);
        Assert.True(Pins.ArePinsOn());
    });

    [Fact]
    public void Who_hides_the_muscle_that_he_explores_still_sees_where_it_is_attached() => Journey.Run(user =>
    {
        user.Explore(LongHead);
        user.Choose(LongHead);
        user.Press(Key.H);
        Assert.True(Model.Looks.IsHidden(user.Structure(LongHead)));
        Assert.True(Pins.ArePinsOn());
        Assert.Contains(Radius, Painted());
    });

    [Fact]
    public void A_pin_that_a_press_ending_on_the_info_box_deselects_does_not_come_back_after_a_kill() => Journey.Run(user =>
    {
        user.Explore(LongHead);
        user.Click(PointOf(user, PinOf(LongHead, "PinInsertion", Radius)));
        static string Stored() => Settings.GetText(SaveStateManager.VIEW_SAVED_STATE_KEY);
        Assert.Contains(TimelineScript.SelectPin, Stored());

        Rect box = BoxUser.PanelOnScreen;
        user.Drag(new Vector2(box.X - 5, box.Center.Y), new Vector2(box.X + 5, box.Center.Y));
        Assert.False(Pins.HasSelectedPin());
        Assert.DoesNotContain(TimelineScript.SelectPin, Stored());
    });

    [Fact]
    public void On_a_phone_the_name_of_a_pin_right_below_the_info_box_is_read_below_the_pin() => Journey.Run(user =>
    {
        user.Resize(480, 854);
        user.Explore(LongHead);
        Rect box = BoxUser.PanelOnScreen;
        SceneObject pin = PinOf(LongHead, "PinOrigin");
        Assert.InRange(box.Y - PointOf(user, pin).Y, 0, 60);
        user.Click(PointOf(user, pin));
        Rect words = user.Find("PinText").Rect.ScreenRect;
        Assert.False(words.Overlaps(box));
        Assert.True(words.Max.Y < PointOf(user, pin).Y);
    }, new StartOptions { Phone = true });

    [Fact]
    public void The_name_of_a_pin_beside_the_info_box_stays_whole_above_the_pin() => Journey.Run(user =>
    {
        user.Explore(LongHead);
        SceneObject pin = PinOf(LongHead, "PinOrigin");
        user.Click(PointOf(user, pin));
        Rect box = BoxUser.PanelOnScreen;
        Vector3 now = user.Camera.WorldToScreenPoint(pin.Position), wanted = now with { X = box.X - 40, Y = box.Center.Y };
        Orbit.UpdateCamera(Orbit.PivotPosition + user.Camera.ScreenToWorldPoint(now) - user.Camera.ScreenToWorldPoint(wanted));
        user.Settle();
        Rect label = user.Find("PinText").Parent!.Parent!.Rect.ScreenRect;
        Assert.False(label.Overlaps(box));
        Assert.True(label.Y > PointOf(user, pin).Y);
        user.Keep("pin-beside-box");
    });

    [Fact]
    public void A_strangers_script_loads_no_pins_but_those_that_exist() => Journey.Run(user =>
    {
        user.Expect("No Pin Prefab available");
        user.Expect("it is not a bone");
        user.Open(Script(LongHead) + "{0||showPins|x/../PinsFor_400631}{0||showPins|999999}{0||selectPin|o9~1_2}"
            + $"{{0||showPaint|{LongHead}}}{{0||showPaint|999999}}{{0||showPins|{LongHead}}}{{0||showPins|{LongHead}}}");
        Assert.Equal([LongHead], Pins.GetObjectIDsForCurrentPins());
        Assert.Equal((false, 0), (Pins.HasSelectedPin(), Painted().Count));
    });

    [Fact]
    public void A_reset_notes_the_view_no_more_often_for_the_pins_of_many_muscles() => Journey.Run(user =>
    {
        string[] muscles = [.. StructureManager.GetAllStructureIDs().Where(MusclePinsControl.CheckPinsExistForID).Take(30)];
        user.Open(Script(muscles) + string.Concat(muscles.Select(id => TimelineScript.Item(TimelineScript.ShowPins, id))));
        Assert.Equal(muscles.Order(), Pins.GetObjectIDsForCurrentPins().Order());
        int notes = 0;
        SeriesUser.Navigation.ListenToViewSeries(_ => notes++);
        HistoryManager.instance.Refresh();
        Assert.InRange(notes, 1, 3);
    });

    private static string Script(params string[] ids) =>
        "{0|1|cameraMove|0.9|1.9|0|-20|25|16}" + string.Concat(ids.Select(id => $"{{0||enableRender|~{id}}}"));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_muscle_is_placed_in_the_room_past_the_info_box_and_its_pin_is_named_there(bool phone) => Journey.Run(user =>
    {
        user.Explore(LongHead);
        user.PressAR();
        user.Until(() => Visitor.Mode.arFocusSquare!.IsTargetingFoundPlane());
        user.Settle();
        Assert.False(BoxUser.PanelOnScreen.Contains(user.Middle));
        user.Click(user.Middle);
        user.Answer("dont_show_again");

        SceneObject pin = PinOf(LongHead, "PinInsertion", Radius);
        user.Click(Visitor.OnScreen(pin.Require<MeshRenderer>().Bounds.Center));
        Assert.Same(pin, Pins.selectedPin);
        Assert.Contains("Insertion: Radius, left", user.Read());
    }, Visitor.InRoom with { Phone = phone });

    [Fact]
    public void Reset_keeps_the_pins_of_a_muscle_that_lies_in_the_room() => Journey.Run(user =>
    {
        user.Visit("lab_axilla");
        user.Explore(LongHead);
        user.EnterAndPlace();
        Matrix4x4 place = user.Structure(LongHead).LocalToWorld;
        user.Press(Key.R);
        Assert.True(Pins.ArePinsOn());
        Assert.Equal(place, user.Structure(LongHead).LocalToWorld);
    }, Visitor.InRoom);

    private static SceneObject PinOf(string muscle, string kind, string bone = "") =>
        Pins.GetLoadedPinsForStructure(muscle).First(pin => pin.IsActive && pin.Name.Contains(kind) && pin.Name.EndsWith(bone));

    private static Vector2 PointOf(User user, SceneObject pin) => user.Camera.WorldToScreenPoint(pin.Position).AsVector2();

    /// <summary>What is drawn with paint, whatever the tables say.</summary>
    private static List<string> Painted() =>
        [.. Model.Meshes().Where(mesh => mesh.Require<MeshRenderer>().GetTexture(AnatomyShaders.Paint) is not null)
            .Select(UtilityFunctions.getID)];
}
