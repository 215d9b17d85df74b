namespace Journeys.Tests.Overlays;

public sealed class LandmarkJourneys
{
    private const string Molar = "400233";

    /// <summary>Points on the front of the left femur, in the millimetres of the body's tables.</summary>
    private static readonly (string Name, string Latin, Vector3 Place)[] OnFemur =
    [
        ("Head of the femur", "Caput femoris", new(82, 905, 0)),
        ("Greater trochanter", "Trochanter major", new(140, 882, -14)),
        ("Neck of the femur", "Collum femoris", new(108, 880, -4)),
        ("Shaft of the femur", "Corpus femoris", new(106, 700, 5)),
        ("Patellar surface", "Facies patellaris", new(84, 474, 12)),
    ];

    private static GenericLandmarkManager Landmarks => GenericLandmarkManager.instance;

    [Fact]
    public void What_was_read_about_a_landmark_is_open_again_when_its_view_comes_back() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Launch(new ExploreStructureContent("0|1", Model.MaleFemur).GetContentQuickview());
        user.Settle();
        string landmark = Landmarks.GetCurrentLandmarkName();
        Assert.NotEqual("", landmark);
        user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        string[] read = [.. user.Read().Where(text => text.Length > 200)];
        Assert.NotEmpty(read);

        user.Visit("skull");
        user.Click(SeriesUser.BackButton);
        Assert.Equal(landmark, Landmarks.GetCurrentLandmarkName());
        Assert.Superset(read.ToHashSet(), user.Read().ToHashSet());
    });

    [Fact]
    public void The_landmark_that_a_reset_brings_back_goes_again_by_undo() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Launch(new ExploreStructureContent("0|1", Model.MaleFemur).GetContentQuickview());
        user.Settle();
        string landmark = Landmarks.GetCurrentLandmarkName();
        Landmarks.ClearCurrentSelection();
        user.Press(Key.R);
        Assert.Equal(landmark, Landmarks.GetCurrentLandmarkName());
        user.Press(Key.Z);
        Assert.Equal("", Landmarks.GetCurrentLandmarkName());
    });

    [Fact]
    public void A_tooth_comes_back_as_large_as_it_was_for_who_has_looked_at_the_whole_spine_meanwhile() => Journey.Run(user =>
    {
        const string Spine = "001191";
        user.Launch(StructureManager.GetStructureExploreView(Molar)!);
        user.Settle();
        float height = user.DrawnOnScreen().Height;

        StructureVisit.GoTo(Spine, GenderController.Male);
        user.Settle();
        ViewManager.instance.LaunchNextSubview(ViewManager.instance.GetCurrentRootView()!, wrap: true);
        user.Settle();
        Assert.InRange(user.DrawnOnScreen().Height, height / 2, height * 2);
    });

    [Theory]
    [InlineData("male", Model.MaleFemur, 1)]
    [InlineData("female", "301848", -1)]
    public void Five_landmarks_of_the_femur_are_named_by_clicking_on_them(string gender, string femur, int side) =>
        Journey.Run(user =>
    {
        Vector2 PointOf(Vector3 place) =>
            user.Camera.WorldToScreenPoint(new Vector3(side * place.X, place.Y - 871, -place.Z) / 200).AsVector2();
        Color ColourAt(Vector2 point) => user.Look()[(int)point.X, (int)point.Y];
        float Vividness(Color colour) => new[] { colour.R, colour.G, colour.B } is var all ? all.Max() - all.Min() : 0;

        Material plain = user.Structure(femur).Require<MeshRenderer>().SharedMaterial;
        user.Choose(femur);
        user.Settle();
        user.Click(MainButtonsControl.instance!.detailsButton.Owner);
        foreach ((string name, string latin, Vector3 place) in OnFemur)
        {
            user.Click(PointOf(place));
            Assert.Superset(new HashSet<string> { name, latin }, user.Read().ToHashSet());
        }

        SyntheticInput.Click(MainButtonsControl.instance.pronunciationButton.Owner.Rect.ScreenRect.Center);
        user.Until(() => PronunciationManager.instance!.soundSource!.IsPlaying);
        Assert.EndsWith("patellar_surface", PronunciationManager.instance!.soundSource!.Clip!.Name);
        user.Settle();

        // It lights up in half a second, and a second click puts it out in a fifth.
        Vector2 shaft = PointOf(OnFemur[3].Place);
        float pale = Vividness(ColourAt(shaft));
        foreach ((bool isOn, float seconds) in ((bool, float)[])[(true, 0.5f), (false, 0.2f)])
        {
            Color Lit() => user.Structure(femur).Require<MeshRenderer>().GetColor(AnatomyShaders.CurrentSelection);

            SyntheticInput.Click(shaft);
            user.Until(() => Landmarks.GetCurrentLandmarkName() == (isOn ? OnFemur[3].Name : ""));
            user.Seconds(seconds - 0.08f);
            Assert.NotEqual(Landmarks.m_selectionColor, Lit());
            user.Seconds(0.12f);
            Assert.Equal(Landmarks.m_selectionColor, Lit());
            user.Settle();
            Assert.Equal(isOn, Vividness(ColourAt(shaft)) > pale + 0.25f);
        }

        user.Click(PointOf(OnFemur[1].Place));
        user.Click(MainButtonsControl.instance.definitionsButton.Owner);
        Assert.Contains(user.Read(), text => text.StartsWith(Landmarks.GetCurrentLandmarkText() + "\n\nFemur\n"));
        user.Keep($"femur-{gender}");
        Model.History.GoToCurrentAction();
        guiMenu.instance.genderButton();
        user.Speak("de");
        Assert.Contains(user.Read(), text => text.StartsWith("Trochanter major (", StringComparison.Ordinal));
        user.Press(Key.Escape);
        Assert.Same(plain, user.Structure(femur).Require<MeshRenderer>().SharedMaterial);
        ViewNavigationController.instance!.GoToNextView();
        user.Until(Landmarks.HasSelectedLandmark);
        Assert.Equal("Trochanter major", Landmarks.GetCurrentLandmarkLatin());

        // The view now opens with that one, but the user's next choice must outlast a change of body.
        user.Settle();
        GenericLandmarkJSON next = ViewManager.instance.GetCurrentActiveView()!.GetLandmarks()!
            .First(landmark => landmark.GetIDString() != Landmarks.GetCurrentLandmarkID());
        Landmarks.StartRoutine(Landmarks.WaitToSelectLandmark(next));
        user.Settle();
        guiMenu.instance.genderButton();
        user.Settle();
        Assert.Equal(next.GetIDString(), Landmarks.GetCurrentLandmarkID());
    }, new StartOptions { View = "skeleton", Gender = gender });

    [Fact]
    public void Paint_shows_on_a_bone_with_landmarks_and_gives_way_to_the_chosen_one() => Journey.Run(user =>
    {
        // Landmarks at rest are pale, the patches of muscles are not.
        int Vivid() => user.Look().Pixels.Chunk(4).Count(pixel => pixel[..3].Max() - pixel[..3].Min() > 110);

        user.Launch(StructureManager.GetStructureExploreView(Model.MaleFemur)!);
        user.Settle();
        int plain = Vivid();
        MuscleAttachmentsButtons.instance!.UI_PaintButton();
        user.Settle();
        user.Keep("landmarks-painted");
        int painted = Vivid();
        Assert.InRange(painted, plain + 2000, int.MaxValue);

        Vector3 head = OnFemur[0].Place;
        user.Click(user.Camera.WorldToScreenPoint(new Vector3(head.X, head.Y - 871, -head.Z) / 200).AsVector2());
        Assert.True(Landmarks.HasSelectedLandmark());
        user.Keep("landmark-chosen-on-paint");
        Assert.InRange(Vivid(), 1, painted - 1000);
    });

    [Fact]
    public void A_landmark_gives_way_to_a_structure_however_that_is_selected() => Journey.Run(user =>
    {
        const string Patella = "000917";

        void TapShaft()
        {
            Vector3 shaft = OnFemur[3].Place;
            user.Click(user.Camera.WorldToScreenPoint(new Vector3(shaft.X, shaft.Y - 871, -shaft.Z) / 200).AsVector2());
            Assert.Equal(OnFemur[3].Name, BoxUser.Naming.primaryText.Value);
            Assert.Empty(Model.SelectedIDs());
        }

        void AssertPatellaIsNamed()
        {
            user.Settle();
            Assert.Equal((false, Patella, StructureManager.GetStructureName(Patella)),
                (Landmarks.HasSelectedLandmark(), BoxUser.SelectedID, BoxUser.Naming.primaryText.Value));
        }

        user.Launch(StructureManager.GetStructureExploreView(Model.MaleFemur)!);
        user.Settle();
        TapShaft();
        user.OpenIndex();
        user.Retype("patella");
        user.Press(Key.Return);
        AssertPatellaIsNamed();

        StructureTag label = StructureTagManager.instance.CreateTag(Patella, new Vector2(0.1f), 0, saveTags: true)!;
        TapShaft();
        user.Click(label.Owner);
        AssertPatellaIsNamed();

        TapShaft();
        user.Press(Key.Z);
        AssertPatellaIsNamed();
    });

    [Fact]
    public void On_a_phone_a_tapped_landmark_is_not_behind_its_text() => Journey.Run(user =>
    {
        Vector2 Head() => user.Camera.WorldToScreenPoint(new Vector3(82, 905 - 871, 0) / 200).AsVector2();

        user.Resize(480, 854);
        user.Launch(StructureManager.GetStructureExploreView(Model.MaleFemur)!);
        user.Settle();
        Vector2 tapped = Head();
        user.Click(tapped);
        user.Seconds(2);
        Rect box = InfoBoxPositioner.instance!.tab.ScreenRect;
        Assert.Equal((OnFemur[0].Name, false), (Landmarks.GetCurrentLandmarkName(), box.Contains(Head())));

        // A press that strays off the drawing tools is no place of the landmark, which keeps its own beside them.
        List<Vector2> places = [];
        for (int i = 0; i < 2; i++)
        {
            BarActions.ToggleDrawing();
            user.Settle();
            user.ConfirmPlane();
            places.Add(Head());
            box = InfoBoxPositioner.instance.tab.ScreenRect;
            user.Drag(box.Min + new Vector2(-3, 60), box.Min + new Vector2(140, -1));
            DrawManager.Instance.ClearCurrentDrawing(reset: true);
            BarActions.ToggleDrawing();
            user.Settle();
        }

        Assert.False(box.Contains(places[0]));
        Assert.Equal(places[0], places[1]);

        // On its side the phone has room for all the tools only without the text, whether drawing begins there or goes on.
        BarActions.ToggleDrawing();
        user.Settle();
        user.ConfirmPlane();
        user.Resize(854, 480);
        user.Settle();
        float turned = DrawEditOptionsControl.instance!.Owner.Rect.ScreenRect.Y;
        user.Keep("landmark-drawing-on-side");
        BarActions.ToggleDrawing();
        user.Settle();
        BarActions.ToggleDrawing();
        user.Settle();
        user.ConfirmPlane();
        Assert.InRange(turned, 0, 480);
        Assert.Equal(DrawEditOptionsControl.instance.Owner.Rect.ScreenRect.Y, turned);
    }, new StartOptions { Phone = true });

    [Fact]
    public void A_landmark_that_was_searched_for_opens_selected_and_in_sight() => Journey.Run(user =>
    {
        foreach ((string words, string[] bones) in ((string, string[])[])
            [("linea aspera", [Model.MaleFemur, "000930"]), ("sella turcica", ["001142"]), ("distal cusp", [Molar, "400234"])])
        {
            List<KestruneAsset> hits = GenericLandmarkManager.Search(words);
            Assert.Equal(bones, hits.Select(hit => hit.id));
            foreach (KestruneAsset hit in hits)
            {
                new ExploreStructureContent(hit.system, hit.id).OnClick();
                user.Until(Landmarks.HasSelectedLandmark);
                user.Settle();
                Assert.Contains(words, user.Read(), StringComparer.OrdinalIgnoreCase);

                Texture seen = Picking.Picture(user.Camera,
                    renderer => new Identity(Color.Black, renderer.GetTexture(QuickviewJSON.landmarkPropertyID)), Color.White);
                (byte r, byte g, byte b, _) = Landmarks.m_selectionColor.ToBytes();
                int pixels = seen.Pixels.ToArray().Chunk(4).Count(pixel => (pixel[0], pixel[1], pixel[2]) == (r, g, b));
                Assert.InRange(pixels, 1000, 300_000);
            }
        }

        Assert.Equal(["400331"], GenericLandmarkManager.Search("transverse costal facet").Select(hit => hit.id));
        Assert.Contains(GenericLandmarkManager.Search("Spleen"), hit => hit is { system: "explore", priority: 1026 });

        user.Expect("Unable to load");
        QuickviewJSON hostile =
            QuickviewJSON.CreateFromQuickviewJSON(StructureManager.GetStructureExploreView(Molar)!.GetSubviewAtIndex(0)!);
        hostile.fields.rainbowMaps = ["../landmarkMaps/teeth_fossae"];
        user.Launch(hostile);
        user.Settle();
        user.Click(user.PointOn(Molar));
        Assert.False(Landmarks.HasSelectedLandmark());
        Assert.Null(user.Structure(Molar).Require<MeshRenderer>().GetTexture(QuickviewJSON.landmarkPropertyID));
    });
}
