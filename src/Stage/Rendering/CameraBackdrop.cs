using Silk.NET.OpenGL;
using Stage.Tracking;

namespace Stage.Rendering;

/// <summary>
/// A camera's frame behind the 3D picture, wherever that is clear. It is no part of the scene, so a new frame costs a copy
/// and leaves the kept picture as it is.
/// </summary>
internal static class CameraBackdrop
{
    private static CameraFrame? frame;
    private static DrawTarget? copy;
    private static bool isStale;

    static CameraBackdrop() => World.Cleared += () => Show(null);

    public static bool IsShown => frame is not null;

    /// <summary>The frame must stay as it is until another is shown.</summary>
    public static void Show(CameraFrame? next)
    {
        (frame, isStale) = (next, true);
        if (copy is not null && (!copy.IsUsable || (next?.Width, next?.Height) != (copy.Colors.Width, copy.Colors.Height)))
        {
            copy.Dispose();
            copy.Colors.Dispose();
            copy = null;
        }

        Presenter.BackdropChanged();
    }

    /// <summary>Fills a frame buffer of the screen's size with the frame and the picture over it, and leaves it bound.</summary>
    public static unsafe void Present(uint frameBuffer, DrawTarget? picture)
    {
        GL gl = Gpu.GL;
        (int width, int height) = (frame!.Width, frame.Height);
        copy ??= new DrawTarget(GpuTexture.ForColors(width, height));
        if (isStale)
        {
            isStale = false;
            fixed (byte* first = frame.Pixels)
            {
                copy.Colors.Fill(first);
            }
        }

        Vector2 margin = (new Vector2(width, height) - Screen.Size / frame.ScaleToFill(Screen.Size)) / 2;
        (int left, int top) = ((int)MathF.Round(margin.X), (int)MathF.Round(margin.Y));
        copy.Begin(new Rect(0, 0, Screen.Width, Screen.Height));
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, frameBuffer);
        gl.BlitFramebuffer(left, height - top, width - left, top, 0, 0, Screen.Width, Screen.Height,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frameBuffer);
        if (picture is not null)
        {
            gl.Enable(EnableCap.Blend);
            var program = GpuProgram.Get("screen.vert", "copy.frag");
            program.Use();
            program.SetTexture("picture", 0, picture.Colors.Id);
            GpuState.CoverViewport();
        }
    }
}
