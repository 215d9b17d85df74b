/*
 * Creates two-dimensional textures of a fixed size, either empty to be drawn into or filled from a
 * Texture. All three factory methods share the constructor, which allocates the storage and sets
 * wrapping and filters; CopyOf then adjusts the filters while the texture is still bound. Uploads
 * go through BindForUpload, which puts the context into a known state for reading pixels from
 * ordinary memory.
 */
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>A picture in graphics memory: the copy of a texture, or colours or depths to draw into.</summary>
internal sealed unsafe class GpuTexture : GpuObject
{
    private GpuTexture(int width, int height, bool holdsDepth, ReadOnlySpan<byte> pixels)
    {
        (Width, Height) = (width, height);
        GL gl = Gpu.GL;
        Id = gl.GenTexture();

        BindForUpload(gl);
        (InternalFormat stored, PixelFormat format, PixelType type) = holdsDepth
            ? (InternalFormat.Depth24Stencil8, PixelFormat.DepthStencil, PixelType.UnsignedInt248)
            : (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte);
        // An empty span pins to null, and OpenGL then reserves the storage without defining its
        // contents.
        fixed (byte* first = pixels)
        {
            gl.TexImage2D(TextureTarget.Texture2D, 0, stored, (uint)width, (uint)height, 0, format, type, first);
        }

        // Targets clamp, so that filtering at an edge does not mix in the opposite side; copies of
        // textures repeat.
        GLEnum wrap = pixels.IsEmpty ? GLEnum.ClampToEdge : GLEnum.Repeat;
        Choose(TextureParameterName.TextureWrapS, wrap);
        Choose(TextureParameterName.TextureWrapT, wrap);
        // OpenGL's default filter expects mipmaps, and without them the texture would count as
        // incomplete, so a plain filter has to be chosen.
        Choose(TextureParameterName.TextureMinFilter, holdsDepth ? GLEnum.Nearest : GLEnum.Linear);
        Choose(TextureParameterName.TextureMagFilter, holdsDepth ? GLEnum.Nearest : GLEnum.Linear);
    }

    public uint Id { get; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>That of the texture it was copied from.</summary>
    public int Version { get; private init; }

    public static GpuTexture ForColors(int width, int height) => new(width, height, holdsDepth: false, default);

    public static GpuTexture ForDepths(int width, int height) => new(width, height, holdsDepth: true, default);

    /// <param name="exact">Never mixes texels, because their colours are names.</param>
    public static GpuTexture CopyOf(Texture texture, bool exact)
    {
        var copy = new GpuTexture(texture.Width, texture.Height, holdsDepth: false, texture.Pixels) { Version = texture.Version };
        // Works on the texture just made, which the constructor leaves bound on the active unit.
        Choose(TextureParameterName.TextureMinFilter, exact ? GLEnum.Nearest : GLEnum.LinearMipmapLinear);
        Choose(TextureParameterName.TextureMagFilter, exact ? GLEnum.Nearest : GLEnum.Linear);
        if (!exact)
        {
            // Builds the smaller levels that the filter above reads, so it must follow the upload.
            Gpu.GL.GenerateMipmap(TextureTarget.Texture2D);
        }

        return copy;
    }

    /// <summary>Replaces all colours, four bytes a pixel.</summary>
    public void Fill(byte* pixels)
    {
        GL gl = Gpu.GL;
        BindForUpload(gl);
        // Overwrites the existing storage, so the source must hold 4 * Width * Height bytes. Only
        // the largest level changes; mipmaps are not rebuilt.
        gl.TexSubImage2D(
            TextureTarget.Texture2D, 0, 0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
    }

    protected override void Delete(GL gl) => gl.DeleteTexture(Id);

    private static void Choose(TextureParameterName name, GLEnum value) =>
        Gpu.GL.TexParameter(TextureTarget.Texture2D, name, (int)value);

    private void BindForUpload(GL gl)
    {
        // A unit of its own, so that making a texture in the middle of a pass unbinds nothing.
        gl.ActiveTexture(TextureUnit.Texture7);
        // The unit stays active and keeps this texture, so a pass must not count on a texture of
        // its own there.
        gl.BindTexture(TextureTarget.Texture2D, Id);
        // With an unpack buffer bound, the pixel pointer would be taken for an offset into it.
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, 0);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        // Zero means that rows follow each other without a gap, whatever row length was set
        // before.
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
    }
}
