/*
 * Wraps a framebuffer object around a colour texture and an optional depth and stencil texture.
 * Begin binds it and resets the context's switches; Clear and CopyTo go through Begin first,
 * because a scissor or write mask left on by earlier drawing would cut their work short. Disposing
 * frees only the framebuffer, so whoever made the textures must dispose them as well.
 */
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>Colours, and perhaps depths, joined to be drawn into. It does not own them: targets share their depths.</summary>
internal sealed class DrawTarget : GpuObject
{
    public const ClearBufferMask DepthsAndStencil = ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;

    /// <summary>
    /// Leaves the new framebuffer bound, so drawing that was under way must bind its own again.
    /// </summary>
    public DrawTarget(GpuTexture colors, GpuTexture? depths = null)
    {
        (Colors, Depths) = (colors, depths);
        GL gl = Gpu.GL;
        Id = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Id);
        Attach(FramebufferAttachment.ColorAttachment0, colors);
        // Without depths this attaches texture 0, which leaves the place empty.
        Attach(FramebufferAttachment.DepthStencilAttachment, depths);
    }

    public uint Id { get; }

    public GpuTexture Colors { get; }

    public GpuTexture? Depths { get; }

    public Rect Whole => new(0, 0, Colors.Width, Colors.Height);

    /// <summary>Makes it the place to draw in, with every switch as <see cref="GpuState.Reset"/> leaves it.</summary>
    public void Begin(Rect viewport, Rect? within = null)
    {
        Gpu.GL.BindFramebuffer(FramebufferTarget.Framebuffer, Id);
        GpuState.Reset(viewport, within);
    }

    public void Clear(Vector4 color, bool withDepths, Rect? within = null)
    {
        // Clearing ignores the viewport but obeys the scissor, so the scissor alone keeps it
        // within the given part.
        Begin(Whole, within);
        Gpu.GL.ClearColor(color.X, color.Y, color.Z, color.W);
        Gpu.GL.Clear(ClearBufferMask.ColorBufferBit | (withDepths ? DepthsAndStencil : 0));
    }

    /// <summary>Into a frame buffer of the same size, which stays bound.</summary>
    public void CopyTo(uint frameBuffer, ClearBufferMask what, Rect? within = null)
    {
        GL gl = Gpu.GL;
        // Binds this target for reading and switches the scissor test off, which would otherwise
        // clip the blit.
        Begin(Whole);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, frameBuffer);
        Rect part = within ?? Whole;
        (int left, int bottom, int right, int top) = ((int)part.X, (int)part.Y, (int)part.Max.X, (int)part.Max.Y);
        // Both rectangles are the same, so nothing is scaled. OpenGL accepts only Nearest once
        // depths or stencil are among what is copied.
        gl.BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, what, BlitFramebufferFilter.Nearest);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frameBuffer);
    }

    /// <summary>Four bytes a pixel, the bottom row first.</summary>
    public unsafe byte[] Read()
    {
        GL gl = Gpu.GL;
        byte[] pixels = new byte[4 * Colors.Width * Colors.Height];
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Id);
        // With a pack buffer bound, the pointer below would be taken for an offset into that
        // buffer.
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
        gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
        fixed (byte* first = pixels)
        {
            gl.ReadPixels(0, 0, (uint)Colors.Width, (uint)Colors.Height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
        }

        return pixels;
    }

    protected override void Delete(GL gl) => gl.DeleteFramebuffer(Id);

    private static void Attach(FramebufferAttachment place, GpuTexture? texture) =>
        Gpu.GL.FramebufferTexture2D(FramebufferTarget.Framebuffer, place, TextureTarget.Texture2D, texture?.Id ?? 0, 0);
}
