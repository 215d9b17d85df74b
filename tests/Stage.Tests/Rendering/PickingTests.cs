/*
 * Checks that picking names the renderer that shows at a screen point, and that a ray finds the
 * same one. Answers are compared with an independent source: a picture of identity colours, the
 * smallest ray distance, or a known arrangement. Random scenes use fixed seeds, and balls and
 * points take numbers from the same generator, so reordering the calls changes the scene.
 */
namespace Stage.Tests.Rendering;

public class PickingTests : PictureTest
{
    private static readonly Vector2 middle = new(Width / 2, Height / 2);

    [Fact]
    public void Random_picks_agree_with_a_full_identity_picture_also_after_the_canvas_has_drawn() => WithCamera(camera =>
    {
        var random = new Random(7);
        Dictionary<MeshRenderer, Color> colors = [];
        foreach ((int index, MeshRenderer ball) in ManyBalls(random).Index())
        {
            // Three hundred balls need more than one byte: number 299 becomes (43, 1, 0). None is
            // white, which stands for nothing hit.
            colors[ball] = Color.FromBytes(index % 256, index / 256, 0);
        }

        camera.LensShift = new Vector2(9, -4);
        new SceneObject("Panel", new SceneObject("Canvas").Add<CanvasRoot>().Owner).Add<Image>();
        Texture identities = Picking.Picture(camera, renderer => new Identity(colors[renderer]), Color.White);
        // Drawing the scene and its canvas between the identity picture and the picks shows that
        // state left behind by them does not spoil a pick.
        Look();
        Vector2[] points = [.. Enumerable.Range(0, 70).Select(_ => new Vector2(random.Next(Width), random.Next(Height)))];

        MeshRenderer?[] picked = Picking.At(camera, points);

        Assert.Equal(
            points.Select(point => identities.GetPixel((int)point.X, (int)point.Y)),
            picked.Select(renderer => renderer is null ? Color.White : colors[renderer]));
        Assert.Equal(picked, points.Select(point => Picking.At(camera, point)));
        Assert.InRange(picked.Count(renderer => renderer is not null), 30, 69);
    });

    [Fact]
    public void What_a_ray_meets_first_is_what_shows_there() => WithCamera(camera =>
    {
        var random = new Random(8);
        MeshRenderer[] balls = ManyBalls(random);
        Vector2[] points = [.. Enumerable.Range(0, 70).Select(_ => new Vector2(random.Next(Width) + 0.5f, random.Next(Height) + 0.5f))];

        MeshRenderer?[] met = Array.ConvertAll(points, point =>
        {
            Ray sight = camera.ScreenPointToRay(point);
            // MinBy gives null when no ball is met, which is also what a pick returns there.
            return balls.Where(ball => ball.DistanceTo(sight) is not null).MinBy(ball => ball.DistanceTo(sight));
        });

        Assert.Equal(Picking.At(camera, points), met);
        // The box's near face is at z -5.5, 2.5 from the start; the direction's length of 9 must
        // not scale that.
        Assert.Equal(2.5f, Put(Mesh.Box(new Vector3(2, 2, 1)), Red, z: -6).DistanceTo(new Ray(new(0.3f, 0, -3), new(0, 0, -9)))!.Value, 1e-5f);
    });

    [Fact]
    public void Where_the_corners_of_triangles_meet_no_pick_slips_through() => WithCamera(camera =>
    {
        Put(Mesh.Box(new Vector3(50, 50, 1)), Red, z: 9);
        MeshRenderer ball = Ball(Red, z: 6, radius: 1.3f);
        ball.Owner.EulerAngles = new Vector3(10, 20, 30);
        // The ball reaches from z 4.7 to 7.3; the cut at 5.5 leaves corners that face the camera,
        // clear of the outline. A pick that slipped through would return the box behind.
        Vector3[] corners = [.. ball.Mesh!.Positions.Select(ball.Owner.PointToWorld).Where(corner => corner.Z < 5.5f)];

        MeshRenderer?[] met = Picking.At(camera, [.. corners.Select(corner => camera.WorldToScreenPoint(corner).AsVector2())]);

        Assert.True(met.Length > 20);
        Assert.All(met, each => Assert.Same(ball, each));
    });

