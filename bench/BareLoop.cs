using Silk.NET.OpenGL;

namespace Orvalis.Bench;

/// <summary>
/// The least that draws a camera's meshes with the stage's own buffers and programs: the yardstick for a frame.
/// </summary>
internal sealed class BareLoop : IDisposable
{
    private readonly PictureLayers layers = new(Screen.Width, Screen.Height, Effort.Plain);
    private readonly (GpuProgram Program, MeshRange Range, DrawItem Item, Matrix4x4 ToClip, Matrix4x4 ToView)[] draws;

    /// <summary>All sorting and all sums are done here, outside what is timed.</summary>
    public BareLoop(CameraPlan plan)
    {
        Lens lens = plan.Setup.Lens;
        draws = [.. plan.Items.Select(item => (
            SurfacePainter.ProgramFor(SurfacePainter.FeaturesOf(item, item.Mesh, SurfaceFeatures.Lit | SurfaceFeatures.Solid)),
            item.Mesh.OnGpu(),
            item,
            item.World * lens.View * lens.Projection,
            item.World * lens.View))];
    }

    public void Draw()
    {
        layers.Solid.Clear(Vector4.One, withDepths: true);
        Gpu.GL.Enable(EnableCap.DepthTest);
        GpuState.ChooseFaces(Stage.Rendering.Shader.Lit, isMirrored: false);
        foreach ((GpuProgram program, MeshRange range, DrawItem item, Matrix4x4 toClip, Matrix4x4 toView) in draws)
        {
            program.Use();
            program.Set("toClip", toClip);
            program.Set("normalToView", toView);
            program.Set("baseColor", item.Look.Color);
            range.Draw();
        }
    }

    public void Dispose() => layers.Dispose();
}
