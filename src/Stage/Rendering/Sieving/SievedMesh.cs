/*
 * Decides which triangles of a draw item could colour a pixel, and copies those with their
 * vertices into a shared stream. Cover draws a level into the cover map; Sieve tests a level
 * against such a map, first as a whole, then run by run, then triangle by triangle, and stores
 * what is left in two lists. Write reads those lists together with Level, so it needs a finished
 * Sieve and a Start. The Bench is scratch room that Project, Keep and Renumber fill one after the
 * other, so one bench cannot serve two calls at the same time.
 */
using System.Runtime.CompilerServices;
using Bench = Stage.Rendering.SieveMemory.Bench;

namespace Stage.Rendering;

/// <summary>Those triangles of one thing that can colour a pixel, with the vertices that they use numbered anew.</summary>
internal sealed class SievedMesh(DrawItem item, PixelSpace space)
{
    /// <summary>In pixels. The driver rounds corners to less than this.</summary>
    private const float Rounding = 0.01f;

    private readonly PixelSpace space = space;

    /// <summary>
    /// Three entries for each triangle, each an index into used. In turn, used holds indices into
    /// the positions of Level, so the three belong together and are replaced together by Sieve.
    /// Both lists are empty before the first one.
    /// </summary>
    private ReadOnlyMemory<int> corners;
    private ReadOnlyMemory<int> used;

    public DrawItem Item => item;

    /// <summary>The level that was sieved last.</summary>
    public Mesh Level { get; private set; } = item.Mesh;

    public int TriangleCount => corners.Length / 3;

    public int VertexCount => used.Length;

    /// <summary>Where it stands in the stream.</summary>
    public (int Vertex, int Triangle) Start { get; set; }

    /// <summary>How long the edges of its coarse level look at its middle, in pixels.</summary>
    public float Roughness { get; } = space.Magnification * space.Stretch * (item.Mesh.Coarse ?? item.Mesh).EdgeLength
        / MathF.Max(space.Project(item.Mesh.Bounds.Center).Z, 1e-6f);

