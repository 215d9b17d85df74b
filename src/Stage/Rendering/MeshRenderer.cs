namespace Stage.Rendering;

/// <summary>Shows a mesh with a material at its object's place, while it is <see cref="Component.Enabled"/>.</summary>
public sealed class MeshRenderer : PictureComponent
{
    private static readonly HashSet<MeshRenderer> running = [];

    private PropertyValues? values;
    private Material? ownMaterial;

    public Mesh? Mesh
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The material it draws with, which others may share. Assigning another drops the renderer's own copy.</summary>
    public Material SharedMaterial
    {
        get => field ??= new Material(Shader.Lit, "Neutral") { Color = new Color(0.72f, 0.72f, 0.72f) };
        set
        {
            ownMaterial = value == ownMaterial ? ownMaterial : null;
            Change(ref field, value);
        }
    }

    /// <summary>
    /// A copy that is this renderer's alone. The first request makes it, named "... (Instance)", and assigns it.
    /// </summary>
    public Material OwnMaterial
    {
        get
        {
            if (ownMaterial != SharedMaterial)
            {
                ownMaterial = SharedMaterial.Copy();
                ownMaterial.Name += " (Instance)";
                SharedMaterial = ownMaterial;
            }

            return ownMaterial;
        }
    }

    /// <summary>
    /// Marks this renderer whatever its material: white changes nothing, and the stronger the colour, the more it takes
    /// the material's place. Its alpha fades the mesh.
    /// </summary>
    public Color Tint
    {
        get;
        set => Change(ref field, value);
    } = Color.White;

    /// <summary>In world space; true also while the renderer or its object is switched off.</summary>
    public Bounds Bounds => (Mesh?.Bounds ?? default).Transformed(Owner.LocalToWorld);

    /// <summary>This renderer's value for a property, or else its material's.</summary>
    public Color GetColor(string property) => Get(property) as Color? ?? Color.Black;

    /// <inheritdoc cref="GetColor"/>
    public float GetFloat(string property) => Get(property) as float? ?? 0;

    /// <inheritdoc cref="GetColor"/>
    public Texture? GetTexture(string property) => Get(property) as Texture;

    /// <summary>Overrides a property for this renderer alone, without copying the material and whichever one it has.</summary>
    public void SetColor(string property, Color color) => Store(property, color);

    /// <inheritdoc cref="SetColor"/>
    public void SetFloat(string property, float value) => Store(property, value);

    /// <inheritdoc cref="SetColor"/>
    public void SetTexture(string property, Texture? texture) => Store(property, texture);

    /// <summary>Lets the material's value count again.</summary>
    public void ResetProperty(string property)
    {
        if (values?.Remove(property) == true)
        {
            Touch();
        }
    }

    /// <summary>Those that are switched on and have something to draw on one of these layers, in no order.</summary>
    internal static IEnumerable<MeshRenderer> Showing(int layers) =>
        running.Where(renderer => renderer.Mesh is { TriangleCount: > 0 } && (layers >> renderer.Owner.Layer & 1) != 0);

    internal object? Get(string property) =>
        values is not null && values.TryGet(property, out object? value) ? value : SharedMaterial.Get(property);

    protected override void OnEnable() => running.Add(this);

    protected override void OnDisable() => running.Remove(this);

    // Whoever still holds one object of an unloaded scene would else keep all its meshes and pictures.
    protected override void OnDestroy() => (Mesh, SharedMaterial, values) = (null, null!, null);

    private void Store(string property, object? value)
    {
        if ((values ??= new PropertyValues()).Set(property, value))
        {
            Touch();
        }
    }
}
