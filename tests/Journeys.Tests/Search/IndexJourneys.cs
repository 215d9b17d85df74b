/*
 * Drives the index of anatomical structures through simulated clicks and keys, then checks what
 * the rows, the selection, the camera and the undo history hold. Each test is a lambda handed to
 * Journey.Run, and Seeker supplies the shared steps and the views of the screen. The usual path is
 * to open the index, type over its field, take a row and compare the singletons' state. Retype
 * works on whatever field has the focus, so a search screen must be open before it is called.
 * Settle stands between steps wherever an assertion or click depends on results or movement having
 * come to rest.
 */
using static Journeys.Tests.Search.Seeker;

namespace Journeys.Tests.Search;

public sealed class IndexJourneys
{
    /// <summary>
    /// Read afresh at each use, so it follows clicks and undo within a test; null when nothing is
    /// selected.
    /// </summary>
    private static SceneObject? Selected => SelectionFunctions.instance.LastSelectedObject;

    [Fact]
    public void A_nerve_is_found_added_and_flown_to_and_each_is_one_step() => Journey.Run(user =>
    {
        // Taken before any input, so that the two later comparisons prove that neither searching
        // nor adding a structure moves the camera.
        string pose = Model.Orbit.GetCameraString(false);
        SyntheticInput.Click(UIBarManager.instance!.searchToggle.Owner.Rect.ScreenRect.Center);
        SyntheticInput.RunUntilTaken();
        // The digit is struck while the index is open. The unchanged pose below shows that it did
        // not reach the camera, and Retype then selects and replaces whatever the field holds.
        SyntheticInput.Strike(Key.Digit2);
        user.Retype("median ner");
        user.Settle();
        user.Keep("index");
        Assert.Equal(pose, Model.Orbit.GetCameraString(false));
        // The nerve is not drawn yet, so its row offers to add it rather than to show it.
        Assert.Equal(("Median nerve, left", true), (Rows[0].objectName.Value, Rows[0].addFace.IsActive));

        SceneObject nerve = user.Structure(Rows[0].searchResult.id);
        user.Click(Rows[0].Owner);
        Assert.Equal(
            (false, nerve, true), (Finder.stage.IsActive, Selected, VisibilityFunctions.instance.IsObjectVisible(nerve)));
        // Adding only draws and selects. The flight starts with the click on the alert that
        // follows, which is why the pose must still be the old one here.
        Assert.Equal(pose, Model.Orbit.GetCameraString(false));
        user.Click(SlidingAlertManager.instance.currentAlert!.Owner);
        user.Keep("index-shown");
        user.CloseEyes();
        // A structure without a renderer of its own has no bounds to read, so a box is grown for
        // it from the empty one.
        Bounds shape = nerve.Get<MeshRenderer>()?.Bounds ?? GroupBox.Widen(GroupBox.Empty, nerve);
        Assert.True(Vector3.Distance(shape.Center, Model.Orbit.PivotPosition) < 0.01f);

        user.OpenIndex();
        // The same row has changed its offer, because the nerve is now visible.
        Assert.True(Rows[0].showMeFace.IsActive);
        user.Press(Key.Escape);
        Assert.Equal((false, false, nerve), (Finder.IsOpen(), UIBarManager.instance.searchToggle.IsOn(), Selected));
        // One undo takes back the flight and the other the adding. The history must then be empty,
        // which also proves that typing, reopening the index and leaving it with Escape recorded
        // no step.
        user.Press(Key.Z);
        user.Press(Key.Z);
        Assert.Equal(
            (false, false), (VisibilityFunctions.instance.IsObjectVisible(nerve), Model.History.ShouldUndoBeAvailable()));
    });

