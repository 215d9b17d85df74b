namespace Orvalis.Tests.Input;

public sealed class CameraTests : InputTest
{
    [Theory]
    [InlineData("+Left", 0, 0, 11)]
    [InlineData("+Left; wait 4; -Left", -10, 0, 11)]
    [InlineData("+Up; wait 2; -Up", 0, -5, 11)]
    [InlineData("+Equal; wait 10; -Equal", 0, 0, 10.85f)]
    [InlineData("wheel 1", 0, 0, 8.975f)]
    [InlineData("wheel 6", 0, 0, 3.555f)]
    [InlineData("wheel -50", 0, 0, 12.5f)]
    [InlineData("mouse 1024,768; wheel 500", 0, 0, -1.5f)]
    [InlineData("mouse 2100,700; wheel 1", 0, 0, 11)]
    [InlineData("+L; mouse 1040,680; -L", 20, 10, 11)]
    [InlineData("f0 100,100; f0 140,80; lift 0", 20, 10, 11)]
    [InlineData("pen 100,100; pen 140,80; lift 0", 10, 5, 11)]
    [InlineData("+L; mouse 1800,700; -L", 40, 0, 11)]
    public void Gestures_move_the_camera_by_known_amounts(string frames, float yaw, float pitch, float distance)
    {
        Play(frames);
        AssertPose(yaw, pitch, distance);
    }

