namespace Orvalis.Tests.Input;

public sealed class CameraMoveTests : InputTest
{
    private int endings;

    public CameraMoveTests() => Moves.onCameraAnimationEnded += () => endings++;

    [Fact]
    public void Key_two_swings_to_the_back_in_one_second_and_holds_gestures_back_meanwhile()
    {
        Play("+Digit2; -Digit2; +Left; wheel 1; wait 28");
        AssertPose(90, 0, 11);
        Play("-Left; wait 28");
        Assert.True(Moves.animating);
        Play("wait 3");
        Assert.Equal((false, 1), (Moves.animating, endings));
        Assert.Equal("{0|1|cameraMove|0|0|0|180|0|50.704}", Orbit.GetCameraString());
        Assert.EndsWith("50.704}{0||rotate|0|270|272}", Orbit.GetCameraString(fromGAL: true));
    }

    [Theory]
    [InlineData("1|2|0.5|30|-10|29.5|0", "1|2|0.5|30|-10|29.5")]
    [InlineData("30|-10|29.5|0", "0|0|0|30|-10|29.5")]
    [InlineData("30|-10|29.5|0|9|9|9|9", "0|0|0|30|-10|29.5")]
    [InlineData("1,0|-1e1|+20|0", "0|0|0|10|-10|20")]
    [InlineData("0.0625|-0.0001|0|0|0|99|0", "0.062|0|0|0|0|57.544")]
    [InlineData("30|10|20", "0|0|0|0|0|50.704")]
    [InlineData("30|x|20|1", "0|0|0|0|0|50.704")]
    [InlineData("NaN|0|20|1", "0|0|0|0|0|50.704")]
    [InlineData("", "0|0|0|0|0|50.704")]
    public void A_move_command_jumps_or_is_refused_whole(string command, string pose)
    {
        Moves.cameraMove(command);
        Assert.Equal($"{{0|1|cameraMove|{pose}}}", Orbit.GetCameraString());
        Assert.Equal((false, 0), (Moves.animating, endings));
    }

    [Theory]
    [InlineData(1536, 2048, true, 1)]
    [InlineData(1440, 900, true, 1)]
    [InlineData(1000, 1100, true, 1.212f)]
    [InlineData(400, 900, true, 1)]
    [InlineData(1080, 2400, false, 2.222f)]
    [InlineData(2400, 1080, false, 1)]
    public void Stored_distances_follow_the_shape_of_the_window(int width, int height, bool isTablet, float factor) =>
        Assert.Equal(factor, ScreenFactor.For(width, height, isTablet), 1e-3f);

    [Fact]
    public void An_orbit_goes_on_past_a_whole_turn_but_a_move_turns_back()
    {
        Orbit.UpdateCamera(8, Vector3.Zero, 350, 0);
        Moves.CameraOrbit("20|0|0.5|1");
        RunFrames(30);
        AssertPose(360, 0, 6);

        Orbit.UpdateCamera(6.35f, Vector3.Zero, 350, 0);
        Moves.cameraMove("10|0|29.5|1");
        RunFrames(30);
        AssertPose(180, 0, 6.35f);
    }

    [Fact]
    public void Centring_fills_the_picture_with_the_structure()
    {
        var structure = new SceneObject("Humerus") { LocalPosition = new(1, 2, 0), LocalScale = new(0.6f, 1.8f, 3) };
        structure.Add(new MeshRenderer { Mesh = Mesh.Box(Vector3.One) });
        Moves.CenterOnStructure(structure);
        RunFrames(62);
        AssertNear(new Vector3(1, 2, -3.75f), Orbit.Owner.Position);
        Assert.Equal(1, endings);
    }

    [Fact]
    public void A_pan_cuts_a_move_short_without_its_end_event()
    {
        Moves.CameraOrbit(180, 0, 1);
        RunFrames(10);
        GUIFunctions.instance.dragBody(1, 0);
        RunFrames(80);
        AssertPose(30, 0, 11);
        Assert.Equal(0, endings);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    public void A_move_without_a_duration_ends_at_once(float time)
    {
        Moves.doCameraAnimation(40, 10, 29.5f, Vector3.Zero, time, pullBack: false);
        AssertPose(40, 10, 6.35f);
        Assert.False(Moves.animating);
    }

    [Fact]
    public void Pulling_back_goes_home_by_the_nearer_way()
    {
        Orbit.UpdateCamera(2.5f, Vector3.UnitY, 300, -40);
        Moves.StartFromCurrentPose();
        (Moves.gainPerspective, Moves.animating, Moves.animationStartTime) = (true, true, Clock.Time);
        RunFrames(30);
        AssertPose(330, -20, 7.5f);
        RunFrames(32);
        AssertPose(0, 0, 12.5f);
        Assert.Equal((false, Vector3.Zero), (Moves.animating, Orbit.PivotPosition));
    }

    [Fact]
    public void A_new_zoom_turns_the_move_to_the_object_targets()
    {
        (Moves.objAniX, Moves.objAniY, Moves.objAniDistance) = (20, 5, 4);
        Moves.doCameraAnimation(90, 90, 10, Vector3.UnitY, 0.5f, pullBack: true);
        RunFrames(33);
        AssertPose(20, 5, 4);
        Assert.Equal((Vector3.UnitY, 1), (Orbit.PivotPosition, endings));
    }
}
