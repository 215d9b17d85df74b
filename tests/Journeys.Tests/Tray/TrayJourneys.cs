namespace Journeys.Tests.Tray;

public sealed class TrayJourneys
{
    private static SystemsTray Tray => SystemsTray.instance;

    private static float X => Tray.Owner.Rect.AnchoredPosition.X;

    [Fact]
    public void A_system_is_switched_as_one_step_and_its_button_follows_the_body() => Journey.Run(user =>
    {
        user.Click(Tray.tab);
        Assert.Equal(0, X);
        user.Keep("tray-open");
        user.CloseEyes();
        int atFirst = Shown("muscular").Count;
        user.Click(Button("muscular").Owner);
        int muscles = Shown("muscular").Count;

        user.Click(Button("muscular").Owner);
        Assert.Empty(Shown("muscular"));
        Assert.IsType<SystemButtonOffNormalState>(Button("muscular").currentState);
        user.Press(Key.Z);
        Assert.Equal((muscles, true), (Shown("muscular").Count, Button("muscular").IsFullyOn()));

        user.Click(user.Middle with { X = 300 });
        user.Choose(UtilityFunctions.getID(Shown("muscular")[0]));
        user.Press(Key.H);
        Assert.Equal(1, Button("muscular").partialImage.Color.A);
        user.Click(Button("muscular").Owner);
        Assert.Equal((muscles, true), (Shown("muscular").Count, Button("muscular").IsFullyOn()));

        user.Drag(Button("muscular").Owner.Rect.ScreenRect.Center, Button("endocrine").Owner.Rect.ScreenRect.Center);
        Assert.Equal((muscles, true), (Shown("muscular").Count, Button("muscular").IsFullyOn()));

        user.Click(Button("muscular").Owner);
        user.Press(Key.R);
        Assert.Equal(atFirst, Shown("muscular").Count);
        Assert.IsType<SystemButtonPartiallyOnNormalState>(Button("muscular").currentState);
    });

    [Fact]
    public void Systems_are_added_for_one_arm_and_the_body_is_changed_by_mouse_alone() => Journey.Run(
        user =>
        {
            user.Click(Tray.tab);
            user.Click(user.Find("Region"));
            user.Keep("tray-regions");
            user.PressRow("region_picker_left_shoulder_arm");
            Assert.Empty(ListUser.Open);
            Assert.Contains("Left upper limb", user.Read());
            Assert.False(Button("digestive").button.Interactable);
            foreach (string system in new[] { "muscular", "arteries", "nervous" })
            {
                user.Click(Button(system).Owner);
                Assert.NotEmpty(Shown(system));
                Assert.All(Shown(system), part =>
                    Assert.Contains("shoulder_l", SystemAndRegionManager.instance.GetRegionsForObject(part)!));
            }

            user.Click(Tray.genderSwitch.Female.Owner);
            user.Keep("tray-arm");
            user.CloseEyes();
            Assert.Equal(("female", "urogenital_female"), (GenderController.instance.m_gender, UrogenitalIcon()));
            Assert.True(Button("muscular").IsFullyOn());
            user.Press(Key.Z);
            Assert.Equal((true, false), (Tray.genderSwitch.Male.IsOn(), Tray.genderSwitch.Female.IsOn()));
            Assert.Equal(("male", "urogenital_male"), (GenderController.instance.m_gender, UrogenitalIcon()));

            user.Visit("human_body");
            Assert.Equal("full_body", RegionSelector.instance!.selectedRegion);
            Assert.True(Button("digestive").button.Interactable);
        },
        new StartOptions { View = "skeleton" });

    [Fact]
    public void It_leaves_for_hidden_menus_pictures_and_views_without_it_and_always_comes_back() => Journey.Run(user =>
    {
        user.CloseEyes();
        Assert.Equal(-320, X);
        user.Click(Tray.tab);
        Tray.MoveOffScreen(showARButton: true);
        Tray.OnBeginScreenshot();
        Tray.OnEndScreenshot();
        user.Settle();
        Assert.Equal(0, Tray.GetSystemTrayCurrentRightEdgePosition());
        Tray.MoveOnScreen();
        user.Frames(5);
        user.Resize(1100, 800);
        Assert.Equal(0, X);

        Tray.Deactivate();
        user.Frames(5);
        Tray.DetermineActiveState();
        user.Settle();
        Assert.Equal((true, -320), (Tray.Owner.IsActive, X));

        user.Visit("eye");
        Assert.False(Tray.Owner.IsActive);
        user.Visit("skeleton");
        Assert.Equal((true, -320), (Tray.Owner.IsActive, X));
    });

