namespace Stage.Rendering;

/// <summary>What a surface is made of. Renderers may share one; a change then shows on all of them.</summary>
public sealed class Material(Shader shader, string name = "")
{
    private PropertyValues values = new();
    private int? ownQueue;

    public string Name { get; set; } = name;

    /// <summary>What the scene file calls this sort of material; empty when it does not say.</summary>
    public string Kind { get; init; } = "";

    /// <summary>Named values outlast a change of shader.</summary>
    public Shader Shader
    {
        get;
        set => Change(ref field, value);
    } = shader;

    public Color Color
    {
        get;
        set => Change(ref field, value);
    } = Color.White;

    /// <summary>Multiplied with the colour.</summary>
    public Texture? Texture
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>From 0, matt, to 1, wet.</summary>
    public float Gloss
    {
        get;
        set => Change(ref field, value);
    } = 0.25f;

    /// <summary>The contrast of the fibres that are drawn from the mesh's texture coordinates; 0 for none.</summary>
    public float Fibres
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>
    /// Among blended things, lower queues draw first. It is the shader's until set; a negative value returns to that.
    /// </summary>
    public int RenderQueue
    {
        get => ownQueue ?? Shader.RenderQueue;
        set => Change(ref ownQueue, value < 0 ? null : value);
    }

    /// <summary>Whether the present shader has a property of that name.</summary>
    public bool HasProperty(string property) => Shader.Properties.ContainsKey(property);

    public Material Copy()
    {
        var copy = (Material)MemberwiseClone();
        copy.values = new PropertyValues(values);
        return copy;
    }

    /// <summary>Black for a colour that was never set, except that a tint starts white.</summary>
    public Color GetColor(string property) => Get(property) as Color? ?? Color.Black;

    public void SetColor(string property, Color color)
    {
        if (InputOf(property) == ShaderInput.Color)
        {
            Color = color;
            return;
        }

        Store(property, color);
    }

    public void SetFloat(string property, float value) => Store(property, value);

    public void SetTexture(string property, Texture? texture)
    {
        if (InputOf(property) == ShaderInput.Texture)
        {
            Texture = texture;
            return;
        }

        Store(property, texture);
    }

    public override string ToString() => Name;

    internal object? Get(string property) => InputOf(property) switch
    {
        ShaderInput.Color => Color,
        ShaderInput.Texture => Texture,
        _ when values.TryGet(property, out object? value) => value,
        ShaderInput.Tint => Color.White,
        ShaderInput.Opacity or ShaderInput.Saturation => 1f,
        _ => null,
    };

    private static void Change<T>(ref T current, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(current, value))
        {
            current = value;
            Redraw.Scene();
        }
    }

    private ShaderInput InputOf(string property) => Shader.Properties.GetValueOrDefault(property);

    private void Store(string property, object? value)
    {
        if (values.Set(property, value) && InputOf(property) != ShaderInput.Stored)
        {
            Redraw.Scene();
        }
    }
}
