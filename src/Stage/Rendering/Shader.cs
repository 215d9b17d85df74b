namespace Stage.Rendering;

/// <summary>A named way of drawing: one of the stage's shadings, its switches, and the names its inputs go by.</summary>
public sealed class Shader(string name, Shading shading = Shading.Lit)
{
    public const int SolidQueue = 2000;
    public const int BlendedQueue = 3000;
    public const int HighestOnceStencil = 0x7F;

    public static readonly Shader Lit = new("Lit");
    public static readonly Shader LitBothSides = new("Lit, both sides") { ShowsBackFaces = true };
    public static readonly Shader Glass = new("Glass", Shading.Glass);
    public static readonly Shader Unlit = new("Unlit", Shading.Unlit) { ShowsBackFaces = true };

    private static readonly Shader[] builtIn = [Lit, LitBothSides, Glass, Unlit];
    private static readonly Dictionary<string, Shader> registered = [];

    static Shader() => World.Cleared += registered.Clear;

    public string Name => name;

    public Shading Shading => shading;

    /// <summary>For open shapes. It doubles the work of a software renderer, so closed ones are better without.</summary>
    public bool ShowsBackFaces { get; init; }

    /// <summary>Whether the alpha of its texture and its vertices counts even while the material is fully opaque.</summary>
    public bool IsBlended { get; init; }

    /// <summary>Whether an unlit surface shows even where something solid is in front of it.</summary>
    public bool IgnoresDepth { get; init; }

    /// <summary>Whether a solid surface shows nothing itself and only hides what is behind it.</summary>
    public bool OnlyHides { get; init; }

    public StencilRule Stencil { get; init; }

    /// <summary>The queue of a material that names none.</summary>
    public int RenderQueue { get; init; } = shading == Shading.Lit ? SolidQueue : BlendedQueue;

    /// <summary>The properties that materials with this shader have, and what each does.</summary>
    public IReadOnlyDictionary<string, ShaderInput> Properties { get; init; } = new Dictionary<string, ShaderInput>();

    /// <summary>The properties that show in the picture.</summary>
    internal KeyValuePair<string, ShaderInput>[] Inputs =>
        field ??= [.. Properties.Where(entry => entry.Value != ShaderInput.Stored)];

    /// <summary>
    /// Makes the shader known to <see cref="Find"/> and to scene files, in place of an earlier one of its name.
    /// </summary>
    public static Shader Register(Shader shader) => registered[shader.Name] = shader;

    public static Shader? Find(string name) =>
        registered.GetValueOrDefault(name) ?? Array.Find(builtIn, shader => shader.Name == name);

    public override string ToString() => Name;
}
