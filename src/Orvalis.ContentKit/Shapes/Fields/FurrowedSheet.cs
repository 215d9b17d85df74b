using System.Collections.Concurrent;
using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>How deep a folded sheet lies in its furrows, on a grid that all its parts share. Only what they ask for is measured.</summary>
/// <param name="outline">The sheet's outside without its furrows.</param>
/// <param name="shallow">How far below the outline the outside reaches.</param>
internal sealed class FurrowedSheet(Field sheet, Field outline, float shallow)
{
    /// <summary>The points of a block lie so many a side, and a millimetre apart.</summary>
    public const int Side = Lanes.Count;

    /// <summary>The sheet counts without its skin, or banks that nearly touch would be one.</summary>
    private const float Skin = 0.35f;

    private readonly ConcurrentDictionary<GridPoint, float[]> blocks = [];

    public static GridPoint BlockAt(Vector3 point)
    {
        Vector3 block = point / Side;
        return new((int)MathF.Floor(block.X), (int)MathF.Floor(block.Y), (int)MathF.Floor(block.Z));
    }

    /// <summary>How far below the outside each point of a block lies, x running fastest; below zero where there is no sheet.</summary>
    public float[] DepthsIn(GridPoint block) => blocks.GetOrAdd(block, Measure);

    private float[] Measure(GridPoint block)
    {
        Vector3 first = block.ToVector() * Side, centre = first + new Vector3((Side - 1) / 2f);
        (Field nearSheet, Field nearOutline) = (sheet.Near(centre, 0.87f * Side), outline.Near(centre, 0.87f * Side));
        float[] depths = new float[Side * Side * Side];
        for (int row = 0; row < Side * Side; row++)
        {
            var points = new Lanes(
                Lanes.All(first.X) + Floats.Indices, Lanes.All(first.Y + row % Side), Lanes.All(first.Z + row / Side));
            Floats isSheet = Vector256.LessThan(nearSheet.At(points), Lanes.All(-Skin)), found = Lanes.All(-1);
            if (isSheet != Floats.Zero)
            {
                Floats below = Vector256.MaxNative(-nearOutline.At(points) - Lanes.All(shallow), Floats.Zero);
                found = Vector256.ConditionalSelect(isSheet, below, found);
            }

            found.CopyTo(depths, row * Side);
        }

        return depths;
    }
}