    [Theory]
    [InlineData("Digit1", 0, 0, -11)]
    [InlineData("Digit2", 0, 0, 11)]
    [InlineData("Digit3", -11, 0, 0)]
    [InlineData("Digit4", 11, 0, 0)]
    [InlineData("Digit5", 0, 11, 0)]
    [InlineData("Digit6", 0, -11, 0)]
    public void The_digits_show_the_six_sides(string key, float x, float y, float z)
    {
        Play($"+{key}; -{key}; wait 62");
        AssertNear(new Vector3(x, y, z), Orbit.Owner.Position);
        AssertNear(-new Vector3(x, y, z) / 11, Orbit.Owner.Forward);
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 1.5f)]
    [InlineData(0, 0, -1, 0, 2.5f)]
    [InlineData(0, 4.15f, 0, 0, 1.2f)]
    [InlineData(0, 2, 0, 90, 6.75f)]
    [InlineData(0, 2, 0, -90, 2.75f)]
    [InlineData(7.5f, 0, 0, 0, 10)]
    public void The_camera_passes_the_pivot_only_to_the_far_side_of_the_body(float x, float y, float z, float pitch, float reach)
    {
        Orbit.UpdateCamera(-100, new Vector3(x, y, z), 0, pitch);
        Assert.Equal(-reach, Orbit.DistanceFromPivot, 1e-3f);
    }

    [Theory]
    [InlineData(5, 0.01f)]
    [InlineData(5.01f, 0.1f)]
    [InlineData(10, 0.1f)]
    [InlineData(10.01f, 0.25f)]
    public void The_near_plane_follows_the_distance(float distance, float near)
    {
        Orbit.UpdateCamera(distance);
        RunFrames();
        Assert.Equal(near, Orbit.mainCamera.Near);
    }

    [Fact]
    public void Zooming_keeps_the_point_under_the_pointer_also_on_a_turned_rig()
    {
        Orbit.SetParentRotation(new Vector3(0, 270, 272));
        Orbit.UpdateCamera(9, new Vector3(0.5f, 1, 0), 40, 20);
        Vector3 point = Orbit.mainCamera.ScreenToWorldPoint(new Vector3(1500, 1200, 9));
        Play("mouse 1500,1200; wheel 3; wheel 3");
        AssertNear(new Vector3(1500, 1200, 3.268f), Orbit.mainCamera.WorldToScreenPoint(point), 0.02f);
    }

    [Theory]
    [InlineData("+Space; +L; mouse 1100,650; -L", 0, 3)]
    [InlineData("+RM; mouse 1100,650; -RM", 0, 3)]
    [InlineData("+RM; mouse 1100,650; -RM", 3.8f, 1)]
    public void A_panned_body_follows_the_pointer_also_close_to_the_head(string frames, float height, float distance)
    {
        var place = new Vector3(0, height, 0);
        Orbit.UpdateCamera(distance, place, 30, 10);
        Play(frames);
        AssertPose(30, 10, distance);
        AssertNear(new Vector3(1124, 718, distance), Orbit.mainCamera.WorldToScreenPoint(place), 0.5f);
    }

    [Fact]
    public void Limits_compare_the_angle_as_it_is_given()
    {
        Assert.Equal("", Orbit.GetLimitRotationString());
        Orbit.LimitRotation(true, -75, 75, -75, 75);
        Orbit.UpdateCamera(100, Vector3.Zero, 350, -10);
        AssertPose(75, -10, 12.5f);

        Orbit.LimitRotation(true, 0, 0, -20.5f, 30);
        Orbit.UpdateCamera(5, Vector3.Zero, 350, -80);
        AssertPose(350, -20.5f, 5);
        Assert.Equal("{0||limitcamera|0|0|-20.5|30}", Orbit.GetLimitRotationString());
    }

    [Fact]
    public void The_rig_turns_the_long_way_in_one_second()
    {
        Orbit.SetParentRotation(new Vector3(0, 350, 0));
        Orbit.AnimateParentRotation(new Vector3(0, 10, 0));
        RunFrames(30);
        Assert.Equal(180, Orbit.GetParentRotation().Y, 0.01f);
        RunFrames(32);
        Assert.Equal(10, Orbit.GetParentRotation().Y, 0.01f);
    }

    [Theory]
    [InlineData(1280, 800)]
    [InlineData(3440, 1440)]
    [InlineData(900, 1200)]
    [InlineData(1000, 1001)]
    [InlineData(390, 844)]
    [InlineData(300, 1400)]
    public void The_whole_body_stays_in_the_window_whatever_its_shape(int width, int height)
    {
        string home = Orbit.GetCameraString()["{0|1|cameraMove|".Length..^1];
        void AssertFramed()
        {
            RunFrames();
            Vector3 corner = Orbit.mainCamera.WorldToScreenPoint(new Vector3(1.9f, 4.375f, 0));

            // A narrow window keeps a margin, for the views that stand closer than this one.
            float least = Screen.Width < Screen.Height / 2 ? 0.8f : 0.9f;
            Assert.InRange(MathF.Max(corner.X / Screen.Width, corner.Y / Screen.Height), least, 1);
        }

        Screen.Resize(width, height);
        AssertFramed();
        Moves.cameraMove(home + "|0");
        AssertFramed();
        Screen.Resize(1920, 1080);
        AssertFramed();
    }

    [Fact]
    public void At_rest_a_frame_allocates_and_redraws_nothing()
    {
        Play("+L; mouse 1040,680; -L; wheel 1; wait 100");
        RedrawWitness witness = Start<RedrawWitness>();
        RunFrames();
        witness.Requests = 0;
        long before = GC.GetAllocatedBytesForCurrentThread();
        RunFrames(1000);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 8000);
        Assert.Equal(0, witness.Requests);

        Play("wheel 1");
        Assert.Equal(1, witness.Requests);
    }

    [Fact]
    public void A_line_meets_the_capsule_at_its_walls_and_round_ends()
    {
        var capsule = KestruneCapsule.Upright(1.5f, 3.25f);
        Vector3[] Cross(Vector3 origin, Vector3 direction) =>
        [
            KestruneCapsuleMath.IntersectRayCapsule(
                new(origin, direction), capsule, out var p1, out var p2, out var n1, out var n2),
            p1, p2, n1, n2,
        ];

        Vector3 x = Vector3.UnitX, y = Vector3.UnitY;
        Assert.Equal([1.5f * x, -1.5f * x, 1.5f * x, -x, x], Cross(default, 2 * x));
        Assert.Equal([-4.75f * y, -4.75f * y, 4.75f * y, -y, y], Cross(default, y));
        Assert.Equal(new Vector3(0, 0, 1.5f), Cross(new Vector3(-4, 0, 1.5f), x)[0]);
        Assert.Equal(new Vector3[5], Cross(5 * y, x));
        Assert.Equal(new Vector3[5], Cross(2 * x, y));
    }

    private sealed class RedrawWitness : Component
    {
        public int Requests { get; set; }

        protected override void OnAfterUpdate() => Requests += Redraw.SceneChanged ? 1 : 0;
    }
}
