/*
 * Draws meshes in the flat colours that a given function assigns to their renderers, so that a
 * pixel read back tells what lies there. The constructor fixes the lens and the candidates with
 * their boxes; the function, the transforms and the ages are asked for at each drawing. Single
 * points and the whole screen share one path: Draw makes a target, runs a callback and reads the
 * bytes back, while the callback has DrawPixels fill one viewport at a time, mesh by mesh.
 */
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>
/// Draws what a camera sees in flat, exact colours: no light, no blending, no antialiasing, the full level of detail.
/// </summary>
internal sealed class IdentityPass
{
    private readonly Lens lens;
    private readonly Func<MeshRenderer, Identity?> identityOf;
    private readonly (MeshRenderer Renderer, Bounds Bounds)[] candidates;

    public IdentityPass(Camera camera, Func<MeshRenderer, Identity?> identityOf)
    {
        GpuObject.Tidy();
        lens = Lens.Of(camera, Screen.Width, Screen.Height);
        this.identityOf = identityOf;
        // Listed once: a thing that moves afterwards is still culled by its old box, and new
        // things are not met.
        candidates = [.. DrawnBy(camera)];
    }

    /// <summary>All that can be met in its picture, with the boxes around them.</summary>
    public static IEnumerable<(MeshRenderer Renderer, Bounds Bounds)> DrawnBy(Camera camera) =>
        MeshRenderer.Showing(camera.CullingMask).Where(renderer => renderer.SharedMaterial.Shader.Stencil != StencilRule.WriteOnly)
            .Select(renderer => (renderer, renderer.Bounds));

    /// <summary>Blows the square around each point up to a viewport of its own, which leaves out nearly every triangle.</summary>
    public Color[] AtPoints(IReadOnlyList<Vector2> points, Color background)
    {
        // Each point gets one pixel in rows of 64: point 129 lands in column 1 of row 2. The extra
        // row holds the remainder and keeps the height above zero without points.
        const int RowLength = 64;
        byte[] pixels = Draw(RowLength, points.Count / RowLength + 1, background, () =>
        {
            for (int i = 0; i < points.Count; i++)
            {
                Rect square = Lens.PixelAround(points[i]);
                // A point off the screen draws nothing, but its pixel keeps the background, so
                // results stay in step with the points.
                if (lens.Area.Contains(square.Center))
                {
                    DrawPixels(square, new Rect(i % RowLength, i / RowLength, 1, 1));
                }
            }
        });
        return [.. pixels.Chunk(4).Take(points.Count).Select(pixel => Color.FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]))];
    }

    public Texture WholeScreen(Color background) => Texture.FromBottomUp(
        Screen.Width, Screen.Height, Draw(Screen.Width, Screen.Height, background, () => DrawPixels(lens.Area, lens.Area)));

    private static byte[] Draw(int width, int height, Color background, Action draw)
    {
        using var colors = GpuTexture.ForColors(width, height);
        using var depths = GpuTexture.ForDepths(width, height);
        using var target = new DrawTarget(colors, depths);
        target.Clear(VectorOf(background), withDepths: true);
        Gpu.GL.Enable(EnableCap.DepthTest);
        draw();
        // Must be read before the target and its textures are disposed of on return.
        return target.Read();
    }

    private static Vector4 VectorOf(Color color) => new(color.R, color.G, color.B, color.A);

    private void DrawPixels(Rect pixels, Rect viewport)
    {
        GpuState.SetViewport(viewport);
        Matrix4x4 worldToClip = lens.View * lens.ProjectionOnto(pixels);
        var frustum = new Frustum(worldToClip);

        // Where two surfaces coincide, the one that the picture shows must win: that is the younger.
        IEnumerable<MeshRenderer> near = candidates.Where(found => frustum.MaySee(found.Bounds)).Select(found => found.Renderer);
        // The younger has the greater Age and so comes last, which wins only if equal depths pass
        // the depth test.
        foreach (MeshRenderer renderer in near.OrderBy(renderer => renderer.Age))
        {
            // Without an identity a thing is left out altogether and hides nothing behind it.
            if (identityOf(renderer) is { } identity)
            {
                DrawMesh(renderer, identity, worldToClip, isCropped: pixels != lens.Area);
            }
        }
    }

    private static void DrawMesh(MeshRenderer renderer, Identity identity, in Matrix4x4 worldToClip, bool isCropped)
    {
        Mesh mesh = renderer.Mesh!;
        Matrix4x4 world = renderer.Owner.LocalToWorld;
        Texture? map = mesh.TextureCoordinates is null ? null : identity.Map;
        GpuProgram program = SurfacePainter.ProgramFor(SurfaceFeatures.Identity | (map is null ? 0 : SurfaceFeatures.Regions));
        program.Use();
        program.Set("toClip", world * worldToClip);
        program.Set("baseColor", VectorOf(identity.Color));
        if (map is not null)
        {
            program.SetTexture("regionMap", 0, map.OnGpu(exact: true).Id);
        }

        // A mirroring transform turns the winding round, which would swap front and back faces.
        GpuState.ChooseFaces(renderer.SharedMaterial.Shader, isMirrored: world.GetDeterminant() < 0);
        // Made from the mesh's own space to clip space, so the runs can be tested without
        // transforming their boxes.
        var frustum = new Frustum(world * worldToClip);
        foreach ((int first, int count) in isCropped ? mesh.Runs.Within(frustum) : [(0, mesh.TriangleCount)])
        {
            mesh.OnGpu().Slice(first, count).Draw();
        }
    }
}
