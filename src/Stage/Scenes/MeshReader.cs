/*
 * Builds one MeshPart for each triangle primitive of a mesh. Read passes each primitive to
 * ReadPrimitive, which fetches its lists through the AccessorReader, negates Z and reverses the
 * triangles to match. Failures that Damage recognises end in a box from StandIn, so one broken
 * piece does not cost the others. BytesClaimedBy works from the claimed counts alone, so it can be
 * asked before anything is read.
 */
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Stage.Scenes;

/// <summary>One piece of a file's mesh, with the number of its material if it names one.</summary>
internal sealed record MeshPart(Mesh Mesh, int? Material, bool IsStandIn = false)
{
    /// <summary>
    /// Their steps follow the vertices of Mesh as it finally is, after any splitting into facets.
    /// </summary>
    public MorphTarget[] Targets { get; init; } = [];

    /// <summary>Of the targets, while nothing animates them.</summary>
    public float[] Weights { get; init; } = [];
}

/// <summary>Turns the meshes of a scene file, which is right-handed, into ours.</summary>
internal sealed class MeshReader(GlbDocument document, string path)
{
    private const int Triangles = 4;
    private const int Strip = 5;
    private const int Fan = 6;

    /// <summary>Position, normal, colour and texture coordinates.</summary>
    private const long BytesPerVertex = 48;

    /// <summary>Position and normal.</summary>
    private const long BytesPerTarget = 24;

    private readonly AccessorReader accessors = new(document);

    /// <summary>Points and lines are left out. A broken piece is logged and becomes a box of the size that it claims.</summary>
    public MeshPart[] Read(JsonElement mesh, int index)
    {
        string name = mesh.Text("name") ?? $"mesh {index}";
        List<MeshPart> parts = [];
        foreach (JsonElement primitive in mesh.Items("primitives"))
        {
            // Without a mode the comparison with null is false, so the piece is kept and read as
            // plain triangles.
            if (primitive.Whole("mode") < Triangles)
            {
                continue;
            }

            try
            {
                parts.Add(ReadPrimitive(primitive, name) with { Weights = Sensible(mesh.Numbers("weights")) });
            }
            catch (Exception error) when (Damage.Is(error))
            {
                Log.Error($"{path}: \"{name}\" is broken: {Damage.Describe(error)}");
                parts.Add(new MeshPart(StandIn(primitive), null, IsStandIn: true));
            }
        }

        return [.. parts];
    }

    /// <summary>About what <see cref="Read"/> would take of memory.</summary>
    public long BytesClaimedBy(JsonElement mesh) => mesh.Items("primitives").Sum(primitive =>
        (BytesPerVertex + BytesPerTarget * primitive.Items("targets").Length)
        * accessors.ClaimedCount(primitive.Member("attributes").Whole("POSITION"))
        + (long)sizeof(int) * accessors.ClaimedCount(primitive.Whole("indices")));

    /// <summary>
    /// Works in place and returns the same array, so a second call on it would undo the first.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static Vector3[] Mirrored(Vector3[] vectors)
    {
        for (int i = 0; i < vectors.Length; i++)
        {
            vectors[i].Z = -vectors[i].Z;
        }

        return vectors;
    }

    /// <summary>
    /// Negating Z turns each triangle inside out; swapping its last two corners, 0 1 2 to 0 2 1,
    /// turns it back. It also works in place, and one or two corners left over at the end stay as
    /// they are.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static int[] TurnedRound(int[] triangles)
    {
        for (int i = 0; i + 2 < triangles.Length; i += 3)
        {
            (triangles[i + 1], triangles[i + 2]) = (triangles[i + 2], triangles[i + 1]);
        }

        return triangles;
    }

    private static int[] Unrolled(int[] corners, bool isFan)
    {
        List<int> triangles = [];
        for (int i = 0; i + 2 < corners.Length; i++)
        {
            // In a strip each second triangle runs the other way, so its last two corners are
            // swapped: a b c d gives a b c and b d c. A fan keeps its first corner and gives a b c
            // and a c d. Fewer than three corners give nothing.
            int odd = isFan ? 0 : i % 2;
            triangles.AddRange([corners[isFan ? 0 : i], corners[i + 1 + odd], corners[i + 2 - odd]]);
        }

        return [.. triangles];
    }

