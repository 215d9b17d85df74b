/*
 * Measures the meshes made from the shapes of a SmallBody against volumes, areas and positions
 * worked out by hand from the figures in its tables. One body and its cache serve the whole class
 * through the Shared fixture, so a test must not change that body; the furrow test, which edits
 * tables, makes its own. Two tests pass by the tables and feed SurfaceNets and LabelAnchor
 * directly.
 */
using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Tests.Body;

public sealed class ShapeTests(ShapeTests.Shared shared) : IClassFixture<ShapeTests.Shared>
{
    /// <summary>
    /// Volume of a ball of radius 1. Times three half axes it gives an ellipsoid: Top is half of
    /// one with 20, 30 and 20, because its seed and that of Bottom lie equally far from the middle
    /// of the lump.
    /// </summary>
    private const double Ball = 4 * Math.PI / 3;

    private readonly SmallBody body = shared.Body;

    [Theory]
    [InlineData("Ball, L", Ball * (20 * 20 * 20 - 10 * 10 * 10), 0.01)]
    [InlineData("Ball, R", Ball * (20 * 20 * 20 - 10 * 10 * 10), 0.01)]
    [InlineData("Top", Ball * 20 * 30 * 20 / 2, 0.02)]
    [InlineData("Pipe", Math.PI * 5 * 5 * 100, 0.04)]
    [InlineData("Plate", 40 * 50 * 4, 0.06)]
    public void Every_kind_of_shape_is_closed_and_has_the_volume_of_its_figures(string name, double volume, double slack)
    {
        ShapeMesh mesh = body.MeshOf(name);

        Assert.Equal(0, mesh.OpenEdges());
        Assert.InRange(mesh.Volume() / volume, 1 - slack, 1 + slack);
    }

    [Fact]
    public void A_cut_through_a_hollow_shape_is_closed_and_leaves_the_hollow_open()
    {
        ShapeMesh half = body.MeshOf("Ball, L", inExtraScene: true);
        // Triangles of the cut face are known by a paint weight of 1 at their first corner.
        // Together they should form a ring of radii 20 and 10, about 942 square millimetres; a
        // hollow closed over would give about 1257.
        double faceArea = Enumerable.Range(0, half.TriangleCount).Where(t => half.Vertices[half.Indices[3 * t]].Paint.W == 1)
            .Select(half.Corners).Sum(t => Vector3.Cross(t.B - t.A, t.C - t.A).Length() / 2);

        Assert.Equal(0, half.OpenEdges());
        Assert.InRange(faceArea / (Math.PI * (20 * 20 - 10 * 10)), 0.98, 1.02);
    }

    [Fact]
    public void A_surface_is_found_whole_where_its_field_says_that_it_is_far()
    {
        // One millimetre outside the ball this field answers 20, so a mesher that skipped space on
        // that figure alone would leave holes.
        ShapeMesh ball = SurfaceNets.Mesh(new SteepBall(), new Bounds(new Vector3(-20), new Vector3(20)), 1);

        Assert.Equal(0, ball.OpenEdges());
        Assert.InRange(ball.Volume() / (Ball * 20 * 20 * 20), 0.99, 1.01);
    }

    /// <summary>The middle of this muscle's box lies at the edge of its belly.</summary>
    [Fact]
    public void A_label_points_at_the_belly_of_a_muscle_with_a_long_tendon()
    {
        (int X, int Y)[] squares =
        [
            .. Enumerable.Range(0, 100).Select(square => (square % 10, square / 10)),
            .. Enumerable.Range(10, 20).Select(x => (x, 9)),
        ];
        // The belly covers 10 by 10 and the tendon is a strip one high from x 10 to 30. The box
        // thus has its middle at (15, 5), where there is no triangle.
        Vertex[] vertices = [.. squares.SelectMany(square => new (int X, int Y)[] { (0, 0), (1, 0), (1, 1), (0, 0), (1, 1), (0, 1) }
            .Select(corner => new Vertex { Position = new Vector3(square.X + corner.X, square.Y + corner.Y, 0), Normal = Vector3.UnitZ }))];

        Vector3 anchor = LabelAnchor.Of(new ShapeMesh(vertices, [.. Enumerable.Range(0, vertices.Length)]));

        Assert.InRange(anchor.X, 4, 8);
        Assert.InRange(anchor.Y, 3, 8);
    }

    [Fact]
    public void The_regions_of_a_skin_together_are_the_whole_skin()
    {
        // Single regions are open, but their signed volumes add up to that of the closed skin if
        // the borders match. The front and back seeds at z 50 and -50 put their border at z 0, and
        // the paint at the crown reaches the upper region alone.
        ShapeMesh[] regions = [body.MeshOf("Upper skin"), body.MeshOf("Front skin"), body.MeshOf("Back skin")];

        Assert.InRange(ShapeMesh.Join(regions).Volume() / (Ball * 100 * 150 * 60), 0.99, 1.01);
        Assert.InRange(regions[1].MeasureBounds().Min.Z, -0.1, 0.1);
        Assert.Equal([true, false, false], regions.Select(region => region.Vertices.Any(vertex => vertex.Paint.W > 0.99f)));
    }

