using SDL;
using Silk.NET.OpenGL;

namespace Stage.Hosting;

/// <summary>The drawing step of the frame: draws what has changed, and only then, and brings it to the window.</summary>
internal static class Presenter
{
    private static bool canvasIsStale = true;
    private static bool pictureIsStale = true;
    private static bool windowIsStale;
    private static double stirredAt;

    /// <summary>How many pictures have been drawn since the program started.</summary>
    public static long PictureCount { get; private set; }

    /// <summary>Seconds since anything was touched, drawn or loaded.</summary>
    public static double Rest => Clock.RealTime - stirredAt;

    public static void DrawFrame()
    {
        if (Redraw.SceneChanged)
        {
            SceneRenderer.MarkStale();
        }

        canvasIsStale |= Redraw.CanvasChanged;
        pictureIsStale |= Redraw.CanvasChanged;
        Redraw.SceneChanged = Redraw.CanvasChanged = false;
        long pictures = PictureCount;
        bool isDrawing = Gpu.IsAvailable && !Host.DrawsOnDemand && !Host.IsPaused;
        if (isDrawing)
        {
            CatchUp(finishScene: false);
            ShowPicture();
        }

        stirredAt = PictureCount != pictures || Host.IsStirring ? Clock.RealTime : stirredAt;
        Housekeeping.Collect(Rest);
        if (isDrawing)
        {
            Housekeeping.Continue(Rest);
        }
    }

    public static void BackdropChanged() => pictureIsStale = true;

    /// <summary>The system has lost what the window showed; the picture itself is still good.</summary>
    public static void WindowWasExposed() => windowIsStale = true;

    /// <summary>Draws the picture that frames have left undrawn, if there is one.</summary>
    /// <param name="finishScene">Whether a draft of the 3D picture is not good enough.</param>
    public static void CatchUp(bool finishScene)
    {
        Attempt("The 3D picture", () => pictureIsStale |= SceneRenderer.Update(finishScene));
        if (!pictureIsStale)
        {
            return;
        }

        pictureIsStale = false;
        windowIsStale = true;
        PictureCount++;
        Attempt("The 3D picture", () => SceneRenderer.Present(Gpu.Framebuffer));
        Attempt("The interface", PaintCanvas);
    }

    /// <summary>Brings the picture to a window of that many pixels, stretched if it was drawn for another size.</summary>
    public static unsafe void CopyToWindow(int width, int height)
    {
        bool fits = (width, height) == (Screen.Width, Screen.Height);
        GL gl = Gpu.GL;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Gpu.Framebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.FramebufferSrgb);
        gl.BlitFramebuffer(
            0, 0, Screen.Width, Screen.Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit,
            fits ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear);
        SDL3.SDL_GL_SwapWindow(Window.Handle);
    }

    private static void PaintCanvas()
    {
        CanvasPainter.Paint(canvasIsStale);
        canvasIsStale = false;
    }

    private static void Attempt(string what, Action draw)
    {
        try
        {
            draw();
        }
        catch (Exception error)
        {
            Log.Once(LogLevel.Error, $"{what} could not be drawn: {error}");
        }
    }

    private static void ShowPicture()
    {
        if (!windowIsStale || !Window.Exists)
        {
            return;
        }

        windowIsStale = false;
        Window.Show();
        CopyToWindow(Screen.Width, Screen.Height);
    }
}