    /// <summary>
    /// Parts is the exact number of structures drawn after isolating: "gastrocnemius" must leave 2
    /// and "aorta" 4. The cases run in one session without a reset, so anything left over from the
    /// case before would raise the count.
    /// </summary>
    [Fact]
    public void The_first_row_isolates_a_whole_under_its_own_name_whichever_copies_of_its_parts_are_drawn() => Journey.Run(user =>
    {
        (string Typed, string Name, int Parts)[] wholes =
        [
            ("circle of willis", "Circle of Willis", 9),
            ("gastrocnemius", "Gastrocnemius, left", 2),
            ("aorta", "Aorta", 4),
            ("great vessels", "Great vessels", 5),
        ];
        foreach ((string typed, string name, int parts) in wholes)
        {
            IsolateFirstFound(user, typed);
            Assert.Equal((name, parts), (ViewManager.instance.GetCurrentActiveView()!.fields.name, Model.Drawn().Count));
        }
    });

    /// <summary>
    /// Companions are the structures that must be drawn along with the group. An empty list, as for
    /// the appendicular skeleton, demands that none of the four watched structures appears.
    /// </summary>
    [Fact]
    public void Isolate_completes_a_group_with_what_is_listed_elsewhere_but_not_the_larger_group_around_it() => Journey.Run(user =>
    {
        const string Sacrum = "001242", Coccyx = "001243", FirstThoracicVertebra = "400326", WhiteMatterOfFrontalLobe = "480001";
        (string Typed, string Name, string[] Companions)[] groups =
        [
            ("pelvis", "Pelvic girdle", [Sacrum, Coccyx]),
            ("appendicular skeleton", "Appendicular skeleton", []),
            ("rib cage", "Thoracic cage", [FirstThoracicVertebra]),
            ("frontal lobe", "Frontal lobe, left", [WhiteMatterOfFrontalLobe]),
        ];
        foreach ((string typed, string name, string[] companions) in groups)
        {
            IsolateFirstFound(user, typed);
            user.Keep("isolated-" + typed.Replace(' ', '-'));
            Assert.Equal(name, ViewManager.instance.GetCurrentActiveView()!.fields.name);
            // Intersect cuts the drawn structures down to the four watched ids, so a companion of
            // another group fails the case as surely as a missing one. It keeps the order of
            // Model.Drawn, so the sacrum has to come before the coccyx there.
            Assert.Equal(companions, Model.Drawn().Select(UtilityFunctions.getID)
                .Intersect([Sacrum, Coccyx, FirstThoracicVertebra, WhiteMatterOfFrontalLobe]));
        }
    });

    [Fact]
    public void Show_Me_leaves_a_joint_its_bones_and_no_bursa_in_the_air_and_a_plexus_its_cords() => Journey.Run(user =>
    {
        const string CruciateLigament = "400077", Femur = "000854", Tibia = "000923", PrepatellarBursa = "430069";
        const string UlnarNerve = "401045", MedialCord = "420213";
        // Flies to one structure and requires the others to be still visible afterwards. It
        // settles before the flight as well, since the view or key just used may still be at work;
        // the id is passed as the message to name the one that vanished.
        void AssertKeeps(string asked, params string[] kept)
        {
            user.Settle();
            StructureVisit.GoTo(asked, GenderController.Male);
            user.Settle();
            Assert.All(kept, id => Assert.True(VisibilityFunctions.instance.IsObjectVisible(user.Structure(id)), id));
        }

        user.Visit("knee_joint");
        user.Press(Key.Digit1);
        AssertKeeps(CruciateLigament, Femur, Tibia);
        // Must follow the flight to the ligament, because it is that flight's effect on the bursa
        // that is checked.
        Assert.True(BodyHighlightManager.instance.IsFaded(user.Structure(PrepatellarBursa)));
        user.Visit("brachial_plexus");
        AssertKeeps(UlnarNerve, MedialCord);
    });

