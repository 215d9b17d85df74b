/*
 * Copies the layer's bitmap to the graphics card and draws it over the frame. The constructor
 * makes a texture of the layer's size and a vertex buffer. Upload sends the changed areas and
 * rebuilds the triangles from the layer's coverage, so it must follow the layer's own update. Draw
 * then paints the opaque triangles without blending and the partial ones with it, finding each
 * group in the shared buffer by the two counts. All of it needs the graphics context.
 */
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Stage.Canvas;

/// <summary>
/// Keeps a copy of the layer in a texture and draws the tiles that hold something, blending only where it must.
/// </summary>
internal sealed unsafe class LayerCompositor : IDisposable
{
    private readonly GL gl = Gpu.GL;
    private readonly CanvasLayer layer;
    private readonly GpuProgram program = GpuProgram.Get("layer.vert", "layer.frag");
    private readonly uint texture;
    private readonly uint vertexArray;
    private readonly uint vertices;
    /// <summary>
    /// Both count vertices, not tiles. The opaque ones lie first in the buffer, so this is also
    /// where the partial ones begin. Until the first upload both are 0 and nothing is drawn.
    /// </summary>
    private int opaqueCount;
    private int partialCount;

    public LayerCompositor(CanvasLayer layer)
    {
        this.layer = layer;
        texture = gl.GenTexture();
        BindTexture();
        (uint width, uint height) = ((uint)layer.Width, (uint)layer.Height);
        // The null pointer reserves the texture's memory without filling it.
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, width, height, 0, Format, PixelType.UnsignedByte, null);
        // The viewport in Draw has the layer's size, so texels and pixels match one to one and
        // smoothing could only blur.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Nearest);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)GLEnum.Nearest);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);

        vertexArray = gl.GenVertexArray();
        vertices = gl.GenBuffer();
        gl.BindVertexArray(vertexArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        gl.EnableVertexAttribArray(0);
        // The vertex array remembers the buffer bound at this moment, so Upload can refill that
        // buffer without describing it again.
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, 0, null);
        gl.BindVertexArray(0);
    }

    /// <summary>
    /// Must follow the bitmap's order of colours, or red and blue would trade places.
    /// </summary>
    private PixelFormat Format => layer.Bitmap.ColorType == SKColorType.Bgra8888 ? PixelFormat.Bgra : PixelFormat.Rgba;

    /// <summary>Tiles that were never drawn are never shown either, so the rest of the texture may hold anything.</summary>
    public void Upload(List<SKRectI> changed)
    {
        // With no area drawn, the coverage is unchanged too, and the triangles from the last
        // upload still hold.
        if (changed.Count == 0)
        {
            return;
        }

        BindTexture();
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        // Each area is a window into the full bitmap, so the driver must step a whole bitmap row
        // from line to line, not just the area's width.
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, layer.Width);
        foreach (SKRectI area in changed)
        {
            void* first = (void*)layer.Bitmap.GetAddress(area.Left, area.Top);
            (uint width, uint height) = ((uint)area.Width, (uint)area.Height);
            gl.TexSubImage2D(
                TextureTarget.Texture2D, 0, area.Left, area.Top, width, height, Format, PixelType.UnsignedByte, first);
        }

        // This setting belongs to the context, and left in place it would skew later uploads of
        // other textures.
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);

        List<Vector2> corners = [];
        // The order of these two calls lays out the buffer as Draw expects it.
        opaqueCount = AddTriangles(corners, Coverage.Opaque);
        partialCount = AddTriangles(corners, Coverage.Partial);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        gl.BufferData<Vector2>(BufferTargetARB.ArrayBuffer, corners.ToArray(), BufferUsageARB.DynamicDraw);
    }

    public void Draw()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Gpu.Framebuffer);
        gl.Viewport(0, 0, (uint)layer.Width, (uint)layer.Height);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.FramebufferSrgb);
        // Opaque tiles replace what lies under them, so they need no blending.
        gl.Disable(EnableCap.Blend);
        gl.ColorMask(true, true, true, true);
        program.Use();
        program.SetTexture("layer", 0, texture);
        gl.BindVertexArray(vertexArray);
        gl.DrawArrays(PrimitiveType.Triangles, 0, (uint)opaqueCount);

        gl.Enable(EnableCap.Blend);
        gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        // Alpha is already multiplied into the colours, so the source counts in full: half-opaque
        // white, stored as 0.5, over 0.2 gives 0.5 + 0.5 * 0.2 = 0.6.
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        gl.DrawArrays(PrimitiveType.Triangles, opaqueCount, (uint)partialCount);
        gl.Disable(EnableCap.Blend);
        gl.BindVertexArray(0);
    }

    public void Dispose()
    {
        gl.DeleteTexture(texture);
        gl.DeleteBuffer(vertices);
        gl.DeleteVertexArray(vertexArray);
    }

    private int AddTriangles(List<Vector2> corners, Coverage kind)
    {
        int before = corners.Count;
        var size = new Vector2(layer.Width, layer.Height);
        foreach (SKRectI area in layer.AreasOf(kind))
        {
            // Corners are shares of the layer, measured from its upper left: pixels 32 to 64 of
            // 128 become 0.25 to 0.5.
            Vector2 min = new Vector2(area.Left, area.Top) / size;
            Vector2 max = new Vector2(area.Right, area.Bottom) / size;
            // Two triangles that share the diagonal from min to max, so each area adds six
            // vertices.
            corners.AddRange(min, new Vector2(max.X, min.Y), max, min, max, new Vector2(min.X, max.Y));
        }

        return corners.Count - before;
    }

    private void BindTexture()
    {
        // A texture is bound to whichever unit is active, so the unit is chosen first.
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, texture);
    }
}
