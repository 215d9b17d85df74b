/*
 * Picks a mesher by the row's kind and finishes both detail levels the same way. Sheets and tubes
 * are first joined with their mirror image if the row is on both sides. Each level then gets
 * fibres, tendons, paint and normals in turn; tendon marking reads the Along and Across that the
 * vertices have by then.
 */
namespace Orvalis.ContentKit.Shapes;

/// <summary>Turns one row of the body table into meshes, with fibres and paint, but without regard to the skin.</summary>
internal static class ShapeMaker
{
    public static Levels Make(ShapeRow row, float grow, Neighbours neighbours)
    {
        Levels levels = row.Kind switch
        {
            ShapeKind.Sheet => OnItsSides(row, SheetMesher.Mesh(row)),
            ShapeKind.Tube => OnItsSides(row, TubeMesher.Mesh(row)),
            _ => SolidMesher.Mesh(row, grow, neighbours),
        };

        // A single line is mapped against the fine mesh for both levels, so their fibres agree.
        Action<ShapeMesh>? mapFibres = row.FibreLines switch
        {
            [] => null,
            [var pull] => new FibreMapper(pull, levels.Fine).Map,
            var fan => new FibreFan(fan).Map,
        };
        return levels.Map(mesh =>
        {
            mapFibres?.Invoke(mesh);
            Tendons.Mark(mesh, row.Tendons);
            Paint(mesh, row);
            mesh.ComputeNormals();
            return TriangleOrder.ForDrawing(mesh);
        });
    }

    private static Levels OnItsSides(ShapeRow row, Levels stored) =>
        row.IsOnBothSides ? stored.Map(mesh => ShapeMesh.Join([mesh, mesh.Mirrored()])) : stored;

    private static void Paint(ShapeMesh mesh, ShapeRow row)
    {
        foreach (Stroke stroke in row.StrokesOf(StrokeKind.Paint))
        {
            foreach (ref Vertex vertex in mesh.Vertices.AsSpan())
            {
                // Strokes layer in row order: two with Amount 0.5 at full cover leave a quarter of
                // the earlier paint.
                vertex.Paint = Vector4.Lerp(vertex.Paint, new Vector4(stroke.Colour, 1),
                    stroke.Amount * stroke.CoverAt(vertex.Position));
            }
        }
    }
}
