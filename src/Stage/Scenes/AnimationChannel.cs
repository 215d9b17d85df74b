using System.Runtime.InteropServices;
using System.Text.Json;

namespace Stage.Scenes;

/// <summary>How one property of one node of a scene file changes in time, in our left-handed coordinates.</summary>
internal sealed class AnimationChannel
{
    public const string Translation = "translation", Rotation = "rotation", Scale = "scale", Weights = "weights";

    /// <summary>Far beyond any sensible figure, and small enough that what is made of it stays a number.</summary>
    private const float LargestFigure = 1e6f;

    private readonly float[] times, values;
    private readonly bool isStepped, isCubic;

    /// <param name="node">Its place in <see cref="SceneFile.Nodes"/>.</param>
    /// <exception cref="InvalidDataException">The figures describe no motion.</exception>
    public AnimationChannel(int node, string path, JsonElement sampler, AccessorReader accessors)
    {
        (Node, Path) = (node, path);
        (isStepped, isCubic) = (sampler.Text("interpolation") == "STEP", sampler.Text("interpolation") == "CUBICSPLINE");
        times = accessors.Vectors<float>(sampler.Whole("input") ?? -1);
        int output = sampler.Whole("output") ?? -1;
        values = path switch
        {
            Translation => Flat(accessors.Vectors<Vector3>(output), point => point with { Z = -point.Z }),
            Rotation => Flat(accessors.Vectors<Vector4>(output), turn => turn with { X = -turn.X, Y = -turn.Y }),
            Scale => Flat(accessors.Vectors<Vector3>(output), size => size),
            _ => accessors.Vectors<float>(output),
        };

        int keys = times.Length * (isCubic ? 3 : 1);
        Width = path switch { Weights => values.Length / Math.Max(keys, 1), Rotation => 4, _ => 3 };
        if (values.Length == 0 || values.Length != (long)keys * Width || !times.Concat(values).All(IsSensible)
            || times[0] < 0 || times.Zip(times.Skip(1)).Any(pair => pair.Second < pair.First))
        {
            throw new InvalidDataException("its times and values do not fit together");
        }
    }

    public int Node { get; }

    public string Path { get; }

    /// <summary>How many numbers one value has.</summary>
    public int Width { get; }

    public float Length => times[^1];

    public static bool IsSensible(float figure) => MathF.Abs(figure) < LargestFigure;

    /// <summary>Before the first key and after the last, the value stands still.</summary>
    public void Sample(float time, Span<float> value)
    {
        int found = Array.BinarySearch(times, time);
        int key = Math.Max(found < 0 ? ~found - 1 : found, 0), next = Math.Min(key + 1, times.Length - 1);
        float span = times[next] - times[key];
        float share = isStepped || span <= 0 ? 0 : Maths.Clamp01((time - times[key]) / span);
        if (Path == Rotation && !isCubic)
        {
            MemoryMarshal.Cast<float, Quaternion>(value)[0] = Quaternion.Slerp(TurnAt(key), TurnAt(next), share);
            return;
        }

        // A key of a spline is three values: the slope that leads in, the value itself, the slope that leads out.
        float eased = share * share * (3 - 2 * share), rest = 1 - share;
        for (int i = 0; i < Width; i++)
        {
            float At(int index) => values[index * Width + i];
            value[i] = isCubic
                ? float.Lerp(At(3 * key + 1), At(3 * next + 1), eased)
                    + span * share * rest * (rest * At(3 * key + 2) - share * At(3 * next))
                : At(key) + (At(next) - At(key)) * share;
        }
    }

    private static float[] Flat<T>(T[] vectors, Converter<T, T> mirror)
        where T : unmanaged => MemoryMarshal.Cast<T, float>(Array.ConvertAll(vectors, mirror).AsSpan()).ToArray();

    private Quaternion TurnAt(int key) => MemoryMarshal.Cast<float, Quaternion>(values.AsSpan())[key];
}
