/*
 * Turns the accessors of a glTF document into arrays of floats, vectors or whole numbers. Vectors
 * makes the array, fills it from the accessor's buffer view if there is one, and then lays the
 * sparse patches over it; Indices goes straight to Wholes. Both ways reach the bytes through
 * BytesOf, which checks that the list fits into its view before anything is read. Damaged input
 * mostly ends in an InvalidDataException, so callers must expect one.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Stage.Scenes;

/// <summary>Reads a list of numbers or vectors from a scene file, however it is packed, spaced or patched.</summary>
internal sealed class AccessorReader(GlbDocument document)
{
    /// <summary>
    /// These are the codes that glTF uses for component types. Any other code is refused by SizeOf.
    /// </summary>
    private const int SignedByte = 5120;
    private const int UnsignedByte = 5121;
    private const int SignedShort = 5122;
    private const int UnsignedShort = 5123;
    private const int UnsignedInt = 5125;
    private const int Float = 5126;

    /// <summary>A list without bytes of its own may claim any length; beyond this one it is taken for damaged.</summary>
    private const int LongestList = 50_000_000;

    /// <summary>
    /// Components that the file leaves out, as the alpha of a colour, keep their value in <paramref name="blank"/>.
    /// </summary>
    public T[] Vectors<T>(int index, T blank = default)
        where T : unmanaged
    {
        // T is written through a cast to floats, so it must consist of nothing but floats; its
        // size then tells how many components are wanted.
        JsonElement accessor = document.Accessors[index];
        int width = Unsafe.SizeOf<T>() / sizeof(float);
        int given = accessor.Text("type") switch { "VEC2" => 2, "VEC3" => 3, "VEC4" => 4, _ => 1 };
        // The one mismatch allowed is three components read into four, as for a colour without
        // alpha. Two into four, or four into three, throws.
        if (given != width && (given, width) != (3, 4))
        {
            throw new InvalidDataException($"accessor {index} has {given} components in place of {width}");
        }

        var values = new T[CountOf(accessor)];
        // Needed only where a component will be left unwritten; otherwise the array starts at
        // zero.
        if (given < width)
        {
            Array.Fill(values, blank);
        }

        var packing = new Packing(accessor.Whole("componentType") ?? 0, given, accessor.Flag("normalized") ?? false);
        // An accessor without a view is valid: its elements keep their starting value unless a
        // patch below replaces them.
        if (accessor.Has("bufferView"))
        {
            Unpack(accessor, packing, MemoryMarshal.Cast<T, float>(values.AsSpan()), width);
        }

        if (accessor.Member("sparse") is { ValueKind: JsonValueKind.Object } sparse)
        {
            // The indices carry no count of their own, so the one of the sparse object serves for
            // them and for the values.
            int[] places = Wholes(sparse.Member("indices"), CountOf(sparse));
            var patches = new T[places.Length];
            // A patch replaces the whole element, so it needs the blank too, or a patched colour
            // would get an alpha of 0 in place of the blank's.
            Array.Fill(patches, blank);
            Unpack(sparse.Member("values"), packing, MemoryMarshal.Cast<T, float>(patches.AsSpan()), width);
            for (int i = 0; i < places.Length; i++)
            {
                // A place that is named twice takes its last patch, and one outside the list
                // throws.
                values[places[i]] = patches[i];
            }
        }

        return values;
    }

    public int[] Indices(int index) => Wholes(document.Accessors[index], CountOf(document.Accessors[index]));

    /// <summary>The length that a list claims, before anything of it is read; 0 where reading it will fail anyway.</summary>
    public int ClaimedCount(int? index) =>
        document.Accessors.ElementAtOrDefault(index ?? -1).Whole("count") is int count and >= 0 and <= LongestList ? count : 0;

    /// <summary>
    /// Checked before an array is made, so that a damaged count cannot ask for a huge one.
    /// </summary>
    private static int CountOf(JsonElement accessor) => accessor.Whole("count") is int count and >= 0 and <= LongestList
        ? count
        : throw new InvalidDataException("an accessor has no sensible count");

    private static int SizeOf(int type) => type switch
    {
        SignedByte or UnsignedByte => 1,
        SignedShort or UnsignedShort => 2,
        UnsignedInt or Float => 4,
        _ => throw new InvalidDataException($"{type} is no component type"),
    };

    /// <summary>
    /// Expects the bytes to begin at the wanted component and ignores what follows. Normalized
    /// signed values are cut off at -1 because the lowest one overshoots: -128 / 127 is about
    /// -1.008. The last case is the unsigned int, as SizeOf has turned away unknown types by then.
    /// </summary>
    private static float NumberAt(ReadOnlySpan<byte> bytes, Packing packing) => packing.Type switch
    {
        Float => MemoryMarshal.Read<float>(bytes),
        SignedByte => packing.IsNormalized ? MathF.Max((sbyte)bytes[0] / 127f, -1) : (sbyte)bytes[0],
        UnsignedByte => bytes[0] / (packing.IsNormalized ? 255f : 1),
        SignedShort when packing.IsNormalized => MathF.Max(MemoryMarshal.Read<short>(bytes) / 32767f, -1),
        SignedShort => MemoryMarshal.Read<short>(bytes),
        UnsignedShort => MemoryMarshal.Read<ushort>(bytes) / (packing.IsNormalized ? 65535f : 1),
        _ => MemoryMarshal.Read<uint>(bytes),
    };

    private static int[] Widened(ReadOnlySpan<ushort> shorts)
    {
        var wholes = new int[shorts.Length];
        for (int i = 0; i < wholes.Length; i++)
        {
            wholes[i] = shorts[i];
        }

        return wholes;
    }

    /// <summary>
    /// Reads the elements as lying close together, without regard to the view's stride. The slice
    /// always fits, since BytesOf has checked for a stride of at least the element's size.
    /// </summary>
    private int[] Wholes(JsonElement source, int count)
    {
        int size = SizeOf(source.Whole("componentType") ?? 0);
        ReadOnlySpan<byte> bytes = BytesOf(source, count, size, out _)[..(count * size)];
        return size switch
        {
            1 => Array.ConvertAll(bytes.ToArray(), value => (int)value),
            2 => Widened(MemoryMarshal.Cast<byte, ushort>(bytes)),
            _ => MemoryMarshal.Cast<byte, int>(bytes).ToArray(),
        };
    }

    /// <summary>
    /// The number of elements follows from the target, whose length must be a multiple of width.
    /// Components that the packing lacks are not touched, which is how the blank survives.
    /// </summary>
    private void Unpack(JsonElement source, Packing packing, Span<float> target, int width)
    {
        int size = SizeOf(packing.Type);
        int count = target.Length / width;
        ReadOnlySpan<byte> bytes = BytesOf(source, count, size * packing.Components, out int stride);
        // Floats that lie in the file just as in the target are copied in one go. Three floats at
        // a stride of 12 qualify; at a stride of 24, or read into four, they take the loop.
        if (packing.Type == Float && packing.Components == width && stride == size * width)
        {
            MemoryMarshal.Cast<byte, float>(bytes)[..target.Length].CopyTo(target);
            return;
        }

        for (int i = 0; i < count; i++)
        {
            for (int component = 0; component < packing.Components; component++)
            {
                // The source advances by stride and the target by width. For three floats at a
                // stride of 24 read into four, component 2 of element 1 comes from byte 32 and
                // goes to place 6, while place 7 keeps its blank.
                target[i * width + component] = NumberAt(bytes[(i * stride + component * size)..], packing);
            }
        }
    }

    /// <summary>
    /// Returns the view from the accessor's offset to the view's end, not cut to the list's length,
    /// so callers must keep to count and stride.
    /// </summary>
    private ReadOnlySpan<byte> BytesOf(JsonElement source, int count, int elementSize, out int stride)
    {
        ReadOnlySpan<byte> view = document.View(source.GetProperty("bufferView").GetInt32(), out stride).Span;
        int offset = source.Whole("byteOffset") ?? 0;
        // A stride below the element's size, such as 0, becomes that size, which means that the
        // elements touch.
        stride = Math.Max(stride, elementSize);
        // The last element needs its own size and no full stride: three of 12 bytes at a stride of
        // 16 take 44 bytes. The 1L makes the sum a long, as a large count times the stride could
        // overflow an int and slip past the check.
        return offset < 0 || offset + (count - 1L) * stride + elementSize > view.Length
            ? throw new InvalidDataException("an accessor reaches past its bytes")
            : view[offset..];
    }

    private readonly record struct Packing(int Type, int Components, bool IsNormalized);
}
