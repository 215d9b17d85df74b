using System.Runtime.CompilerServices;

namespace Stage.Rendering;

/// <summary>
/// Three vertex numbers for each triangle. Nearly every mesh has few enough vertices to number them in half the room.
/// </summary>
internal sealed class Corners
{
    /// <exception cref="ArgumentException">The numbers do not describe triangles.</exception>
    public Corners(int[] numbers, int vertexCount)
    {
        MeshGeometry.CheckTriangles(numbers, vertexCount);
        Count = numbers.Length;
        if (vertexCount > ushort.MaxValue)
        {
            Wide = numbers;
        }
        else
        {
            Narrow = Narrowed(numbers);
        }
    }

    public int Count { get; }

    /// <summary>None if there are too many vertices.</summary>
    public ushort[]? Narrow { get; }

    /// <summary>Only if there is no <see cref="Narrow"/>.</summary>
    public int[]? Wide { get; }

    public int[] ToArray()
    {
        int[] numbers = new int[Count];
        CopyTo(numbers, 0);
        return numbers;
    }

    /// <summary>Fills the list from the first number on, as far as there are any, and returns that part of it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Span<int> CopyTo(Span<int> list, int first)
    {
        list = list[..Math.Min(list.Length, Count - first)];
        if (Narrow is null)
        {
            Wide.AsSpan(first, list.Length).CopyTo(list);
            return list;
        }

        ReadOnlySpan<ushort> source = Narrow.AsSpan(first, list.Length);
        for (int i = 0; i < list.Length; i++)
        {
            list[i] = source[i];
        }

        return list;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static ushort[] Narrowed(int[] numbers)
    {
        ushort[] narrow = new ushort[numbers.Length];
        for (int i = 0; i < numbers.Length; i++)
        {
            narrow[i] = (ushort)numbers[i];
        }

        return narrow;
    }
}
