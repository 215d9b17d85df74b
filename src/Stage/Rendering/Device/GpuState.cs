using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>
/// The context's switches. The canvas draws in the same context and leaves them anyhow, so every pass sets them all.
/// </summary>
internal static class GpuState
{
    [ThreadStatic]
    private static uint emptyLayout;

    static GpuState() => Gpu.Closing += () => emptyLayout = 0;

    /// <summary>No tests, no blending, no culling; everything may be written.</summary>
    public static void Reset(Rect viewport, Rect? within = null)
    {
        GL gl = Gpu.GL;
        SetViewport(viewport);
        Switch(EnableCap.ScissorTest, within is not null);
        if (within is { } part)
        {
            gl.Scissor((int)part.X, (int)part.Y, (uint)part.Width, (uint)part.Height);
        }

        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.Dither);
        gl.Disable(EnableCap.FramebufferSrgb);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.StencilMask(0xFF);
        gl.ClearStencil(0);
        gl.CullFace(TriangleFace.Back);
        gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    public static void SetViewport(Rect area) => Gpu.GL.Viewport((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);

    public static void Switch(EnableCap what, bool on)
    {
        if (on)
        {
            Gpu.GL.Enable(what);
        }
        else
        {
            Gpu.GL.Disable(what);
        }
    }

    /// <summary>A placement that mirrors turns the corners of every triangle round.</summary>
    public static void ChooseFaces(Shader shader, bool isMirrored)
    {
        Switch(EnableCap.CullFace, !shader.ShowsBackFaces);
        Gpu.GL.FrontFace(isMirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
    }

    /// <summary>Runs the program in use, which must have "screen.vert", for every pixel of the viewport.</summary>
    public static void CoverViewport()
    {
        GL gl = Gpu.GL;
        if (emptyLayout == 0)
        {
            emptyLayout = gl.GenVertexArray();
        }

        gl.BindVertexArray(emptyLayout);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }
}
