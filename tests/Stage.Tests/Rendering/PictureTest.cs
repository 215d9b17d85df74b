namespace Stage.Tests.Rendering;

/// <summary>A small screen and a camera at the origin that looks along +z, with helpers to put things in front of it.</summary>
public abstract class PictureTest : GpuTest
{
    protected const int Width = 160;
    protected const int Height = 100;

    protected static readonly Color Red = new(0.8f, 0.1f, 0.1f);
    protected static readonly Color Green = new(0.1f, 0.8f, 0.1f);
    protected static readonly Color Blue = new(0.1f, 0.1f, 0.8f);
    protected static readonly Color Cyan = Color.FromBytes(0, 224, 255);

    /// <summary>Every picture test also proves that its shaders compile and that the driver has nothing to complain of.</summary>
    protected void WithCamera(Action<Camera> body) => OnGpu(() =>
    {
        Screen.Resize(Width, Height);
        body(new SceneObject("Camera").Add<Camera>());
        Assert.Equal(Silk.NET.OpenGL.GLEnum.NoError, Gpu.GL.GetError());
        Assert.Empty(Errors);
    });

    protected static MeshRenderer Put(Mesh mesh, Color color, float z, float x = 0, Shader? shader = null) =>
        new SceneObject("Thing") { Position = new Vector3(x, 0, z) }
            .Add(new MeshRenderer { Mesh = mesh, SharedMaterial = new(shader ?? Shader.Lit) { Color = color, Gloss = 0 } });

    protected static MeshRenderer Ball(Color color, float z = 5, float radius = 1, float x = 0) =>
        Put(Mesh.Sphere(radius), color, z, x);

    protected static Screenshot Look(bool asShown = false)
    {
        RunFrames();
        return Screenshot.Take(asShown);
    }

    protected static Color Middle() => Look()[Width / 2, Height / 2];

    protected static float Brightness(Color color) => (color.R + color.G + color.B) / 3;

    protected static void AssertNear(Color expected, Color actual, float within = 0.02f)
    {
        Vector3 difference = Vector3.Abs(new Vector3(expected.R - actual.R, expected.G - actual.G, expected.B - actual.B));
        Assert.True(Vector3.LessThanOrEqualAll(difference, new Vector3(within)), $"expected {expected}, saw {actual}");
    }
}
