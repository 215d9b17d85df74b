using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Up to eight boxes, one in each lane; the other lanes hold empty ones, which are infinitely far from everything.</summary>
internal readonly struct EightBoxes
{
    private readonly Lanes min, max;

    public EightBoxes(ReadOnlySpan<Bounds> boxes)
    {
        Span<Vector3> lows = stackalloc Vector3[Lanes.Count], highs = stackalloc Vector3[Lanes.Count];
        for (int lane = 0; lane < Lanes.Count; lane++)
        {
            (lows[lane], highs[lane]) = lane < boxes.Length ? boxes[lane] : Bounds.Empty;
        }

        (min, max) = (Lanes.Load(lows), Lanes.Load(highs));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Floats DistanceSquared(in Lanes point) =>
        new Lanes(Gap(min.X, max.X, point.X), Gap(min.Y, max.Y, point.Y), Gap(min.Z, max.Z, point.Z)).LengthSquared();

    /// <summary>A bit for each box that a ray from the point along z meets.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public uint MetAlongZ(in Lanes point) =>
        (Vector256.Equals(Gap(min.X, max.X, point.X) + Gap(min.Y, max.Y, point.Y), Floats.Zero)
            & Vector256.GreaterThanOrEqual(max.Z, point.Z)).ExtractMostSignificantBits();

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Floats Gap(Floats low, Floats high, Floats at) =>
        Vector256.MaxNative(Vector256.MaxNative(low - at, at - high), Floats.Zero);
}