    /// <summary>
    /// Draws nothing when the level's bounds lie outside the frustum. Otherwise it overwrites the
    /// points and corners in the bench.
    /// </summary>
    public void Cover(CoverMap map, Mesh level, Bench bench)
    {
        if (space.Frustum.MaySee(level.Bounds))
        {
            Project(level, bench);
            map.Draw(space, bench.Points, level.Corners.CopyTo(bench.Corners, 0), level.EdgeLength);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Sieve(CoverMap map, Mesh level, Bench bench, SieveMemory memory)
    {
        // Set before anything else because Renumber takes the number of vertices from it.
        Level = level;
        (bool isProjected, int count) = (false, 0);
        Span<int> triangles = stackalloc int[3 * TriangleRuns.Length];
        // A level that is hidden as a whole gets no runs, so the loop is passed over and both
        // lists end up empty.
        ReadOnlySpan<Bounds> runs = IsHidden(map, level.Bounds) ? [] : level.Runs.Boxes;
        for (int run = 0; run < runs.Length; run++)
        {
            if (IsHidden(map, runs[run]))
            {
                continue;
            }

            // Projecting touches each vertex of the level, so it waits for the first run that is
            // not hidden and is done once for all runs.
            if (!isProjected)
            {
                Project(level, bench);
                isProjected = true;
            }

            Span<int> inRun = level.Corners.CopyTo(triangles, 3 * TriangleRuns.Length * run);
            count += Keep(map, bench.Points, inRun, bench.Corners.AsSpan(count));
        }

        // Renumber rewrites bench.Corners in place, so it must come before the corners are kept;
        // the other way round they would be taken with the mesh's own numbers. With a count of 0
        // the bench may never have been given room for this level, so Renumber is left out.
        used = memory.Keep(count == 0 ? [] : Renumber(bench, count));
        corners = memory.Keep(bench.Corners.AsSpan(0, count));
    }

    /// <summary>Fills its own places of the stream's two lists.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Write(Span<StreamVertex> vertices, Span<int> triangles)
    {
        (Vector3[] positions, uint[] normals) = (Level.Positions, Level.PackedNormals);
        (ulong[]? colors, Vector2[]? places) = (Level.PackedColors, Level.TextureCoordinates);
        ReadOnlySpan<int> sources = used.Span, kept = corners.Span;
        for (int i = 0; i < sources.Length; i++)
        {
            int from = sources[i];
            vertices[Start.Vertex + i] = new(positions[from], normals[from], colors?[from] ?? default, places?[from] ?? default);
        }

        for (int i = 0; i < kept.Length; i++)
        {
            // Kept corners count from this mesh's first vertex, and the stream counts from its
            // own. With Start at vertex 100 and triangle 20, a first corner of 0 is written as 100
            // to place 60.
            triangles[3 * Start.Triangle + i] = Start.Vertex + kept[i];
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Project(Mesh level, Bench bench)
    {
        // Comes before Points is fetched, as an array taken earlier could be too short for this
        // level.
        bench.MakeRoomFor(level);
        Vector3[] positions = level.Positions, points = bench.Points;
        PixelSpace pixels = space;
        for (int i = 0; i < positions.Length; i++)
        {
            points[i] = pixels.Project(positions[i]);
        }
    }

    /// <summary>
    /// True when the box is outside the frustum, or when the map hides the rectangle around its
    /// eight projected corners at the depth of the nearest one. A box with a corner at Z 0 reaches
    /// the near plane and is never looked up in the map.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private bool IsHidden(CoverMap map, in Bounds box)
    {
        if (!space.Frustum.MaySee(box))
        {
            return true;
        }

        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        for (int corner = 0; corner < 8; corner++)
        {
            // The three bits of the number choose Min or Max along x, y and z: corner 5, binary
            // 101, takes Max in x and z and Min in y.
            Vector3 point = space.Project(box.Min + box.Size * new Vector3(corner & 1, corner >> 1 & 1, corner >> 2));
            (min, max) = (Vector3.MinNative(min, point), Vector3.MaxNative(max, point));
        }

        return min.Z > 0 && map.Hides(min.AsVector2(), max.AsVector2(), min.Z);
    }

    /// <summary>
    /// Copies the corners of triangles that may be seen to the front of kept, in their old order,
    /// and returns how many corners that is, always a multiple of three. The span must have room
    /// for all the triangles passed in.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Keep(CoverMap map, Vector3[] points, ReadOnlySpan<int> triangles, Span<int> kept)
    {
        int count = 0;
        for (int i = 0; i < triangles.Length; i += 3)
        {
            (Vector3 a, Vector3 b, Vector3 c) = (points[triangles[i]], points[triangles[i + 1]], points[triangles[i + 2]]);
            Vector3 min = Vector3.MinNative(a, Vector3.MinNative(b, c)), max = Vector3.MaxNative(a, Vector3.MaxNative(b, c));
            bool isCutByNearPlane = min.Z == 0;
            // A triangle with some corners at Z 0 is kept without further tests, since its outline
            // in pixels cannot be relied on; with all three there it is dropped.
            if (isCutByNearPlane ? max.Z > 0 : !space.FacesAway(a, b, c) && MayColour(map, a, b, c, min, max))
            {
                (kept[count], kept[count + 1], kept[count + 2]) = (triangles[i], triangles[i + 1], triangles[i + 2]);
                count += 3;
            }
        }

        return count;
    }

    // A pixel takes the colour of what lies over its centre, and many triangles are too small to lie over any.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool MayColour(CoverMap map, Vector3 a, Vector3 b, Vector3 c, Vector3 min, Vector3 max)
    {
        (float left, float right) = (MathF.Ceiling(min.X - 0.5f - Rounding), MathF.Floor(max.X - 0.5f + Rounding));
        (float bottom, float top) = (MathF.Ceiling(min.Y - 0.5f - Rounding), MathF.Floor(max.Y - 0.5f + Rounding));
        (Vector2 first, Vector2 last) = (new(left, bottom), new(right, top));
        // Pixel p has its centre at p + 0.5. From x 2.6 to 3.4 left is 3 and right is 2, so no
        // centre is covered; up to 3.6 both are 3. A sum of at most 1 means one pixel or two
        // neighbours, which are just first and last, so testing these is exact enough. Anything
        // larger is kept untested.
        return left <= right && bottom <= top && !map.Hides(first, last, min.Z)
            && (right - left + top - bottom > 1 || LiesOver(first, a, b, c) || LiesOver(last, a, b, c));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool LiesOver(Vector2 pixel, Vector3 a, Vector3 b, Vector3 c)
    {
        // Moves the pixel's centre to the origin. Each part of the cross product is then twice the
        // signed area between the centre and one edge, and equal signs mean that it lies inside,
        // whichever way the triangle winds. For (0,0), (1,0), (0,1) and pixel (0,0) the sides are
        // 0, 0.5 and 0.5: on the edge, which the margin lets count.
        Vector3 x = new Vector3(a.X, b.X, c.X) - new Vector3(pixel.X + 0.5f), y = new Vector3(a.Y, b.Y, c.Y) - new Vector3(pixel.Y + 0.5f);
        var sides = Vector3.Cross(x, y);
        var margin = new Vector3(3 * Rounding);
        return Vector3.GreaterThanAll(sides, -margin) || Vector3.LessThanAll(sides, margin);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private ReadOnlySpan<int> Renumber(Bench bench, int cornerCount)
    {
        (int[] numbers, int[] sources, int count) = (bench.Numbers, bench.Used, 0);
        // Minus one marks a vertex that has no new number yet. Numbers left by an earlier mesh
        // would otherwise pass for this one's.
        numbers.AsSpan(0, Level.Positions.Length).Fill(-1);
        foreach (ref int corner in bench.Corners.AsSpan(0, cornerCount))
        {
            // New numbers are given in order of first use: corners 7, 3, 7 become 0, 1, 0, and
            // sources becomes 7, 3.
            if (numbers[corner] < 0)
            {
                (sources[count], numbers[corner]) = (corner, count);
                count++;
            }

            corner = numbers[corner];
        }

        return sources.AsSpan(0, count);
    }
}