    [Fact]
    public void A_thread_between_the_middles_of_two_pixels_is_met_where_it_runs() => WithCamera(camera =>
    {
        MeshRenderer thread = Put(Mesh.Box(new Vector3(0.001f, 5, 0.001f)), Red, z: 6);

        // The thread runs along x 80, the border between two columns. A whole-numbered point is
        // judged at the pixel's middle, 80.5, and misses; the 0.3 added below makes the point
        // fractional, and it is taken exactly.
        Assert.Null(Picking.At(camera, middle));
        Assert.Same(thread, Picking.At(camera, camera.WorldToScreenPoint(thread.Owner.Position).AsVector2() + new Vector2(0, 0.3f)));
    });

    [Fact]
    public void A_pick_takes_the_nearest_that_the_camera_shows_and_the_filter_allows() => WithCamera(camera =>
    {
        camera.CullingMask = 1;
        Ball(Red, z: 2, radius: 0.2f).Enabled = false;
        Ball(Red, z: 3, radius: 0.2f).Owner.Layer = 11;
        MeshRenderer faded = Ball(Red.WithAlpha(0.5f), z: 4, radius: 0.2f);
        // Nearer things are passed over in turn: the one at z 2 is off, and the one at z 3 is on a
        // layer outside the mask.
        MeshRenderer solid = Put(Mesh.Box(new Vector3(50, 50, 1)), Red, z: 6);

        Assert.Same(faded, Picking.At(camera, middle));
        Assert.Same(solid, Picking.At(camera, middle, renderer => renderer != faded));
        Assert.Null(Picking.At(camera, new Vector2(-1, 50)));
        Assert.Empty(Picking.At(camera, []));
    });

    [Fact]
    public void A_map_gives_its_texels_unmixed() => WithCamera(camera =>
    {
        Mesh box = Mesh.Box(new Vector3(4, 4, 0.1f));
        Vector2[] places = Array.ConvertAll(box.Positions, point => new Vector2(point.X > 0 ? 1 : 0, 0.5f));
        Put(new Mesh(box.Positions, box.GetTriangles()) { TextureCoordinates = places }, Red, 5);
        var map = new Texture(2, 1, [5, 10, 250, 255, 250, 0, 15, 255]);

        // Columns 78 and 81 lie just beside the seam of the two texels, where smooth filtering
        // would mix them.
        Color[] colors =
            Picking.ColorsAt(camera, [new(78, 50), new(81, 50), new(2, 2)], _ => new Identity(Red, map), Color.Black);

        Assert.Equal([Color.FromBytes(5, 10, 250), Color.FromBytes(250, 0, 15), Color.Black], colors);
    });

    /// <summary>Turned, stretched and mirrored in all ways.</summary>
    private static MeshRenderer[] ManyBalls(Random random)
    {
        // Offsets are -0.5 to 0.5 in x and y but 0 to 1 in z, so centres fall within 3.5 sideways,
        // 2.5 up or down, and z 5 to 8.
        Vector3 Anywhere() => new(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle());
        return
        [
            .. Enumerable.Range(0, 300).Select(index =>
            {
                MeshRenderer ball = Ball(Red, radius: 0.3f);
                ball.Owner.Position = new Vector3(0, 0, 5) + Anywhere() * new Vector3(7, 5, 3);
                ball.Owner.LocalScale = new Vector3(index % 2 == 0 ? 1 : -1, 0.6f, 1.5f);
                ball.Owner.EulerAngles = Anywhere() * 360;
                return ball;
            }),
        ];
    }
}
