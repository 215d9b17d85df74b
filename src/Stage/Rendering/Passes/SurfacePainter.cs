using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>Draws meshes into the target that has been begun, telling the driver only what differs from mesh to mesh.</summary>
/// <param name="scale">Pixels of the target for each one of the lens.</param>
/// <param name="passFeatures">What all meshes of this pass have in common.</param>
internal sealed class SurfacePainter(
    CameraSetup setup, float scale, SurfaceFeatures passFeatures, GpuTexture? nearestDepths = null)
{
    private const int MostInOneCall = 512;
    private const uint DrawnMark = Shader.HighestOnceStencil + 1;

    private readonly Matrix4x4 worldToClip = setup.Lens.View * setup.Lens.Projection;
    private readonly List<MeshRange> gathered = [];
    private DrawItem? last;
    private SurfaceFeatures lastFeatures;
    private GpuProgram? program;
    private Matrix4x4? world;
    private Shader? shader;

    static SurfacePainter() => Gpu.Closing += () => Programs.Clear();

    [field: ThreadStatic]
    private static Dictionary<SurfaceFeatures, GpuProgram> Programs => field ??= [];

    public static void DeletePrograms()
    {
        Programs.Clear();
        GpuProgram.DeleteAll();
    }

    public static GpuProgram ProgramFor(SurfaceFeatures features)
    {
        if (!Programs.TryGetValue(features, out GpuProgram? found))
        {
            string switches = features.ToString().Replace(",", "").ToUpperInvariant();
            Programs[features] = found = GpuProgram.Get("surface.vert", "surface.frag", switches);
        }

        return found;
    }

    public static SurfaceFeatures FeaturesOf(DrawItem item, Mesh mesh, SurfaceFeatures passFeatures)
    {
        bool isLit = passFeatures.HasFlag(SurfaceFeatures.Lit);
        bool hasPlaces = mesh.TextureCoordinates is not null;
        return passFeatures
            | (item.Shader.Shading == Shading.Glass ? SurfaceFeatures.Glass : 0)
            | (isLit && item.Shader.ShowsBackFaces ? SurfaceFeatures.TwoSided : 0)
            | (mesh.PackedColors is not null ? SurfaceFeatures.Colors : 0)
            | (hasPlaces && item.Look.Texture is not null ? SurfaceFeatures.Texture : 0)
            | (hasPlaces && isLit && item.Look.Regions is not null ? SurfaceFeatures.Regions : 0)
            | (hasPlaces && isLit && item.Look.Finish.Z > 0 ? SurfaceFeatures.Fibres : 0);
    }

    /// <summary>Meshes that need the same settings are gathered into one call: end with <see cref="Flush"/>.</summary>
    public void Draw(DrawItem item, Mesh mesh, MeshRange range)
    {
        if (range.TriangleCount == 0)
        {
            return;
        }

        bool joins = gathered.Count is > 0 and < MostInOneCall && gathered[0].Buffers == range.Buffers
            && item.Look == last!.Look && item.Shader == last.Shader && item.World == last.World
            && FeaturesOf(item, mesh, passFeatures) == lastFeatures;
        if (!joins)
        {
            Flush();
            SetUp(item, mesh);
            last = item;
        }

        if (gathered is [.., var before] && before.FirstTriangle + before.TriangleCount == range.FirstTriangle)
        {
            gathered[^1] = before.Slice(0, before.TriangleCount + range.TriangleCount);
            return;
        }

        gathered.Add(range);
    }

    public void Flush()
    {
        if (gathered.Count > 0)
        {
            gathered[0].Buffers.Draw(CollectionsMarshal.AsSpan(gathered));
            if (last!.Shader.Stencil == StencilRule.DrawOnceWhereGreater)
            {
                WipeMarks();
            }

            gathered.Clear();
        }
    }

    private void SetUp(DrawItem item, Mesh mesh)
    {
        SurfaceFeatures features = lastFeatures = FeaturesOf(item, mesh, passFeatures);
        GpuProgram current = Use(ProgramFor(features));
        if (world != item.World || shader != item.Shader)
        {
            Place(current, item);
        }

        if (item.Shader.OnlyHides != (last?.Shader.OnlyHides == true))
        {
            bool shows = !item.Shader.OnlyHides;
            Gpu.GL.ColorMask(shows, shows, shows, shows);
        }

        SurfaceLook look = item.Look;
        current.Set("baseColor", look.Color);
        current.Set("mark", look.Mark);
        current.Set("finish", look.Finish);
        if (features.HasFlag(SurfaceFeatures.Texture))
        {
            current.SetTexture("picture", 0, look.Texture!.OnGpu(exact: false).Id);
        }

        if (features.HasFlag(SurfaceFeatures.Regions) && look.Regions is { } regions)
        {
            current.SetTexture("regionMap", 2, regions.Map.OnGpu(exact: true).Id);
            current.Set("chosenRegion", regions.Chosen);
            current.Set("formerRegion", regions.Former);
            current.Set("otherRegions", new Vector4(regions.Cover));
        }

        if (item.Shader.Shading == Shading.Unlit)
        {
            ApplyRules(item.Shader, look.Stencil);
        }
    }

    private static void ApplyRules(Shader shader, int stencil)
    {
        GL gl = Gpu.GL;
        bool shows = shader.Stencil != StencilRule.WriteOnly;
        GpuState.Switch(EnableCap.DepthTest, !shader.IgnoresDepth);
        GpuState.Switch(EnableCap.StencilTest, shader.Stencil != StencilRule.None);
        gl.ColorMask(shows, shows, shows, shows);
        gl.StencilFunc(shows ? StencilFunction.Greater : StencilFunction.Always, stencil, 0xFF);
        bool marks = shader.Stencil == StencilRule.DrawOnceWhereGreater;
        gl.StencilMask(marks ? DrawnMark : 0xFF);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, marks ? StencilOp.Invert : shows ? StencilOp.Keep : StencilOp.Replace);
    }

    private void WipeMarks()
    {
        GL gl = Gpu.GL;
        gl.ColorMask(false, false, false, false);
        gl.StencilFunc(StencilFunction.Always, 0, 0xFF);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Zero);
        gathered[0].Buffers.Draw(CollectionsMarshal.AsSpan(gathered));
        gl.StencilMask(0xFF);
    }

    private GpuProgram Use(GpuProgram next)
    {
        if (program != next)
        {
            (program, world) = (next, null);
            next.Use();
            next.Set("lens", new Vector4(setup.Lens.Centre * scale, 1 / (setup.Lens.FocalLength * scale), setup.Darkness));
            if (nearestDepths is not null)
            {
                next.SetTexture("nearestDepth", 1, nearestDepths.Id);
            }
        }

        return next;
    }

    private void Place(GpuProgram current, DrawItem item)
    {
        (world, shader) = (item.World, item.Shader);
        Matrix4x4.Invert(item.World * setup.Lens.View, out Matrix4x4 viewToLocal);
        current.Set("toClip", item.World * worldToClip);
        current.Set("normalToView", Matrix4x4.Transpose(viewToLocal));
        GpuState.ChooseFaces(item.Shader, isMirrored: item.World.GetDeterminant() < 0);
    }
}