    [Fact]
    public void What_is_asked_for_shows_though_the_labs_table_or_the_organ_around_it_is_in_the_way() => Journey.Run(user =>
    {
        const string OmentalAppendices = "410207", Hippocampus = "400960";
        // Projects every vertex of the mesh onto the screen and asks what is picked at those
        // points. One point that yields the structure is enough, so it may be partly covered.
        // Faded objects are passed over and do not count as being in the way.
        bool Shows(string id)
        {
            SceneObject structure = user.Structure(id);
            IEnumerable<Vector2> places = structure.Require<MeshRenderer>().Mesh!.Positions.ToArray()
                .Select(vertex => user.Camera.WorldToScreenPoint(structure.PointToWorld(vertex)).AsVector2());
            return SecretColorManager.instance.GetStructuresAtScreenPoints(places, user.Camera, ignoreFadedObjects: true)
                .Contains(structure);
        }

        user.Visit("lab_abdomen");
        user.Press(Key.Digit6);
        user.Settle();
        // Establishes that something does cover the structure at first; without this the later
        // check could pass with no help from the flight.
        Assert.False(Shows(OmentalAppendices));
        StructureVisit.GoTo(OmentalAppendices, GenderController.Male);
        user.Settle();
        Assert.True(Shows(OmentalAppendices));

        user.Visit("brain");
        SelectionFunctions.instance.SelectOnly(Hippocampus);
        user.Settle();
        user.Click(MainButtonsControl.instance!.detailsButton.Owner);
        user.Settle();
        // Opening the details must leave the selection as it was, with exactly this one structure
        // in it.
        Assert.Equal([user.Structure(Hippocampus)], SelectionFunctions.instance.SelectedObjects);
        Assert.True(Shows(Hippocampus));
        user.Press(Key.R);
        user.Settle();
        Assert.True(Shows(Hippocampus));
    });

    [Fact]
    public void Show_Me_fades_what_hides_a_structure_and_one_undo_brings_it_back() => Journey.Run(user =>
    {
        const string Amygdala = "400961", Patella = "000917", PericardialSinus = "440007";
        // The second value is how many screen widths the lens is pushed sideways before the
        // flight: 1 moves it by a full Screen.Width, 0 leaves it alone.
        foreach ((string id, float aside) in new[] { (Amygdala, 1f), (Patella, 0), (PericardialSinus, 0) })
        {
            StructureVisit.Add(id, GenderController.Male);
            user.Settle();
            // Taken after the structure is added and before the flight, so a single undo has to
            // lead back to a state in which the structure is still there.
            var before = ModelState.Now();

            // For something far from the camera's target, the target may have made way out of the window.
            user.Camera.LensShift += new Vector2(aside * Screen.Width, 0);
            StructureVisit.GoTo(id, GenderController.Male);
            user.Settle();
            Vector2 place = user.Camera.WorldToScreenPoint(Selected!.Require<MeshRenderer>().Bounds.Center).AsVector2();
            // A see-through structure would be passed over along with the faded ones, so for it
            // the pick has to count them. For any other structure they are ignored, and it must be
            // the first solid thing at its centre.
            bool isMembrane = BodyHighlightManager.instance.IsSeeThrough(Selected);
            Assert.Equal(
                Selected, SecretColorManager.instance.GetStructureAtScreenPoint(place, user.Camera, ignoreFadedObjects: !isMembrane));
            user.Press(Key.Z);
            user.Settle();
            Assert.Empty(before.Differences(ModelState.Now()));
        }
    });

    [Fact]
    public void Tab_goes_down_the_rows_and_Return_takes_the_one_reached() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.OpenIndex();
        user.Retype("muscle");
        user.Settle();
        // The first Tab leads from the field to row 0, so twenty of them end on row 19. The
        // focused element's own result is compared instead of an entry of Rows, because Rows holds
        // just the elements that exist at the moment and the walk may scroll past them.
        for (int row = 0; row < 20; row++)
        {
            user.Press(Key.Tab);
            Assert.Equal(Finder.currentResults[row], Focus.Selected!.GetInParents<AnatomySearchElement>()!.searchResult);
        }

