namespace Stage.Rendering;

/// <summary>Looks along its object's +z and draws what it sees. Screen points are pixels from the lower left corner.</summary>
public sealed class Camera : PictureComponent
{
    private static readonly List<Camera> running = [];

    /// <summary>Cameras with a lower value draw first.</summary>
    public float Depth
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>One bit for each layer that it draws.</summary>
    public int CullingMask
    {
        get;
        set => Change(ref field, value);
    } = ~0;

    public ClearMode ClearMode
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>With an alpha of 0, a picture rendered into a texture is clear around the things in it.</summary>
    public Color Background
    {
        get;
        set => Change(ref field, value);
    } = Color.White;

    public float Near
    {
        get;
        set => Change(ref field, value);
    } = 0.1f;

    public float Far
    {
        get;
        set => Change(ref field, value);
    } = 1000;

    /// <summary>From the lower edge to the upper, in degrees.</summary>
    public float FieldOfView
    {
        get;
        set => Change(ref field, value);
    } = 45;

    /// <summary>The part of the screen that it draws in, from 0 to 1.</summary>
    public Rect Viewport
    {
        get;
        set => Change(ref field, value);
    } = new(0, 0, 1, 1);

    /// <summary>
    /// Slides the picture by so many pixels right and up, perspective unchanged: centres the target between panels.
    /// </summary>
    public Vector2 LensShift
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>
    /// A perspective frustum, as OpenGL writes it for column vectors, in place of field of view and lens shift. Its scale and
    /// shift count; the depths stay those of <see cref="Near"/> and <see cref="Far"/>.
    /// </summary>
    public Matrix4x4? OwnProjection
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Multiplies the colour of everything lit, whatever its material: below 1 for a dim room.</summary>
    public float Brightness
    {
        get;
        set => Change(ref field, value);
    } = 1;

    /// <summary>Whether hollows and creases are darkened.</summary>
    public bool AmbientDarkening
    {
        get;
        set => Change(ref field, value);
    } = true;

    /// <summary>How far, in world units, a surface darkens its neighbours.</summary>
    public float DarkeningReach
    {
        get;
        set => Change(ref field, value);
    } = 0.225f;

    /// <summary>The viewport in pixels of the screen.</summary>
    public Rect PixelRect => OnScreen.Area;

    public float Aspect => PixelRect.Width / PixelRect.Height;

    private Lens OnScreen => Lens.Of(this, Screen.Width, Screen.Height);

    /// <summary>Its z is the distance along the line of sight, negative behind the camera.</summary>
    public Vector3 WorldToScreenPoint(Vector3 point) => OnScreen.ToScreen(point);

    /// <summary>Around where a box shows, in pixels; none unless all of it is in front of the camera.</summary>
    public Rect? Outline(Bounds box) => OnScreen.Around(box);

    /// <summary>Around where meshes show, in pixels. What lies behind the camera is left out; none if all does.</summary>
    /// <param name="pointsToAsk">So many of all their points tell, spread evenly.</param>
    public Rect? Outline(IReadOnlyCollection<MeshRenderer> parts, int pointsToAsk)
    {
        Lens lens = OnScreen;
        (Vector2 min, Vector2 max) = (new(float.PositiveInfinity), new(float.NegativeInfinity));
        foreach (MeshRenderer part in parts)
        {
            if (lens.Around(part.Bounds) is { } box && Vector2.Min(box.Min, min) == min && Vector2.Max(box.Max, max) == max)
            {
                continue;
            }

            Matrix4x4 toWorld = part.Owner.LocalToWorld;
            ReadOnlySpan<Vector3> points = part.Mesh!.Positions;
            for (int index = 0, step = 1 + points.Length * parts.Count / pointsToAsk; index < points.Length; index += step)
            {
                Vector3 shown = lens.ToScreen(Vector3.Transform(points[index], toWorld));
                (min, max) = shown.Z <= 0 ? (min, max) : (Vector2.Min(min, shown.AsVector2()), Vector2.Max(max, shown.AsVector2()));
            }
        }

        return min.X <= max.X ? Rect.Between(min, max) : null;
    }

    /// <summary>The point that shows at pixel x, y and lies z along the line of sight.</summary>
    public Vector3 ScreenToWorldPoint(Vector3 point) => OnScreen.ToWorld(point);

    /// <summary>It starts on the near plane.</summary>
    public Ray ScreenPointToRay(Vector2 point)
    {
        Vector3 direction = ScreenToWorldPoint(new Vector3(point, 1)) - Owner.Position;
        return new Ray(Owner.Position + direction * Near, direction);
    }

    /// <summary>
    /// Draws the finished picture of this camera alone, now, on its background colour, even while it is switched off.
    /// It fills the texture: viewport and lens shift play no part.
    /// </summary>
    public Texture Render(int width, int height) => SceneRenderer.Photograph(this, width, height);

    internal static IEnumerable<Camera> InDrawingOrder() => running.OrderBy(camera => (camera.Depth, camera.Age));

    protected override void OnEnable() => running.Add(this);

    protected override void OnDisable() => running.Remove(this);
}