    [Theory]
    [InlineData(1280, 800, false)]
    [InlineData(480, 854, true)]
    [InlineData(854, 480, true)]
    public void It_follows_the_theme_and_cuts_off_nothing_in_any_language(int width, int height, bool isPhone) => Journey.Run(
        user =>
        {
            user.Resize(width, height);
            user.Click(Tray.tab);
            ListUser.Manager.SettingsChangeBackground(Theme.Black);
            Assert.Equal("systems_bg_2", Tray.panel.Require<KestruneImageCS>().colorID);
            string[] sizes = ["small", "large"];
            foreach ((string size, string language) in sizes.SelectMany(_ => Languages.All, ValueTuple.Create))
            {
                ListUser.Manager.SettingsChangeFontSize(size);
                ListUser.Manager.SettingsChangeLanguage(language);
                RegionPicker.RegionPickerChangeSystemsTrayRegion("region_picker_right_shoulder_arm");
                user.Seconds(0.3f);
                Legibility.AssertWhole(Tray.panel, size);

                // Letters run up along the tab; Japanese and Chinese characters stand one below the other.
                Text onTab = Tray.tab.GetInChildren<Text>()!;
                bool standsUpright = language is Languages.Japanese or Languages.Chinese;
                Assert.Equal((standsUpright ? 0 : 90, standsUpright), (onTab.Owner.EulerAngles.Z, onTab.Value.Contains('\n')));
                if (language == "de")
                {
                    user.Keep($"tray-{width}-{size}");
                }
            }
        },
        new StartOptions { Phone = isPhone });

    [Fact]
    public void Turning_a_phone_leaves_neither_the_box_nor_the_index_behind_the_bar() => Journey.Run(
        user =>
        {
            InfoBoxPositioner box = InfoBoxPositioner.instance!;
            user.Resize(480, 854);
            user.CloseEyes();
            user.Choose(Model.MaleFemur);
            user.Settle();
            user.Click(Tray.tab);
            user.Settle();
            Assert.True(box.X > box.GetOpenPosition());

            user.Resize(854, 480);
            user.Settle();
            Assert.Equal(box.GetOpenPosition(), box.X, 0.5f);

            user.Resize(480, 854);
            user.Settle();
            user.Click(Tray.tab);
            user.Settle();
            Assert.Equal(box.GetOpenPosition(), box.X, 0.5f);

            user.Resize(854, 480);
            AnatomySearchScreen.instance!.Open();
            user.Settle();
            Assert.False(AnatomySearchScreen.instance.rightLayoutSection.Rect.ScreenRect.Max.X
                > Screen.Width - (InfoBoxMargins.Right * ScalingManager.ScaleFactor) + 1);
        },
        new StartOptions { Phone = true });

    [Fact]
    public void On_an_upright_phone_a_view_is_saved_beside_the_open_tray_and_comes_back_in_the_middle() => Journey.Run(
        user =>
        {
            user.Resize(480, 854);
            user.Visit("human_body");
            user.Choose(Model.MaleFemur);
            user.Click(Tray.tab);
            user.Seconds(2);
            Rect box = BoxUser.PanelOnScreen;
            OrvalisPopupManager.instance.OpenSavePopupForCurrentView();
            user.Settle();
            user.NameAndSave("Beside the tray");
            Assert.Equal((true, box), (Tray.IsOpen(), BoxUser.PanelOnScreen));

            user.Visit("skull");
            user.OpenItem("orvalis_tab_favorites", "Beside the tray");
            user.Seconds(2);
            Assert.False(Tray.IsOpen());
            Assert.Equal(Screen.Width / 2f, user.DrawnOnScreen().Center.X, 20f);
        },
        new StartOptions { Phone = true });

    private static SystemButton Button(string system) => Tray.buttons.Single(button => button.system == system);

    private static string UrogenitalIcon() => Path.GetFileName(Button("urogenital").mainImage.Sprite!.Name);

    private static List<SceneObject> Shown(string system) =>
        SystemAndRegionManager.instance.GetObjects(system, SystemAndRegionManager.FullBody)
            .FindAll(part => !Model.Looks.IsHidden(part));
}