    [Theory]
    [InlineData(false, "Top")]
    [InlineData(true, "Bottom")]
    public void The_banks_of_a_furrow_go_with_their_own_ridges_where_the_mass_says_so(bool followsFurrows, string owner)
    {
        using var furrowed = new SmallBody();
        const string Egg = "-50 900 0 20 30 20 0 0 0";
        // Must come before the egg row is appended, because Change replaces all occurrences and
        // would cut the furrow into the egg too.
        furrowed.Change("body.tsv", Egg, $"{Egg};- -50 908 8 30 1 17 33 0 0");
        furrowed.Change("body.tsv", "-50 920 0", "-50 920 0;-50 905 0");
        furrowed.Change("body.tsv", "-50 880 0", "-50 880 0;-50 895 0");
        File.AppendAllText(furrowed.Folder["body.tsv"], $"\negg\tEgg\tdigestive\tboth\tmid\tsolid\t\t.1\t1\t.05\t\t\t\t{Egg}\n");
        File.AppendAllText(furrowed.Folder["sculpt.tsv"], followsFurrows ? "\nlump\tfurrows\t2\t\tegg\n" : "");

        // Above the middle between both seeds, but under the slanting furrow.
        var underTheFurrow = new Vector3(-50, 901, 5);

        // By distance to the seeds the border is at y 900, so the point at 901 belongs to Top.
        // With the furrows stroke the border follows the furrow above the point, and Bottom owns
        // it. A negative distance means inside.
        Assert.Equal([owner], new[] { "Top", "Bottom" }.Where(name =>
        {
            int guess = 0;
            return new SurfaceIndex(furrowed.MeshOf(name)).SignedDistance(underTheFurrow, ref guess) < 0;
        }));
    }

    /// <summary>
    /// The table takes Thorn to z 66, but at its height the skin lies at z 60.
    /// </summary>
    [Fact]
    public void What_would_pierce_the_skin_ends_just_under_it() => Assert.InRange(body.MeshOf("Thorn").MeasureBounds().Max.Z, 58.5, 59.6);

    [Fact]
    public void Fibres_run_from_origin_to_insertion_and_end_in_tendon()
    {
        Vertex[] vertices = body.MeshOf("Flesh").Vertices;
        Vertex[] meridian = [.. vertices.Where(v => v.Position is { X: > 4, Y: > 930 and < 990 }
            && MathF.Abs(v.Position.Z) < 0.15f * v.Position.X)];

        Assert.All(vertices, vertex => Assert.Equal((vertex.Position.Y - 920) / 80, vertex.Along, 0.02f));
        // Tendon starts at 80 % of the line of pull; the vertices from 0.7 to 0.9 are left out as
        // the transition.
        Assert.All(vertices.Where(v => v.Along is < 0.7f or > 0.9f),
            vertex => Assert.Equal(vertex.Along > 0.8f ? 1 : 0, vertex.Tendon, 0.05f));
        Assert.True(meridian.Length > 2);
        Assert.All(meridian, vertex => Assert.InRange(Vector2.Distance(vertex.Across, meridian[0].Across), 0, 2.5));
    }

    [Fact]
    public void Triangles_are_ordered_so_that_most_vertices_are_still_in_the_cache()
    {
        ShapeMesh mesh = body.MeshOf("Ball, L");
        // A first-in, first-out cache of 32 places, filled with -1, which matches no index.
        var cache = new Queue<int>(Enumerable.Repeat(-1, 32));
        int misses = 0;
        // Where is evaluated lazily, so each test sees the queue as the loop body left it.
        // Collecting the indices first would count nearly all as misses.
        foreach (int vertex in mesh.Indices.Where(vertex => !cache.Contains(vertex)))
        {
            cache.Dequeue();
            cache.Enqueue(vertex);
            misses++;
        }

        // A closed mesh has about half as many vertices as triangles, so 0.5 means that each
        // vertex was loaded once.
        Assert.InRange((double)misses / mesh.TriangleCount, 0.5, 0.72);
    }

    public sealed class Shared : IDisposable
    {
        internal SmallBody Body { get; } = new();

        public void Dispose() => Body.Dispose();
    }

    /// <summary>Twenty times as steep as a true distance.</summary>
    private sealed class SteepBall : Field
    {
        public override Vector256<float> At(in Lanes points) => (Vector256.Sqrt(points.LengthSquared()) - Lanes.All(20)) * 20;

        public override Field Near(Vector3 centre, float radius) => this;
    }
}
