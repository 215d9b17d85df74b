namespace Stage.Rendering;

/// <summary>
/// Draws every kind of surface in the world, shown or hidden, in every pass, into pictures that nobody sees. A software
/// renderer compiles a program when it first draws, which takes several frames unless the result is in the driver's cache.
/// So a spare thread goes through the steps first and fills that cache; the frame's thread follows, at rest.
/// </summary>
internal sealed class Rehearsal : IDisposable
{
    /// <summary>No power of two: the driver compiles a program anew for textures of such a size.</summary>
    private const int Side = 30;

    private static readonly Rect whole = new(0, 0, Side, Side);

    private readonly CameraSetup setup;
    private readonly Effort draft = Effort.Draft(Screen.Width, Screen.Height);
    private readonly Effort finished = Effort.Finished(Screen.Width, Screen.Height);
    private readonly Queue<Action> steps;
    private SpareContext? spare;

    /// <param name="plan">Of the camera that shows the scene; it must have something solid.</param>
    public Rehearsal(CameraPlan plan)
    {
        setup = plan.Setup;
        Action[] drawings = [.. Drawings(plan.Solid[0])];

        // Once it has compiled a program for one pass, the driver files it for the next under a key that nobody else asks for.
        spare = new SpareContext([.. drawings.Select(drawing => drawing + SurfacePainter.DeletePrograms)]);
        steps = new Queue<Action>([Pick, .. drawings]);
    }

    public bool IsDone => steps.Count == 0;

    /// <summary>Does as much as fits into a frame at rest.</summary>
    public void Continue()
    {
        if (spare is { IsDone: true })
        {
            Dispose();
        }
        else if (spare is null && !IsDone)
        {
            steps.Dequeue()();
        }
    }

    public void Dispose()
    {
        spare?.Dispose();
        spare = null;
    }

    private static void Pick()
    {
        if (Camera.InDrawingOrder().LastOrDefault() is { } camera)
        {
            Picking.ColorsAt(camera, [Screen.Size / 2], _ => new Identity(Color.Black), Color.Black);
        }
    }

    /// <summary>One of each. What is lit comes with back faces too, since an open shape may be given them as it fades.</summary>
    private static IEnumerable<DrawItem> Kinds()
    {
        static SurfaceFeatures FeaturesOf(DrawItem item) => SurfacePainter.FeaturesOf(
            item, item.Mesh, item.Shader.Shading == Shading.Unlit ? SurfaceFeatures.None : SurfaceFeatures.Lit);

        DrawItem[] own = [.. World.FindAll<MeshRenderer>(includeInactive: true)
            .Where(renderer => renderer.Mesh is not null)
            .Select(renderer => new DrawItem(
                renderer.Mesh!, Matrix4x4.Identity, renderer.SharedMaterial.Shader, SurfaceLook.Of(renderer, true), default))
            .Where(item => item.Look is { Texture: null, Regions: null })
            .DistinctBy(FeaturesOf)];
        IEnumerable<DrawItem> lit = own.Where(item => item.Shader.Shading == Shading.Lit);
        return own.Concat(lit.Select(item => item with { Shader = Shader.LitBothSides })).DistinctBy(FeaturesOf);
    }

    /// <summary>A triangle with the attributes of a mesh, whose own buffers belong to the frame's thread.</summary>
    private static Mesh StandInFor(Mesh mesh) => new(new Vector3[3], [0, 1, 2])
    {
        Colors = mesh.PackedColors is null ? null : new Vector4[3],
        TextureCoordinates = mesh.TextureCoordinates is null ? null : new Vector2[3],
    };

    // In the order in which a user is likely to need them, and each with as little that is new as can be.
    private IEnumerable<Action> Drawings(DrawItem shown)
    {
        DrawItem solid = shown with { Look = shown.Look with { Texture = null, Regions = null } };
        yield return () => Draw(finished, solid);
        yield return ClearParts;
        foreach (DrawItem kind in Kinds())
        {
            if (kind.Shader is { Shading: Shading.Lit, IsBlended: false })
            {
                yield return () => Draw(draft, kind);
            }

            yield return () => Draw(draft, kind, opacity: 0.5f);
            yield return () => Draw(draft, kind, opacity: 0.9f);
            yield return () => Draw(finished, kind, opacity: 0.9f);
        }
    }

    private void Draw(Effort effort, DrawItem kind, float opacity = 1)
    {
        using Mesh mesh = StandInFor(kind.Mesh);
        using var layers = new PictureLayers(Side, Side, effort);
        SurfaceLook look = kind.Look with { Color = new Vector4(opacity) };
        new PictureJob(layers, [new CameraPlan(setup, whole, kind with { Mesh = mesh, Look = look })]).DrawRest();
    }

    // Patches clear parts of layers, which the driver does with programs of its own.
    private void ClearParts()
    {
        using var layers = new PictureLayers(Side, Side, finished);
        var part = new Rect(1, 1, 1, 1);
        layers.Solid.Clear(Vector4.Zero, withDepths: true, part);
        layers.Nearest.Clear(Vector4.Zero, withDepths: false, part);
        layers.Darkening.Clear(Vector4.One, withDepths: false, part);
    }
}