        // One step back from row 19 reaches row 18, whose id Return must select while closing the
        // index.
        user.Press(Key.LeftShift, Key.Tab);
        user.Press(Key.Return);
        Assert.Equal((false, Finder.currentResults[18].id), (Finder.IsOpen(), UtilityFunctions.getID(Selected)));
    });

    [Fact]
    public void Its_rows_follow_undo_and_a_change_of_body_which_the_top_bar_offers_meanwhile() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Choose(Model.MaleFemur);
        user.Press(Key.H);
        user.OpenIndex();
        user.Retype("femur, left");
        Assert.True(Rows[0].addFace.IsActive);
        // The undo button is clicked with the index still open, and the row must change its offer
        // without any new typing.
        user.Click(MainMenuScreen.instance.bottomBar.undoButton!.Owner);
        Assert.True(Rows[0].showMeFace.IsActive);

        // The typed text stays as it is. The change of body alone must refresh the rows, putting
        // the female femur first and the male one, marked as such, second.
        ListUser.Manager.SettingsChangeGender(GenderController.Female);
        user.Settle();
        Assert.Equal(["Femur, left", "Femur, left (male)"], Rows.Take(2).Select(row => row.objectName.Value));
        Assert.Equal(Model.MaleFemur, Rows[1].searchResult.id);
        user.Keep("index-female");
    });

    [Fact]
    public void On_the_lab_table_the_flight_ends_at_the_lying_structure() => Journey.Run(
        user =>
        {
            user.CloseEyes();
            user.Settle();
            // Makes sure that the body really lies turned in this view; with no rotation the
            // conversion below would prove nothing.
            Assert.NotEqual(Vector3.Zero, Model.Orbit.GetParentRotation());
            user.OpenIndex();
            user.Retype("patella");
            user.Press(Key.Return);
            user.Settle();
            // The pivot is held in the space of the camera's parent, which is rotated here, while
            // the renderer's bounds are in world space. It has to be converted before the distance
            // between them means anything.
            Vector3 pivot = Model.Orbit.Owner.Parent!.PointToWorld(Model.Orbit.PivotPosition);
            Assert.Equal(0, Vector3.Distance(Selected!.Require<MeshRenderer>().Bounds.Center, pivot), 0.01f);
        },
        new StartOptions { View = "lab_thigh" });

    [Fact]
    public void Whatever_is_chosen_in_any_system_of_either_body_ends_selected_and_shown() => Journey.Run(user =>
    {
        user.CloseEyes();
        foreach (string gender in new[] { GenderController.Male, GenderController.Female })
        {
            ListUser.Manager.SettingsChangeGender(gender);
            foreach (string system in BodySystems.All)
            {
                List<SceneObject> members = SystemAndRegionManager.instance.GetObjects(system, SystemAndRegionManager.FullBody)
                    .FindAll(Model.IsOfCurrentBody);
                // Picks one member by whole-number division, from the middle for the male body and
                // a third of the way for the female one: of 90 members, number 45 or 30. The index
                // is in range for any list that is not empty.
                SceneObject wanted = members[members.Count / (gender == GenderController.Male ? 2 : 3)];
                string name = StructureManager.GetStructureName(UtilityFunctions.getID(wanted))!;
                user.OpenIndex();
                user.Retype(name);
                user.Press(Key.Return);
                // Names are compared and not ids, so another structure of the same name is
                // accepted. The body must stay the one that was set, which rules out a hit from
                // the other body.
                Assert.Equal((name, gender), (StructureManager.GetStructureName(UtilityFunctions.getID(Selected)), Body));
                Assert.True(VisibilityFunctions.instance.IsObjectVisible(Selected!), name);
            }
        }

        // The loop ends on the female body, so the male femur is the second row and choosing it
        // has to switch the body. The two undos at the end must bring the female body back.
        user.OpenIndex();
        user.Retype("femur, left");
        Assert.Equal(["Femur, left", "Femur, left (male)"], Rows.Take(2).Select(row => row.objectName.Value));
        user.Click(Rows[1].Owner);
        Assert.Equal((Model.MaleFemur, "male"), (UtilityFunctions.getID(Selected), Body));
        user.Press(Key.Z);
        user.Press(Key.Z);
        Assert.Equal("female", Body);
    });

    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void Every_structure_is_found_by_its_name_in_every_language_and_by_its_Latin_name() => Journey.Run(user =>
    {
        user.CloseEyes();
        // Failures are gathered and reported together, so one run shows every name that cannot be
        // found and in which language.
        List<string> missed = [];
        foreach (string language in Languages.All)
        {
            LocalizationManager.instance.ChangeLanguage(language);
            foreach (string id in StructureManager.GetAllStructureIDs())
            {
                string name = StructureManager.GetStructureName(id)!, latin = StructureManager.GetStructureLatinName(id) ?? "";
                // A name has to come among the first five, at places 0 to 4; -1 means that it was
                // not found. The Latin name is tried in French alone, may stand at any place, and
                // is skipped where a structure has none.
                if (PlaceOf(id, name) is < 0 or >= 5 || (language == "fr" && latin != "" && PlaceOf(id, latin) < 0))
                {
                    missed.Add($"{name} ({language})");
                }
            }
        }

        Assert.True(missed.Count == 0, string.Join("; ", missed));

        // Gives the zero-based place of the structure among the results, or -1 when it is absent.
        static int PlaceOf(string id, string query) =>
            AnatomySearch.Instance.PerformSearch(query, null, out _, fromContentSearch: true).FindIndex(found => found.id == id);
    });

    [Theory]
    [InlineData("en", "supraglenoid tubercle", "Scapula")]
    [InlineData("de", "Sulcus costae", "Rippe")]
    [InlineData("ja", "棘上窩", "肩甲骨")]
    public void A_landmark_leads_to_its_bone_on_both_sides(string language, string landmark, string bone) => Journey.Run(user =>
    {
        user.CloseEyes();
        LocalizationManager.instance.ChangeLanguage(language);
        List<AnatomySearchResult> found = AnatomySearch.Instance.PerformSearch(landmark, null, out _, fromContentSearch: false);
        // At least two results are needed for the two sides. This also keeps the next check from
        // passing on an empty list.
        Assert.True(found.Count > 1);
        Assert.All(found, each => Assert.Contains(bone, each.name));
    });

    [Fact]
    public void Filters_narrow_the_list_and_odd_or_hasty_typing_does_no_harm() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.OpenIndex();
        user.Retype("fem");
        // The unfiltered count, to which the list must return once the filter is switched off.
        int all = Finder.currentResults.Count;
        // Single throws if a system has no button or more than one, so each lookup also checks
        // that the buttons are unambiguous.
        FilterSystemButton Filter(string system) => Finder.filter.filterButtons.Single(button => button.system == system);
        user.Click(Filter("veins").Owner);
        Assert.Equal((true, false), (Finder.filter.filterOnButton.IsOn(), Filter("respiratory").button.Interactable));
        user.Click(Filter("veins").Owner);
        user.Keep("index-filter");
        // Keeps the next check from passing merely because the filter left nothing.
        Assert.NotEmpty(Rows);
        Assert.All(Finder.currentResults, result => Assert.Contains("veins", result.systems!));

        // Another text keeps the choice, and the list always holds what is lit.
        user.Click(Finder.inputField.Owner);
        user.Retype("caro");
        user.Settle();
        Assert.Equal((false, false), (Filter("veins").IsFullyOn(), Finder.currentResults.All(result => result.systems!.Contains("veins"))));
        // Going back to the first text must revive the choice of veins, although it did not narrow
        // the list in between.
        user.Retype("fem");
        user.Settle();
        Assert.True(Filter("veins").IsFullyOn());
        Assert.All(Finder.currentResults, result => Assert.Contains("veins", result.systems!));
        user.Click(Finder.filter.filterOnButton.Owner);
        Assert.Equal(all, Finder.currentResults.Count);

        user.Click(Finder.inputField.Owner);
        user.Retype("e");
        // Position 0 is the bottom of the list, so the last row must now carry the last result.
        // The number of rows stays between 5 and 15 however many results there are, because rows
        // exist only around the visible part.
        Finder.list.scroll.VerticalNormalizedPosition = 0;
        user.Frames(2);
        Assert.Equal(Finder.currentResults[^1], Rows[^1].searchResult);
        Assert.InRange(Rows.Count, 5, 15);

        // Pattern signs, markup, escapes, mixed scripts and a very long text must all be taken
        // literally: they match nothing, raise no exception and bring up the notice.
        foreach (string odd in new[] { ".*", "(x)", "[", "<b>\\d%_", "骨бone\ud83d\ude00", new string('a', 100_000) })
        {
            user.Retype(odd);
            Assert.True(Rows.Count == 0 && Finder.nothingFound.IsActive, odd);
        }

        // The text is cleared straight after it is set, so results for "fem" must not turn up
        // late. An empty field shows neither rows nor the notice that nothing was found.
        Finder.inputField.Text = "fem";
        user.Frames();
        Finder.inputField.Text = "";
        user.Frames(3);
        Assert.Equal((0, false), (Rows.Count, Finder.nothingFound.IsActive));

        // While a composition is under way, Escape belongs to it and must not close the index.
        SyntheticInput.Compose("だい");
        SyntheticInput.RunUntilTaken();
        user.Press(Key.Escape);
        Assert.True(Finder.IsOpen());

        // Reopens ten frames after closing, without settling, so the closing may still be in
        // progress. The window must nevertheless end up active and at its resting place.
        Finder.Close();
        user.Frames(10);
        user.OpenIndex();
        Assert.Equal((true, 0), (Finder.stage.IsActive, Finder.windowObj.Rect.AnchoredPosition.X));
    });

    [Theory]
    [InlineData(1280, 800, false)]
    [InlineData(480, 854, true)]
    [InlineData(854, 480, true)]
    public void Both_searches_can_be_read_in_every_language(int width, int height, bool isPhone) => Journey.Run(
        user =>
        {
            user.Resize(width, height);
            user.CloseEyes();
            foreach (string language in Languages.All)
            {
                ListUser.Manager.SettingsChangeLanguage(language);
                // Spreads font size and background over the languages instead of trying every
                // combination: German gets large type on black, Italian large type on white, the
                // others small type on white.
                ListUser.Manager.SettingsChangeFontSize(language is "de" or "it" ? "large" : "small");
                ListUser.Manager.SettingsChangeBackground(language == "de" ? Theme.Black : Theme.White);
                Finder.Open();
                user.Retype("femur");
                user.Settle();
                Legibility.AssertWhole(Finder.filter.Owner);
                // All the filter labels must share one font size. A button without a label yields
                // null, which would count as a second value beside a real size.
                Assert.Single(Finder.filter.filterButtons.Select(button => button.label?.Layout.FontSize).Distinct());
                Rows.Take(2).ToList().ForEach(row => Legibility.AssertWhole(row.Owner));
                user.Keep($"index-{width}-{language}");
                Finder.Close();

                Content.AnimateIn();
                // Searches for the first two characters of the skeleton's name in the current
                // language, so the query suits each script. The name must have at least two
                // characters.
                user.Retype(StructureManager.GetStructureName(Model.Skeleton)![..2]);
                user.Settle();
                Assert.Equal(("structures", true), (GroupTitles[0], GroupTitles.Contains("views")));
                Legibility.AssertWhole(Content.searchArea);
                user.Keep($"search-{width}-{language}");
                Content.AnimateOut();
                user.Settle();
            }
        },
        new StartOptions { Phone = isPhone });

    private static string Body => GenderController.instance.m_gender;

    /// <summary>
    /// Leaves only the first result for the typed text on display. Clicking the row selects the
    /// structure, and the isolate button then acts on that selection, so the order is fixed.
    /// Rows[0] throws if nothing was found.
    /// </summary>
    private static void IsolateFirstFound(User user, string typed)
    {
        user.OpenIndex();
        user.Retype(typed);
        user.Settle();
        user.Click(Rows[0].Owner);
        user.Settle();
        user.Click(MainButtonsControl.instance!.isolateButton.Owner);
        user.Settle();
    }
}
