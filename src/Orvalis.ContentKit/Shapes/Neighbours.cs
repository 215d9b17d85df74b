using System.Runtime.CompilerServices;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Gives a solid the other shapes that it starts from or is worked with, as they are before any skin presses them.</summary>
internal sealed class Neighbours(Func<ShapeRow, ShapeMesh> meshOf)
{
    /// <summary>A hemisphere serves each of its gyri, and indexing it takes longer than some shapes.</summary>
    private static readonly ConditionalWeakTable<ShapeMesh, SurfaceIndex> Indices = [];

    public Field FieldOf(IEnumerable<ShapeUse> uses, float reach) =>
        new Enclosed([.. uses.SelectMany(Bodies).Select(mesh => Indices.GetValue(mesh, each => new SurfaceIndex(each)))], reach);

    public Bounds BoundsOf(IEnumerable<ShapeUse> uses) => Bounds.Around(uses.Select(use => MeshOf(use).MeasureBounds()));

    private ShapeMesh MeshOf(ShapeUse use) => use.IsMirrored ? meshOf(use.Shape).Mirrored() : meshOf(use.Shape);

    /// <summary>Strings and nets may pass through each other, so the nearest surface would not tell inside from outside.</summary>
    private IEnumerable<ShapeMesh> Bodies(ShapeUse use) =>
        use.Shape.Kind is ShapeKind.Tube or ShapeKind.Sheet ? MeshPieces.Apart(MeshOf(use)) : [MeshOf(use)];
}
