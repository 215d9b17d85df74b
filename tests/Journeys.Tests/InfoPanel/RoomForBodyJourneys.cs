using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests.InfoPanel;

public sealed class RoomForBodyJourneys
{
    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    [Fact]
    public void The_body_stays_under_the_pointer_until_the_camera_moves_by_itself() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 femur = user.ShaftOf(LeftFemur);
        foreach (Vector2 point in new[] { femur, Nowhere, femur })
        {
            user.Click(point);
            user.Seconds(4);
            Assert.Equal(femur, user.ShaftOf(LeftFemur));
        }

        SyntheticInput.Click(femur);
        SyntheticInput.RunUntilTaken();
        user.Click(femur);
        user.Seconds(1);
        float scale = ScalingManager.ScaleFactor;
        AssertTargetAt(user, new Vector2(1280 - 600 * scale, 800 + (120 - InfoBoxMargins.Top) * scale) / 2);

        // Picking and zooming follow the picture.
        femur = user.ShaftOf(RightFemur);
        user.Click(femur);
        Assert.Equal(RightFemur, SelectedID);
        SyntheticInput.Scroll(3);
        user.Settle();
        Assert.True(Vector2.Distance(femur, user.ShaftOf(RightFemur)) < 2);
    }, OnSkeleton());

    [Fact]
    public void Five_slow_clicks_with_Dissect_take_away_five_layers_at_one_spot() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Click(UIBarManager.instance!.dissectButton);
        Vector2 spot = user.Camera.WorldToScreenPoint(new Vector3(0.45f, 2.1f, 0)).AsVector2();
        Ray before = user.Camera.ScreenPointToRay(spot);
        HashSet<SceneObject> taken = [];
        for (int click = 0; click < 5; click++)
        {
            SceneObject layer = SelectionFunctions.instance.GetStructureAtScreenPoint(spot)!;
            user.Click(spot);
            user.Seconds(3);
            Assert.True(taken.Add(layer) && !Model.Drawn().Contains(layer), layer.Name);
            Assert.Equal(before, user.Camera.ScreenPointToRay(spot));
        }

        Assert.Equal(CursorShape.Crosshair, Window.Cursor);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_selection_comes_out_from_behind_the_box_but_not_from_under_a_double_tap(bool phone) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 corner = Screen.Size - new Vector2(40, 70 + InfoBoxMargins.Top * ScalingManager.ScaleFactor);
        BringFemurTo(user, corner);
        user.Tap(corner);
        user.Seconds(1);
        Assert.Equal(LeftFemur, SelectedID);
        Assert.True(PanelOnScreen.Contains(corner));
        Assert.False(PanelOnScreen.Contains(user.ShaftOf(LeftFemur)));

        user.Tap(Nowhere);
        user.Seconds(3);
        BringFemurTo(user, corner);
        SyntheticInput.Tap(corner);
        SyntheticInput.RunUntilTaken();
        user.Seconds(0.15f);
        user.Tap(corner);
        Assert.Equal(LeftFemur, SelectedID);
        Bounds femur = user.Structure(LeftFemur).Require<MeshRenderer>().Bounds;
        Assert.True(Vector3.Distance(femur.Center, Orbit.PivotPosition) < 0.01f);
        Assert.False(PanelOnScreen.Contains(user.CentreOf(LeftFemur)));

        // A box that reaches all the way down leaves only the strip beside it.
        UniversalAppMaster.SetFontSize("large");
        user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        user.Seconds(2);
        Assert.InRange(user.CentreOf(LeftFemur).X, 0, PanelOnScreen.X);
    }, OnSkeleton(phone));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void In_a_narrow_window_both_hands_show_also_with_the_box_open(bool phone) => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(480, 854);
        Choose(LeftFemur);
        user.Seconds(4);
        IEnumerable<Bounds> drawn = Model.Drawn().Select(part => part.Require<MeshRenderer>().Bounds);
        Assert.All(drawn, box => Assert.InRange(user.Camera.WorldToScreenPoint(box.Center).X, 0, Screen.Width));
    }, new StartOptions { Phone = phone });

    [Fact]
    public void A_label_still_points_at_its_structure_when_the_body_makes_way_for_the_box() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 corner = Screen.Size - new Vector2(40, 70 + InfoBoxMargins.Top * ScalingManager.ScaleFactor);
        BringFemurTo(user, corner);
        StructureTagManager.instance.CreateTag(RightFemur);
        user.Settle();
        StructureTag label = Assert.Single(StructureTagManager.instance.Tags);
        Vector2 before = user.ShaftOf(RightFemur);

        user.Tap(corner);
        user.Seconds(3);

        Assert.True(Vector2.Distance(before, user.ShaftOf(RightFemur)) > 50);
        Assert.Same(user.Structure(RightFemur),
            SelectionFunctions.instance.GetStructureAtScreenPoint(label.leaderLine.targetPoint.ScreenRect.Center));
    }, OnSkeleton());

    [Fact]
    public void In_an_upright_window_an_explored_thigh_bone_stands_whole_beside_the_box() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(700, 1000);
        user.Launch(StructureManager.GetStructureExploreView(LeftFemur));
        user.Seconds(4);
        MeshRenderer femur = user.Structure(LeftFemur).Require<MeshRenderer>();
        foreach (Vector3 vertex in femur.Mesh!.Positions.ToArray())
        {
            Vector2 point = user.Camera.WorldToScreenPoint(femur.Owner.PointToWorld(vertex)).AsVector2();
            Assert.InRange(point.X, 0, PanelOnScreen.X);
            Assert.InRange(point.Y, InfoBoxMargins.Bottom * ScalingManager.ScaleFactor, PanelOnScreen.Max.Y);
        }
    });

    private static void AssertTargetAt(User user, Vector2 expected)
    {
        Vector2 target = user.Camera.WorldToScreenPoint(Orbit.PivotPosition).AsVector2();
        Assert.True(Vector2.Distance(expected, target) < 1, $"The target is at {target}, not at {expected}.");
        Assert.Equal(user.Camera.LensShift, Orbit.glassBodyCamera.LensShift);
    }
}
