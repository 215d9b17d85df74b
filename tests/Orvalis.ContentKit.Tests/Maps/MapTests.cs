/*
 * Checks how coats of colour are laid on surfaces, using small meshes built here. The first test
 * bakes three coats over a spiral ramp and reads the map back at one point of each triangle, in
 * the fine and in the coarse level. The second passes coats for a thin blade through
 * Specks.TakenOut and asks which colour shows on either face. In both, a later coat covers an
 * earlier one.
 */
using Orvalis.ContentKit.Landmarks;
using Orvalis.ContentKit.Maps;
using Orvalis.ContentKit.Tests.Pack;
using Stage.Rendering;
using Color = Stage.Color;

namespace Orvalis.ContentKit.Tests.Maps;

public sealed class MapTests
{
    private static readonly Color First = Color.FromBytes(200, 20, 20), Second = Color.FromBytes(20, 20, 200);

    // A spiral ramp covers itself when it is seen from above, which is the hard case for laying a surface flat.
    [Fact]
    public void Every_point_of_both_levels_finds_its_own_region_in_the_map()
    {
        using var folder = new ScratchFolder();
        var atlas = new Atlas("Hip", [("ramp", "ramp", () => new Levels(Ramp(240), Ramp(60)))], new ShapeCache(folder.Path));
        Region lower = Region.OfBalls([new Vector4(25, 2, 0, 9)]), over = Region.OfBalls([new Vector4(25, 2, 8, 5)]);
        // After half a turn the ramp is 20 * 0.5 = 10 high at x = -25, so this ball lies on the
        // surface. It faces down while the ramp faces up, so it must leave no colour, and the
        // expected colours below don't count it.
        Region behind = Region.OfBalls([new Vector4(-25, 10, 0, 8)]).Facing(-Vector3.UnitY);
        Texture map = Texture.TryDecode(MapBaker.Bake(
            atlas, [new Coat("ramp", lower, First), new Coat("ramp", over, Second), new Coat("ramp", behind, Second)]))!;

        foreach (ShapeMesh level in (ShapeMesh[])[atlas.SheetOf("ramp").Levels.Fine, atlas.SheetOf("ramp").Levels.Coarse])
        {
            HashSet<Color> met = [];
            foreach (Vertex[] corners in level.Indices.Chunk(3)
                .Select(triangle => Array.ConvertAll(triangle, at => level.Vertices[at])))
            {
                // The weights come to 0.35, 0.35 and 0.3, which puts the point well inside the
                // triangle and away from its edges.
                Vertex point = Vertex.Lerp(Vertex.Lerp(corners[0], corners[1], 0.5f), corners[2], 0.3f);
                (float inLower, float inOver) =
                    (lower.DepthAt(point.Position, point.Normal), over.DepthAt(point.Position, point.Normal));
                // Across counts rows from the bottom and GetPixel from the top, hence the turn: in
                // a map 512 high, row 0 is read at 511. Alpha is set to 1 so that only the colour
                // is compared.
                Color found = map.GetPixel((int)point.Across.X, map.Height - 1 - (int)point.Across.Y).WithAlpha(1);
                // Points within 1.2 of either border are left out, as one pixel there can fall on
                // the wrong side.
                if (MathF.Min(MathF.Abs(inLower), MathF.Abs(inOver)) > 1.2f)
                {
                    Assert.Equal(inOver > 0 ? Second : inLower > 0 ? First : Color.Black, found);
                    met.Add(found);
                }
            }

            // First, Second and black must each have been met, or the skipping above could hide a
            // colour that is never tested.
            Assert.Equal(3, met.Count);
        }
    }

    [Fact]
    public void A_landmark_that_comes_through_a_thin_blade_leaves_no_speck_there_and_keeps_its_other_places()
    {
        using var folder = new ScratchFolder();
        var atlas = new Atlas("Hip", [("blade", "blade", () => new Levels(Blade(), Blade()))], new ShapeCache(folder.Path));
        // The depth is a radius less the level distance from x, with one radius for the upper face
        // and another for the lower. A negative radius keeps the disc off that face altogether.
        Region Disc(float x, float above, float below) => new(new Bounds(new(-30, 0, -30), new(30, 1, 30)), (point, _) =>
            (point.Y > 0.5f ? above : below) - Vector2.Distance(new(point.X, point.Z), new(x, 0)));

        // The second disc is 27 wide in radius above and only 2.4 below, which is the speck to be
        // removed. The third exists only below, with radius 4, and must stay.
        Coat[] coats = [.. Specks.TakenOut(atlas, [new Coat("blade", Disc(0, 25, 25), Second),
            new Coat("blade", Disc(0, 27, 2.4f), First), new Coat("blade", Disc(20, -9, 4), First)])];

        Color? ShownAt(float x, float y) => Array.FindLast(coats, coat =>
            coat.Region.DepthAt(new(x, y, 0), y > 0 ? Vector3.UnitY : -Vector3.UnitY) > 0)?.Colour;
        // Above at 0 the second disc shows; below at 0 its speck is gone and the first disc shows
        // through; below at 20 the third disc is kept.
        Assert.Equal((First, Second, First), (ShownAt(0, 1), ShownAt(0, 0), ShownAt(20, 0)));
    }

    /// <summary>A square of 60 mm with an upper and a lower face, 1 mm apart.</summary>
    private static ShapeMesh Blade()
    {
        Vertex[] vertices = [.. from y in (int[])[0, 1] from x in (int[])[-30, 30] from z in (int[])[-30, 30]
                                select new Vertex { Position = new(x, y, z) }];
        // The two faces share no vertices and are wound opposite ways, so the computed normals
        // point straight down for the first four vertices and straight up for the others.
        var blade = new ShapeMesh(vertices, [0, 2, 1, 1, 2, 3, 4, 5, 6, 6, 5, 7]);
        blade.ComputeNormals();
        return blade;
    }

    /// <summary>Two turns, 20 mm apart, facing up.</summary>
    private static ShapeMesh Ramp(int steps)
    {
        const int Lanes = 6;
        // Vertices run step by step with six lanes each, at radii 18 to 33. As turns goes from 0
        // to 2, the ramp climbs to 40.
        Vertex[] vertices =
        [
            .. from step in Enumerable.Range(0, steps + 1)
               from lane in Enumerable.Range(0, Lanes)
               let turns = 2f * step / steps
               let radius = 18 + 3 * lane
               select new Vertex { Position =
                   new(radius * MathF.Cos(MathF.Tau * turns), 20 * turns, radius * MathF.Sin(MathF.Tau * turns)) },
        ];
        // The indices depend on that order: step 1, lane 2 is vertex 8, and 8 + 6 = 14 is the same
        // lane one step on.
        var ramp = new ShapeMesh(vertices,
        [
            .. from step in Enumerable.Range(0, steps)
               from lane in Enumerable.Range(0, Lanes - 1)
               let at = step * Lanes + lane
               from corner in (int[])[at, at + Lanes, at + 1, at + 1, at + Lanes, at + Lanes + 1]
               select corner,
        ]);
        ramp.ComputeNormals();
        return ramp;
    }
}