    /// <summary>Without normals a mesh is meant to be flat, so no two triangles can share a vertex.</summary>
    private static Mesh Faceted(Mesh mesh)
    {
        // Each corner gets a vertex of its own: two triangles that shared four vertices now have
        // six. Steps in ReadPrimitive spreads the morph targets in the same corner order, and the
        // two must stay alike.
        int[] triangles = mesh.GetTriangles();
        T[]? PerCorner<T>(T[]? values) => values is null ? null : Array.ConvertAll(triangles, vertex => values[vertex]);
        return new Mesh(PerCorner(mesh.Positions)!, [.. Enumerable.Range(0, triangles.Length)])
        {
            Name = mesh.Name,
            PackedColors = PerCorner(mesh.PackedColors),
            TextureCoordinates = PerCorner(mesh.TextureCoordinates),
        };
    }

    /// <summary>
    /// NaN and infinity fail the test too, since neither is less than the limit.
    /// </summary>
    private static float[] Sensible(float[] weights) =>
        Array.TrueForAll(weights, AnimationChannel.IsSensible)
            ? weights
            : throw new InvalidDataException("a weight is out of all bounds");

    private MeshPart ReadPrimitive(JsonElement primitive, string name)
    {
        JsonElement attributes = primitive.Member("attributes");
        int positionList = attributes.Whole("POSITION") ?? throw new InvalidDataException("it has no positions");
        Vector3[] positions = Mirrored(accessors.Vectors<Vector3>(positionList));
        Vector3[]? normals =
            PerVertex(attributes.Whole("NORMAL"), positions.Length, Vector3.Zero) is { } given ? Mirrored(given) : null;
        int[] corners =
            primitive.Whole("indices") is int list ? accessors.Indices(list) : [.. Enumerable.Range(0, positions.Length)];
        int? mode = primitive.Whole("mode");
        // Strips and fans are unrolled first, because the swap works on separate triples of
        // corners.
        int[] triangles = TurnedRound(mode is Strip or Fan ? Unrolled(corners, mode == Fan) : corners);
        Vector4[]? colors = PerVertex(attributes.Whole("COLOR_0"), positions.Length, Vector4.One);
        Vector2[]? places = PerVertex(attributes.Whole("TEXCOORD_0"), positions.Length, Vector2.Zero);
        var mesh = new Mesh(positions, triangles, normals) { Name = name, Colors = colors, TextureCoordinates = places };
        // PerVertex has already refused lists that are too long, so this count catches those that
        // are too short and those with a step out of bounds: three good steps for four vertices
        // throw. Without normals the mesh will be split into facets, so the steps are spread over
        // the corners as well.
        Vector3[]? Steps(int? accessor) => PerVertex(accessor, positions.Length, Vector3.Zero) switch
        {
            null => null,
            var steps when steps.Count(step => AnimationChannel.IsSensible(step.Length())) < positions.Length =>
                throw new InvalidDataException("a morph target does not fit it"),
            var steps when normals is null => Mirrored(Array.ConvertAll(triangles, vertex => steps[vertex])),
            var steps => Mirrored(steps),
        };

        return new MeshPart(normals is null ? Faceted(mesh) : mesh, primitive.Whole("material"))
        {
            Targets = Array.ConvertAll(primitive.Items("targets"),
                target => new MorphTarget(Steps(target.Whole("POSITION")), Steps(target.Whole("NORMAL")))),
        };
    }

    // The length is compared before the list is made, since a damaged one may claim gigabytes.
    private T[]? PerVertex<T>(int? list, int vertexCount, T blank)
        where T : unmanaged
    {
        // Null tells the caller that the file names no such list, which for normals decides
        // whether the mesh becomes faceted.
        if (list is not int index)
        {
            return null;
        }

        return accessors.ClaimedCount(index) > vertexCount
            ? throw new InvalidDataException($"accessor {index} has more values than there are vertices")
            : accessors.Vectors(index, blank);
    }

    private Mesh StandIn(JsonElement primitive)
    {
        try
        {
            // Without a position list the index is -1, which throws and leads to the small box
            // below.
            JsonElement positions = document.Accessors[primitive.Member("attributes").Whole("POSITION") ?? -1];
            // Mirroring exchanges near and far: Z from 1 to 3 becomes -1 to -3. The bounds are
            // therefore worked out again from both corners. A min or max with fewer than three
            // numbers throws and also ends in the small box.
            Vector3[] corners = Mirrored([new Vector3(positions.Numbers("min")), new Vector3(positions.Numbers("max"))]);
            return MeshGeometry.Box(MeshGeometry.BoundsOf(corners));
        }
        catch (Exception error) when (Damage.Is(error))
        {
            return Mesh.Box(new Vector3(0.1f));
        }
    }
}
