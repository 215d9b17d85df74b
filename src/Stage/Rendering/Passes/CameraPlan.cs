/*
 * Decides what a camera draws and in which order, before anything reaches the graphics card.
 * ForScreen makes a plan for each camera; the constructor takes the renderers on the camera's
 * layers, drops those outside its view, and lets Add put the rest into the solid, see-through or
 * unlit list. The lists are sorted once they are full, and CameraPainter then draws from them.
 * IsSameAs tells whether two plans would draw the same.
 */
namespace Stage.Rendering;

/// <summary>Everything that one camera is to draw, in order, as the world stood when the plan was made.</summary>
internal sealed class CameraPlan
{
    /// <summary>
    /// Opacity from which a surface counts as solid: 0.998 does, 0.99 is blended.
    /// </summary>
    private const float NearlyOpaque = 0.998f;

    /// <summary>
    /// The camera's brightness as a factor on linear light. It stays white in a plan of one thing.
    /// </summary>
    private readonly Vector4 light = Vector4.One;

    /// <param name="backdrop">The colour that the things will be seen against.</param>
    public CameraPlan(Camera camera, Lens lens, bool clears, Color backdrop)
    {
        // The weights add up to 1, so a grey counts as its own value. An opaque backdrop of 0.5
        // gives darkness 0, one of 0.35 gives a half and one of 0.2 gives 1.
        float brightness = 0.3f * backdrop.R + 0.6f * backdrop.G + 0.1f * backdrop.B;
        float darkness = backdrop.A * Maths.InverseLerp(0.5f, 0.2f, brightness);
        // A reach of 0 makes CameraPainter leave out the darkening pass.
        float reach = camera.AmbientDarkening ? camera.DarkeningReach : 0;
        Setup = new CameraSetup(lens, clears ? camera.Background : null, darkness, reach);

        // Must be set before the loop, since Add reads it. A brightness of 0.5 is a shown colour
        // and decodes to about 0.21 of the light.
        light = camera.Brightness == 1 ? light : LinearLight.FromColor(Color.Lerp(Color.Black, Color.White, camera.Brightness));
        int litLayers = Light.LitLayers;
        var frustum = new Frustum(lens.View * lens.Projection);
        Bounds? all = null;
        foreach (MeshRenderer renderer in MeshRenderer.Showing(camera.CullingMask))
        {
            Bounds bounds = renderer.Bounds;
            if (frustum.MaySee(bounds))
            {
                // A thing is ranked by the depth of its centre alone, however far it extends.
                Add(renderer, Vector3.Transform(bounds.Center, lens.View).Z, (litLayers >> renderer.Owner.Layer & 1) != 0);
                all = all?.Including(bounds) ?? bounds;
            }
        }

        // With nothing in view this stays a rectangle without area, which IsEmpty recognises.
        Covered = all is { } box ? lens.Covering(box) : default;
        // This sort does not keep equal items in place; the renderer's age, last in the order,
        // settles ties the same way each time.
        Solid.Sort(ByOrder);
        SeeThrough.Sort(ByOrder);
        Unlit.Sort(ByOrder);
    }

    /// <summary>A plan of one thing, which asks nothing of the world.</summary>
    public CameraPlan(CameraSetup setup, Rect covered, DrawItem item)
    {
        (Setup, Covered) = (setup, covered);
        Add(item);
    }

    public CameraSetup Setup { get; }

    /// <summary>The pixels outside which there is nothing to see.</summary>
    public Rect Covered { get; }

    /// <summary>Nearest first, which spares shading what is hidden.</summary>
    public List<DrawItem> Solid { get; } = [];

    /// <summary>By queue, and farthest first within one.</summary>
    public List<DrawItem> SeeThrough { get; } = [];

    /// <summary>By queue, and oldest first within one.</summary>
    public List<DrawItem> Unlit { get; } = [];

    public IEnumerable<DrawItem> Items => Solid.Concat(SeeThrough).Concat(Unlit);

    public long TriangleCount { get; private set; }

    /// <summary>The highest among the see-through things.</summary>
    public float MostOpacity { get; private set; }

    public bool IsEmpty => Solid.Count + SeeThrough.Count + Unlit.Count == 0 || Covered.Width * Covered.Height == 0;

    /// <summary>The plans of all running cameras, from the first to draw to the last.</summary>
    public static List<CameraPlan> ForScreen(int width, int height)
    {
        List<CameraPlan> plans = [];
        Color backdrop = Color.White;
        foreach (Camera camera in Camera.InDrawingOrder())
        {
            // The first camera clears whatever its mode, as there is no picture yet to draw over.
            bool clears = camera.ClearMode == ClearMode.SolidColor || plans.Count == 0;
            // A camera that does not clear is seen against the colour left by the last one that
            // did.
            backdrop = clears ? camera.Background : backdrop;
            plans.Add(new CameraPlan(camera, Lens.Of(camera, width, height), clears, backdrop));
        }

        // An empty plan that clears must stay, because it still wipes what earlier cameras drew.
        plans.RemoveAll(plan => plan.IsEmpty && plan.Setup.ClearColor is null);
        return plans;
    }

    public bool IsSameAs(CameraPlan other) =>
        Setup == other.Setup && Solid.SequenceEqual(other.Solid)
        && SeeThrough.SequenceEqual(other.SeeThrough) && Unlit.SequenceEqual(other.Unlit);

    private static int ByOrder(DrawItem a, DrawItem b) => a.Order.CompareTo(b.Order);

    private static bool IsSolid(Mesh mesh, Shader shader, SurfaceLook look)
    {
        // Texture or vertex alpha can make holes that the colour does not show, so a blended
        // shader with either is never solid. The mesh's colours are searched only when there is no
        // texture.
        bool hasOwnAlpha = shader.IsBlended && (look.Texture is not null || mesh.HasAlpha);
        return look.Color.W >= NearlyOpaque && shader.Shading == Shading.Lit && !hasOwnAlpha;
    }

    private void Add(MeshRenderer renderer, float depth, bool isUnderKeyLight)
    {
        Material material = renderer.SharedMaterial;
        (Mesh mesh, Shader shader) = (renderer.Mesh!, material.Shader);
        var look = SurfaceLook.Of(renderer, isUnderKeyLight);
        // Only dims: a brightness of 1 skips it, and unlit things keep their colour.
        if (light.X < 1 && shader.Shading != Shading.Unlit)
        {
            look = look with { Color = look.Color * light };
        }

        (int queue, float key) = IsSolid(mesh, shader, look)
            ? (shader.OnlyHides ? -1 : 0, depth)
            : (material.RenderQueue, shader.Shading == Shading.Unlit ? 0 : -depth);
        // Sorting is ascending, so depths 2 and 5 put the nearer solid thing first, while their
        // negatives -5 and -2 put the farther see-through one first. Shaders that only hide get
        // queue -1 and precede the other solid things.
        Add(new DrawItem(mesh, renderer.Owner.LocalToWorld, shader, look, (queue, key, renderer.Age)));
    }

    private void Add(DrawItem item)
    {
        TriangleCount += item.Mesh.TriangleCount;
        // Tested first, so unlit things are listed whatever their opacity.
        if (item.Shader.Shading == Shading.Unlit)
        {
            Unlit.Add(item);
        }
        else if (IsSolid(item.Mesh, item.Shader, item.Look))
        {
            Solid.Add(item);
        }
        else if (item.Look.Color.W > 0)
        {
            // Things with no opacity at all end up in none of the lists.
            SeeThrough.Add(item);
            MostOpacity = MathF.Max(MostOpacity, item.Look.Color.W);
        }
    }
}
