/*
 * Compiles and links shader pairs and keeps them in a cache for each thread, keyed by both file
 * names and the switches. A pass calls Get, then Use, and only then the setters, because OpenGL
 * applies a uniform to the program in use and not to the object whose method is called. Each
 * program remembers the locations and last values of its uniforms and skips calls that would
 * change nothing. Programs are no GpuObject: DeleteAll frees the cached ones, and closing a
 * context only empties the cache.
 */
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>
/// A compiled pair of shader sources from the folder Glsl. Setting a uniform to the value it has costs nothing.
/// </summary>
internal sealed class GpuProgram
{
    private const string Folder = "Stage.Rendering.Glsl.";
    private const string NeutralFragment = "out vec4 result; void main() { result = vec4(0.72, 0.72, 0.72, 1.0); }";

    private readonly Dictionary<string, Uniform> uniforms = [];
    private readonly uint id;

    /// <summary>
    /// The programs' numbers mean nothing once their context is gone, so the cache must not hand
    /// them out again.
    /// </summary>
    static GpuProgram() => Gpu.Closing += () => Compiled.Clear();

    /// <summary>A program that the driver refuses is logged and draws plain grey.</summary>
    public GpuProgram(string name, string vertexSource, string fragmentSource)
    {
        id = Link(vertexSource, fragmentSource, out string? complaint);
        if (complaint is not null)
        {
            Log.Error($"{name}: the shader does not compile: {complaint.ReplaceLineEndings(" ").Trim()}");
            Gpu.GL.DeleteProgram(id);
            // Keeps the vertex shader, so the shape still shows in grey. A complaint about this
            // second attempt is dropped; if the vertex source was at fault, linking fails again.
            id = Link(vertexSource, NeutralFragment, out _);
        }
    }

    // Each thread that draws has a context of its own.
    [field: ThreadStatic]
    private static Dictionary<(string, string, string), GpuProgram> Compiled => field ??= [];

    /// <param name="switches">Names to define, with blanks between them.</param>
    public static GpuProgram Get(string vertexFile, string fragmentFile, string switches = "")
    {
        if (!Compiled.TryGetValue((vertexFile, fragmentFile, switches), out GpuProgram? program))
        {
            // Switches "A B" become two lines, "#define A" and "#define B", put before both
            // sources. The key holds the string as given, so "B A" compiles a second program.
            string defines =
                string.Concat(switches.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => $"#define {name}\n"));
            program = new GpuProgram($"Glsl/{fragmentFile}", defines + SourceOf(vertexFile), defines + SourceOf(fragmentFile));
            Compiled[(vertexFile, fragmentFile, switches)] = program;
        }

        return program;
    }

    /// <summary>For a context that goes on: the driver takes megabytes for each program.</summary>
    public static void DeleteAll()
    {
        // OpenGL puts off deleting a program that is in use, so none may be in use here.
        Gpu.GL.UseProgram(0);
        foreach (GpuProgram program in Compiled.Values)
        {
            Gpu.GL.DeleteProgram(program.id);
        }

        // Programs fetched earlier are dead from here on; callers must ask Get for them again.
        Compiled.Clear();
    }

    /// <summary>All sources, one after the other.</summary>
    public static string AllSources() => string.Concat(typeof(GpuProgram).Assembly.GetManifestResourceNames()
        .Where(name => name.StartsWith(Folder, StringComparison.Ordinal))
        .Order(StringComparer.Ordinal)
        .Select(name => SourceOf(name[Folder.Length..])));

    public void Use() => Gpu.GL.UseProgram(id);

    public void Set(string name, Vector4 value)
    {
        Uniform uniform = UniformOf(name);
        // Compares with the value last sent through this object, so setting the uniform by any
        // other way would make this check skip needed calls.
        if (uniform.Vector != value)
        {
            uniform.Vector = value;
            Gpu.GL.Uniform4(uniform.Location, value.X, value.Y, value.Z, value.W);
        }
    }

    public unsafe void Set(string name, Matrix4x4 value)
    {
        Uniform uniform = UniformOf(name);
        if (uniform.Matrix != value)
        {
            uniform.Matrix = value;
            // Sent untransposed: the rows of the .NET matrix become the columns of the shader's,
            // which suits a shader that writes matrix * vector.
            Gpu.GL.UniformMatrix4(uniform.Location, 1, false, &value.M11);
        }
    }

    public void SetTexture(string name, int unit, uint texture)
    {
        GL gl = Gpu.GL;
        gl.Uniform1(UniformOf(name).Location, unit);
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        // A sampler object left on this unit would override the texture's own filters and
        // wrapping.
        gl.BindSampler((uint)unit, 0);
        gl.BindTexture(TextureTarget.Texture2D, texture);
    }

    private static string SourceOf(string file)
    {
        // A name that is not among the embedded resources gives a null stream, and the reader's
        // constructor throws.
        using var reader = new StreamReader(typeof(GpuProgram).Assembly.GetManifestResourceStream(Folder + file)!);
        return reader.ReadToEnd();
    }

    private static uint Link(string vertexSource, string fragmentSource, out string? complaint)
    {
        GL gl = Gpu.GL;
        uint program = gl.CreateProgram();
        uint vertex = Attach(program, ShaderType.VertexShader, vertexSource);
        uint fragment = Attach(program, ShaderType.FragmentShader, fragmentSource);
        gl.LinkProgram(program);
        gl.GetProgram(program, ProgramPropertyARB.LinkStatus, out int isLinked);
        // The logs must be read before the shaders are deleted. Compile errors are not checked one
        // by one, since a shader that failed to compile makes the link fail too.
        complaint =
            isLinked == 0 ? gl.GetShaderInfoLog(vertex) + gl.GetShaderInfoLog(fragment) + gl.GetProgramInfoLog(program) : null;
        // Only marks them: they stay attached, and go when the program is deleted.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        return program;
    }

    private static uint Attach(uint program, ShaderType type, string source)
    {
        GL gl = Gpu.GL;
        uint shader = gl.CreateShader(type);
        // The version must come before everything but comments and blanks, so it is added here,
        // ahead of the defines, and the source files must not bring their own.
        gl.ShaderSource(shader, "#version 410 core\n" + source);
        gl.CompileShader(shader);
        gl.AttachShader(program, shader);
        return shader;
    }

    private Uniform UniformOf(string name)
    {
        if (!uniforms.TryGetValue(name, out Uniform? uniform))
        {
            // A name that the linked program does not use gets location -1, which is remembered
            // too; OpenGL silently ignores values sent there.
            uniforms[name] = uniform = new Uniform(Gpu.GL.GetUniformLocation(id, name));
        }

        return uniform;
    }

    // Uniforms start at zero, as these do.
    private sealed class Uniform(int location)
    {
        public int Location => location;

        public Vector4 Vector { get; set; }

        public Matrix4x4 Matrix { get; set; }
    }
}
