using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Stage.Scenes;

/// <summary>What a scene file may say of its binary half, as "checksum" in the extras of its "asset": a CRC-32C.</summary>
public static class DataChecksum
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static uint Of(ReadOnlySpan<byte> data)
    {
        uint sum = uint.MaxValue;
        foreach (ulong word in MemoryMarshal.Cast<byte, ulong>(data))
        {
            sum = BitOperations.Crc32C(sum, word);
        }

        foreach (byte rest in data[^(data.Length % sizeof(ulong))..])
        {
            sum = BitOperations.Crc32C(sum, rest);
        }

        return ~sum;
    }
}
