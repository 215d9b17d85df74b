namespace Orvalis.Drawing;

/// <summary>
/// One piece in the scene: a mesh in screen pixels, scaled onto its drawing's plane. It shows in front of the body, or
/// what is drawn on a plane through the body's middle could not be seen.
/// </summary>
public sealed class StrokeLine : Component
{
    private const int SplineSteps = 5;

    public static readonly Color RimColor = new(0.6f, 0.62f, 0.65f);

    /// <summary>In pixels: the rim that sets a line off from a background of its own colour.</summary>
    private const float RimWidth = 1.5f;

    private const string Folder = "universal_assets/shaders/";
    private const string StencilProperty = "_Stencil";

    private static readonly Shader NormalLine = LineShader("NormalLine", StencilRule.DrawWhereGreater);
    private static readonly Shader SeeThroughLine = LineShader("SeeThroughLine", StencilRule.DrawOnceWhereGreater);
    private static readonly Shader EraserLine = LineShader("EraserLine", StencilRule.WriteOnly);

    private float m_lastScale;
    private List<StrokePatch> patches = [];
    private (DrawSettingsData Settings, IReadOnlyList<Vector2> Points)? shown;

    /// <summary>Grows with every change of any line's shape.</summary>
    public static int Changes { get; private set; }

    /// <summary>An eraser hides the lines whose layer is not above its own.</summary>
    public int Layer
    {
        get;
        set
        {
            // Where the buffer's values run out, new lines can no longer be erased; none is hidden by an older erasure.
            field = value;
            int highest =
                Renderer.SharedMaterial.Shader == EraserLine ? Shader.HighestOnceStencil - 1 : Shader.HighestOnceStencil;
            Renderer.SharedMaterial.SetFloat(StencilProperty, Math.Min(value, highest));
        }
    }

    public MeshRenderer Renderer => Owner.GetOrAdd<MeshRenderer>();

    /// <param name="color">None for an eraser.</param>
    public static StrokeLine Create(SceneObject drawing, string name, Color? color, int layer, int queue)
    {
        StrokeLine line = new SceneObject(name, drawing).Add<StrokeLine>();
        Shader shader = color is null ? EraserLine : color.Value.A < 1 ? SeeThroughLine : NormalLine;
        line.Renderer.SharedMaterial = new Material(shader, name) { Color = color ?? Color.White, RenderQueue = queue };
        line.Layer = layer;
        return line;
    }

    /// <summary>Gives the line the shape of a piece with these points. Fewer than two make nothing.</summary>
    /// <param name="theme">None for the present one.</param>
    public void Show(DrawSettingsData settings, IReadOnlyList<Vector2> points, string? theme = null)
    {
        shown = (settings, points);
        bool erases = settings.GetDrawingType() == DrawingType.Eraser;
        Color ink = settings.GetColor();
        bool hasRim = !erases && IsLostAgainst(ink, theme ?? Theme.Current);
        var mesh = new StrokeMesh();
        if (hasRim)
        {
            // A see-through line keeps the first coat that a pixel gets, and any other the last.
            (Color Paint, float Rim)[] coats = ink.A < 1 ? [(ink, 0), (RimColor, RimWidth)] : [(RimColor, RimWidth), (ink, 0)];
            Array.ForEach(coats, coat => Shape(mesh, settings, points, coat.Rim).Paint(coat.Paint));
        }
        else
        {
            Shape(mesh, settings, points, 0);
        }

        Renderer.SharedMaterial.Color = hasRim ? Color.White.WithAlpha(ink.A) : ink;
        Show(mesh);
    }

    /// <summary>Lays a screen of that size between the two corners; one without a size is the present screen.</summary>
    public void KestruneScale(Vector3 bottomLeft, Vector3 topRight, float savedScreenWidth, float savedScreenHeight)
    {
        var screen = new Vector2(
            savedScreenWidth >= 1 ? savedScreenWidth : Screen.Width, savedScreenHeight >= 1 ? savedScreenHeight : Screen.Height);
        m_lastScale = Vector3.Distance(bottomLeft, topRight) / screen.Length();
        SetLinePositionAndScale(bottomLeft, m_lastScale);
    }

    public void SetLinePositionAndScale(Vector3 position, float scale) =>
        (Owner.LocalRotation, Owner.Position, Owner.LocalScale) = (Quaternion.Identity, position, new Vector3(scale));

    public Vector3 GetLinePosition() => Owner.Position;

    public float GetLineScale() => m_lastScale;

    internal void Show(StrokeMesh shape)
    {
        Renderer.Mesh?.Dispose();
        Renderer.Mesh = shape.ToMesh();
        patches = shape.Patches;
        Changes++;
    }

    /// <inheritdoc cref="StrokePatch.ScreensCovered"/>
    internal float ScreensCovered(Camera camera) => patches.Sum(patch => patch.ScreensCovered(Owner, camera));

    /// <summary>Gives it the rim that the new background calls for, or takes it away.</summary>
    internal void FollowTheme(string theme)
    {
        if (shown is var (settings, points))
        {
            Show(settings, points, theme);
        }
    }

    protected override void OnDestroy() => Owner.Get<MeshRenderer>()?.Mesh?.Dispose();

    private static bool IsLostAgainst(Color ink, string theme) => Theme.Background(theme) is { } ground
        && Vector3.Distance(new(ink.R, ink.G, ink.B), new(ground.R, ground.G, ground.B)) < 0.25f;

    private static StrokeMesh Shape(StrokeMesh mesh, DrawSettingsData settings, IReadOnlyList<Vector2> points, float rim)
    {
        float width = settings.drawThickness + 2 * rim;
        bool isDragged = points.Count >= 2 && Vector2.DistanceSquared(points[0], points[1]) > 1;
        List<Vector2> Curve() => StrokePaths.KestruneSpline(points, SplineSteps * points.Count);
        return settings.GetDrawingType() switch
        {
            DrawingType.Pencil => mesh.Band(Curve(), width),
            DrawingType.Eraser => mesh.Band(Curve(), settings.eraserThickness),
            DrawingType.Rectangle when isDragged => mesh.Band(StrokePaths.Rectangle(points[0], points[1]), width),
            DrawingType.Ellipse when isDragged => mesh.Band(StrokePaths.Ellipse(points[0], points[1] - points[0]), width),
            DrawingType.Arrow when isDragged => mesh.Arrow(points[0], points[1], settings.drawThickness, rim),
            _ => mesh,
        };
    }

    private static Shader LineShader(string name, StencilRule rule) => new(Folder + name, Shading.Unlit)
    {
        ShowsBackFaces = true,
        IgnoresDepth = true,
        Stencil = rule,
        Properties =
            new Dictionary<string, ShaderInput> { ["_Color"] = ShaderInput.Color, [StencilProperty] = ShaderInput.Stencil },
    };
}
