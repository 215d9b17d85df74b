/*
 * Turns a found room plane into a coloured grid mesh and answers ray hits against it. Build
 * converts the plane to world space, picks the next colour, and attaches the component to the
 * object that carries the mesh. The same converted plane serves both the drawing and Hit, so the
 * two agree. The grid texture is drawn once and shared by all planes, while each material has its
 * own tint.
 */
using Stage.Tracking;

namespace Orvalis.AR;

/// <summary>Shows a surface that was found as a grid that fades towards its edge. A surface never changes its shape.</summary>
public sealed class KestruneTrackedPlaneVisualizer(RoomPlane plane) : Component
{
    private const float Feather = 0.2f, CellsInAUnit = 3;

    private static readonly Color[] k_PlaneColors =
    [
        new(1, 1, 1), new(0.956f, 0.262f, 0.211f), new(0.913f, 0.117f, 0.388f), new(0.611f, 0.152f, 0.654f),
        new(0.403f, 0.227f, 0.717f), new(0.247f, 0.317f, 0.709f), new(0.129f, 0.588f, 0.952f), new(0.011f, 0.662f, 0.956f),
        new(0, 0.737f, 0.831f), new(0, 0.588f, 0.533f), new(0.298f, 0.686f, 0.313f), new(0.545f, 0.764f, 0.29f),
        new(0.803f, 0.862f, 0.223f), new(1, 0.921f, 0.231f), new(1, 0.756f, 0.027f),
    ];

    private static int s_PlaneCount;

    /// <summary>
    /// Clearing the world restarts the colours at white. Within one world they repeat after fifteen
    /// planes.
    /// </summary>
    static KestruneTrackedPlaneVisualizer() => World.Cleared += () => s_PlaneCount = 0;

    private static Texture Grid => field ??= DrawCell(32);

    public static KestruneTrackedPlaneVisualizer Build(SceneObject parent, RoomPlane found, SceneObject arRoot)
    {
        var plane = new RoomPlane(arRoot.PointToWorld(found.Centre), [.. found.Boundary.Select(arRoot.PointToWorld)]);
        Color color = k_PlaneColors[s_PlaneCount++ % k_PlaneColors.Length];
        MeshRenderer display = parent.AddGuide("Plane", MeshOf(plane, Random.Shared.NextSingle() * 360), color);
        display.SharedMaterial.Texture = Grid;
        display.SharedMaterial.RenderQueue = Shader.BlendedQueue - 1;
        return display.Owner.Add(new KestruneTrackedPlaneVisualizer(plane));
    }

    /// <summary>The boundary, clear, and then the inner polygon, opaque.</summary>
    public static Mesh MeshOf(RoomPlane plane, float gridDegrees)
    {
        // Moves a boundary point towards the centre by 0.2 units, but by no more than a fifth of
        // its distance. At distance 2 the share is 0.1, which is 0.2 units; at distance 0.5 it is
        // capped at 0.2, which is 0.1 units, so small planes keep an opaque middle.
        Vector3 Inner(Vector3 point) =>
            Vector3.Lerp(point, plane.Centre, MathF.Min(Feather / Vector3.Distance(point, plane.Centre), Feather));
        int n = plane.Boundary.Count;
        Vector3[] positions = [.. plane.Boundary, .. plane.Boundary.Select(Inner)];
        // Indices below n are the boundary, those from n on the inner polygon. For n = 4 the fan
        // is 4, 5, 6 and 4, 6, 7, and the first edge of the rim gives 0, 1, 4 and 4, 1, 5. The fan
        // relies on a convex outline, and the modulo joins the last edge to the first.
        int[] triangles =
        [
            .. Enumerable.Range(0, n - 2).SelectMany(i => new[] { n, n + i + 1, n + i + 2 }),
            .. Enumerable.Range(0, n).SelectMany(i => new[] { i, (i + 1) % n, n + i, n + i, (i + 1) % n, n + (i + 1) % n }),
        ];
        var toGrid = Matrix3x2.CreateRotation(float.DegreesToRadians(gridDegrees)) * CellsInAUnit;
        return new Mesh(positions, triangles)
        {
            Colors = [.. positions.Select((_, index) => new Vector4(Vector3.One, index < n ? 0 : 1))],
            TextureCoordinates = [.. positions.Select(point => Vector2.Transform(new Vector2(point.X, point.Z), toGrid))],
        };
    }

    public Vector3? Hit(Ray ray, float reach) => plane.Hit(ray, reach);

    private static Texture DrawCell(int side)
    {
        byte[] pixels = new byte[4 * side * side];
        Array.Fill(pixels, byte.MaxValue);
        for (int pixel = 0; pixel < side * side; pixel++)
        {
            // The first two columns and rows are the more opaque lines of the cell. The pixels
            // stay white so that the material's colour tints them.
            pixels[4 * pixel + 3] = (byte)(pixel % side < 2 || pixel / side < 2 ? 170 : 30);
        }

        return new Texture(side, side, pixels);
    }
}
