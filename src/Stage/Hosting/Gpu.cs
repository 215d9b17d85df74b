using SDL;
using Silk.NET.OpenGL;

namespace Stage.Hosting;

/// <summary>
/// The OpenGL 4.1 core context of the open <see cref="Host"/>, and the frame buffer that each frame is drawn into.
/// </summary>
public static class Gpu
{
    private static readonly string[] softwareRenderers = ["llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render"];

    private static GL? api;
    private static Thread? owner;
    private static uint framebuffer;
    private static uint colour;
    private static (int Width, int Height) allocated;

    /// <summary>The context is about to go: whoever keeps objects of it lets go of them now.</summary>
    public static event Action? Closing;

    /// <summary>Whether there is a context and this is its thread. Without it frames run and nothing is drawn.</summary>
    public static bool IsAvailable => owner == Thread.CurrentThread || IsSpareThread;

    public static GL GL => IsAvailable ? api! : throw new InvalidOperationException("No host is open on this thread.");

    /// <summary>Whether the processor does the drawing, so that every triangle counts.</summary>
    public static bool IsSoftware { get; private set; }

    public static string Name { get; private set; } = "";

    public static string Vendor { get; private set; } = "";

    public static string Version { get; private set; } = "";

    public static int MaxTextureSize { get; private set; }

    /// <summary>
    /// The frame's own buffer: RGBA8 without depths, one sample, always as large as the
    /// <see cref="Screen"/>. It keeps its picture between frames and its number across resizes. Never draw into buffer 0.
    /// </summary>
    public static uint Framebuffer
    {
        get
        {
            if (allocated != (Screen.Width, Screen.Height))
            {
                Allocate();
            }

            return framebuffer;
        }
    }

    /// <summary>Whether this thread draws in a <see cref="SpareContext"/>.</summary>
    [field: ThreadStatic]
    internal static bool IsSpareThread { get; set; }

    /// <summary>Looks up a GL function. EGL names give 0: an X11 context answers for them too, and calling one crashes.</summary>
    public static nint GetProcAddress(string name) =>
        name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL3.SDL_GL_GetProcAddress(name);

    internal static void Attach()
    {
        api = GL.GetApi(GetProcAddress);
        owner = Thread.CurrentThread;
        Name = api.GetStringS(StringName.Renderer);
        Vendor = api.GetStringS(StringName.Vendor);
        Version = api.GetStringS(StringName.Version);
        MaxTextureSize = api.GetInteger(GLEnum.MaxTextureSize);
        IsSoftware = softwareRenderers.Any(name => Name.Contains(name, StringComparison.OrdinalIgnoreCase));
        framebuffer = api.GenFramebuffer();
        colour = api.GenRenderbuffer();
        allocated = default;
    }

    internal static void Detach()
    {
        if (IsAvailable)
        {
            Closing?.Invoke();
        }

        (api, owner) = (null, null);
    }

    private static void Allocate()
    {
        GL gl = GL;
        allocated = (Screen.Width, Screen.Height);
        uint drawnBefore = (uint)gl.GetInteger(GLEnum.DrawFramebufferBinding);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, framebuffer);
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, colour);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Rgba8, (uint)Screen.Width, (uint)Screen.Height);
        gl.FramebufferRenderbuffer(
            FramebufferTarget.DrawFramebuffer, FramebufferAttachment.ColorAttachment0, RenderbufferTarget.Renderbuffer, colour);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, drawnBefore);
    }
}
