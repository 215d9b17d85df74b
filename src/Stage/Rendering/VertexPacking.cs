using System.Runtime.CompilerServices;

namespace Stage.Rendering;

/// <summary>
/// Normals and colours in a third and in half of the room, which no eye can tell. A body has two million of each, and a
/// software renderer holds them a second time.
/// </summary>
// These loops meet millions of vertices in the program's first moments, too early for the runtime to have tuned them.
internal static class VertexPacking
{
    private const float MostInTenBits = 511;
    private const float MostInSixteenBits = ushort.MaxValue;

    /// <summary>Ten bits for each direction, x in the lowest.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static uint[] Pack(ReadOnlySpan<Vector3> normals)
    {
        uint[] packed = new uint[normals.Length];
        for (int i = 0; i < packed.Length; i++)
        {
            Vector3 normal = normals[i];

            // Above zero, cutting off the fraction rounds. A normal of no length stays one.
            Vector3 steps = normal * (MostInTenBits / MathF.Max(normal.Length(), 1e-20f)) + new Vector3(512.5f);
            packed[i] = TenBits(steps.X) | TenBits(steps.Y) << 10 | TenBits(steps.Z) << 20;
        }

        return packed;
    }

    /// <summary>Sixteen bits for each channel, red in the lowest.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static ulong[] Pack(ReadOnlySpan<Vector4> colors)
    {
        ulong[] packed = new ulong[colors.Length];
        for (int i = 0; i < packed.Length; i++)
        {
            Vector4 steps = Vector4.Clamp(colors[i], Vector4.Zero, Vector4.One) * MostInSixteenBits + new Vector4(0.5f);
            (uint redGreen, uint blueAlpha) = ((uint)steps.X | (uint)steps.Y << 16, (uint)steps.Z | (uint)steps.W << 16);
            packed[i] = redGreen | (ulong)blueAlpha << 32;
        }

        return packed;
    }

    public static Vector3 Normal(uint packed) =>
        new Vector3((int)(packed << 22) >> 22, (int)(packed << 12) >> 22, (int)(packed << 2) >> 22) / MostInTenBits;

    public static Vector4 Color(ulong packed) =>
        new Vector4((ushort)packed, (ushort)(packed >> 16), (ushort)(packed >> 32), (ushort)(packed >> 48)) / MostInSixteenBits;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static uint TenBits(float steps) => (uint)((int)steps - 512) & 0x3FF;
}
