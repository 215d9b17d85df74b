/*
 * Builds a field that is negative inside the shape, samples it into a mesh and simplifies that
 * into a fine and a coarse level. Strokes act at two stages: those that shape the solid are folded
 * into the field before sampling, while Trim, Prune and Fill move the surface of the sampled mesh.
 * A part of a mass starts from the field of the whole mass and is cut out along borders drawn
 * between the seeds of the parts. Furrowed masses share one static table of sheets, so that their
 * parts meet at the same furrows.
 */
using System.Runtime.CompilerServices;

namespace Orvalis.ContentKit.Shapes;

/// <summary>Makes the shapes that are described as fields: solids, the parts of a mass, and the skin.</summary>
internal static class SolidMesher
{
    private const int FewestTriangles = 24;

    /// <summary>More samples than this mean a slip in the table, and would fill the memory.</summary>
    private const float MostSamples = 1e9f;

    /// <summary>A part whose seeds all lie deeper than this under the outline of its mass does not reach the outside.</summary>
    private const float FurrowDepth = 12, MostDepth = 50;

    /// <summary>With cells below this a sheet is so thin that the side of a point is only sure where it is measured.</summary>
    private const float FineCell = 0.5f;

    /// <summary>Of the masses with furrows.</summary>
    private static readonly ConditionalWeakTable<ShapeRow, FurrowedSheet> Sheets = [];

    public static Levels Mesh(ShapeRow row, float grow, Neighbours neighbours)
    {
        // Strokes run in row order, and kinds not listed here leave the mesh as it is. Prune
        // samples the field anew instead of moving the core back out, which keeps detail that
        // rounding would lose. With an Amount of 2 the core lies 2 inside and the limit 3 outside
        // that, so about 1 may stand out from a flat face. An empty core is passed on and ends in
        // the error below.
        ShapeMesh sampled = row.Strokes.Aggregate(Sample(row, grow, neighbours), (mesh, stroke) => stroke.Kind switch
        {
            StrokeKind.Trim => Moved(Moved(mesh, -stroke.Amount, row.Cell), stroke.Amount, row.Cell),
            // What stands out from the trimmed shape by more than its rounded edges do is lost.
            StrokeKind.Prune => Moved(mesh, -stroke.Amount, row.Cell) is var core && core.TriangleCount == 0
                ? core
                : Sample(row, grow, neighbours, At(core, 1.5f * stroke.Amount, row.Cell)),
            StrokeKind.Fill => Moved(Moved(mesh, stroke.Amount, row.Cell), -stroke.Amount, row.Cell),
            _ => mesh,
        });
        ShapeMesh mesh = MeshPieces.WithoutCrumbs(sampled, row.Kind == ShapeKind.Skin ? 0.3f : 0.02f);
        if (mesh.TriangleCount == 0)
        {
            throw row.Source.Error($"\"{row.Id}\" has no surface: it is cut away, or thinner than its cell");
        }

        Stroke[] smoothing = [.. row.StrokesOf(StrokeKind.Smooth)], details = [.. row.StrokesOf(StrokeKind.Detail)];
        if (smoothing.Length > 0)
        {
            MeshSmoother.Smooth(mesh, point => Strongest(smoothing, point, 0));
        }

        var simplifier = new Simplifier(mesh, point => Strongest(details, point, 1));
        ShapeMesh fine = simplifier.Within(row.Tolerance, 12 * row.Cell);
        // The share is taken of the fine level, not of the sampled mesh: 10,000 muscular triangles
        // give 1,250, while 100 at a share of 0.065 would give 6 and are raised to 24.
        int coarse = Math.Max(FewestTriangles, (int)(CoarseShare(row) * fine.TriangleCount));
        return new Levels(fine, simplifier.DownTo(coarse, row.Tolerance));
    }

    /// <summary>What makes the outline of the body keeps more than what mostly lies hidden.</summary>
    private static float CoarseShare(ShapeRow row) => row.System switch
    {
        "integumentary" => 0.13f,
        "muscular" => 0.125f,
        _ => 0.065f,
    };

    /// <summary>
    /// Overlapping strokes do not add up; the strongest counts. The search starts at the value for
    /// elsewhere, so an Amount below that has no effect. With 1 elsewhere, an Amount of 3 at half
    /// cover gives 2.
    /// </summary>
    private static float Strongest(Stroke[] strokes, Vector3 point, float elsewhere)
    {
        float strongest = elsewhere;
        foreach (Stroke stroke in strokes)
        {
            strongest = MathF.Max(strongest, float.Lerp(elsewhere, stroke.Amount, stroke.CoverAt(point)));
        }

        return strongest;
    }

    /// <summary>The surface at an even distance. To go in and out again loses what is thinner than both ways, and rounds the rest.</summary>
    private static ShapeMesh Moved(ShapeMesh mesh, float distance, float cell) => mesh.TriangleCount == 0 ? mesh : SurfaceNets.Mesh(
        At(mesh, distance, cell), mesh.MeasureBounds().Grown(MathF.Max(distance, 0) + (2 * cell)), cell);

    /// <summary>
    /// The field whose surface lies the given distance outside the mesh, or inside it when
    /// negative. Renews the normals of the mesh in place.
    /// </summary>
    private static Grown At(ShapeMesh mesh, float distance, float cell)
    {
        mesh.ComputeNormals();
        return new Grown(new Enclosed([new SurfaceIndex(mesh)], 2 * cell, cell < FineCell ? null : distance), distance);
    }

    private static ShapeMesh Sample(ShapeRow row, float grow, Neighbours neighbours, Field? limit = null)
    {
        // A part is sampled from the field and within the box of its whole mass; its own strokes
        // are worked in afterwards, so they do not touch its neighbours. Growth follows the cut,
        // so a grown part reaches past its borders, and the limit comes last, so growth cannot
        // pass it.
        ShapeRow source = row.Mass ?? row;
        Field field = Sculpted(source, neighbours, row.Cell);
        field = row.Mass is null ? field : new Part(Worked(field, row, neighbours, row.Cell),
            BorderOf(row, neighbours), row.Blend, 0.16f * row.Cell);
        field = grow > 0 ? new Grown(field, grow) : field;
        field = limit is null ? field : new Common(field, limit, 0.1f);

        Bounds bounds = Bounds.Around(source.StrokesOf(StrokeKind.Add).Select(stroke => stroke.Ellipsoids.Bounds));
        // The appended 0 keeps Max from failing on a row without strokes.
        float brushing = source.Strokes.Select(s => s.Kind == StrokeKind.Swell ? s.Amount : s.Vector.Length()).Append(0).Max();
        float growth = source.Strokes.Where(s => s.Kind is StrokeKind.Grow or StrokeKind.Join).Sum(s => MathF.Max(s.Amount, 0));
        // A Blend of 2, grow of 1, growth of 3 and brushing of 4 widen the box by 6 + 1 + 3 + 8 =
        // 18. Negative amounts were counted as 0, so they never shrink it.
        bounds = bounds.With(source.Ellipsoids?.Bounds ?? Bounds.Empty)
            .With(neighbours.BoundsOf([.. source.Origins, .. source.StrokesOf(StrokeKind.Join).SelectMany(s => s.Tools)]))
            .Grown(3 * source.Blend + grow + growth + 2 * brushing);
        Vector3 samples = bounds.Size / row.Cell;
        // Checked before sampling starts: a box of 500 mm each way passes with a cell of 0.5, at
        // 1000 samples a side, but not with 0.4, at 1250.
        if (samples.X * samples.Y * samples.Z > MostSamples)
        {
            throw row.Source.Error($"\"{row.Id}\" is {bounds.Size.Length():F0} mm across, too large for its cell");
        }

        if (row.StrokesOf(StrokeKind.Magnify).FirstOrDefault() is not { } glass)
        {
            return SurfaceNets.Mesh(field, bounds, row.Cell);
        }

        // Only the first region of the first Magnify stroke counts. Meshing takes place in the
        // enlarged space with the cell unchanged, so the region gets finer triangles; the vertices
        // must then be carried back to their real places.
        var magnified = new Magnified(field, glass.Stored.Added[0].Centre, glass.Stored.Added[0].Radii.X, glass.Amount);
        ShapeMesh mesh = SurfaceNets.Mesh(magnified, magnified.Enlarge(bounds), row.Cell);
        foreach (ref Vertex vertex in mesh.Vertices.AsSpan())
        {
            vertex.Position = magnified.ToReal(vertex.Position);
        }

        return mesh;
    }

    /// <summary>
    /// A row without ellipsoids starts from the shapes it names as origins. Folds come before the
    /// strokes, which therefore work on the folded solid.
    /// </summary>
    private static Field Sculpted(ShapeRow row, Neighbours neighbours, float cell)
    {
        Field field = row.Ellipsoids?.ToField(row.Blend) ?? neighbours.FieldOf(row.Origins, 2 * cell + 4 * row.Blend);
        field = row.Folds is null ? field : new Folded(field, row.Folds);
        return Worked(field, row, neighbours, cell);
    }

    /// <summary>
    /// Each stroke works on the result of those before it, so a Carve does not cut what a later Add
    /// puts on. Add and Carve blend into the solid by Amount, but Join and Yield by Edge, because
    /// ToolOf has already used their Amount to grow the tool.
    /// </summary>
    private static Field Worked(Field field, ShapeRow row, Neighbours neighbours, float cell) =>
        row.Strokes.Aggregate(field, (solid, stroke) => stroke.Kind switch
        {
            StrokeKind.Add => new Combination(solid, stroke.Ellipsoids.ToField(stroke.Edge), stroke.Amount, carves: false),
            StrokeKind.Carve => new Combination(solid, stroke.Ellipsoids.ToField(stroke.Edge), stroke.Amount, carves: true),
            StrokeKind.Join => new Combination(solid, ToolOf(stroke, neighbours, cell), stroke.Edge, carves: false),
            StrokeKind.Yield => new Combination(solid, ToolOf(stroke, neighbours, cell), stroke.Edge, carves: true),
            StrokeKind.Within => new Common(solid, ToolOf(stroke, neighbours, cell), stroke.Edge),
            StrokeKind.Grow => new Grown(solid, stroke.Amount),
            StrokeKind.Hollow => new Hollowed(solid, stroke.Amount),
            StrokeKind.Drag => new Brushed(solid, Dabs(stroke, row), 0),
            StrokeKind.Swell => new Brushed(solid, Dabs(stroke, row), stroke.Amount),
            _ => solid,
        });

    /// <summary>
    /// Named tools win over the stroke's own ellipsoids. A Yield with an Amount of 1 thus leaves a
    /// gap of about 1 around its tool.
    /// </summary>
    private static Grown ToolOf(Stroke stroke, Neighbours neighbours, float cell) => new(
        stroke.Tools.Length > 0 ? neighbours.FieldOf(stroke.Tools, 2 * cell + 4 * stroke.Edge) : stroke.Ellipsoids.ToField(stroke.Edge),
        stroke.Amount);

    /// <summary>
    /// A region centred on the middle plane is not mirrored, or it would be applied twice in one
    /// place.
    /// </summary>
    private static (Ellipsoid, Vector3)[] Dabs(Stroke stroke, ShapeRow row) =>
    [
        .. stroke.Stored.Added.Select(region => (region, stroke.Vector)),
        .. stroke.Stored.Added.Where(region => row.IsOnBothSides && region.Centre.X != 0)
            .Select(region => (region.Mirrored(), stroke.Vector.Mirrored())),
    ];

    private static Field BorderOf(ShapeRow part, Neighbours neighbours)
    {
        if (part.Mass!.StrokesOf(StrokeKind.Furrows).FirstOrDefault() is not { } furrows)
        {
            return TerritoryOf(part, part.Mass.Parts);
        }

        Field outline = neighbours.FieldOf(furrows.Tools, MostDepth);
        // One seed near the outside is enough: depths of 15 and 8 put a part among those that
        // reach it, since 8 is not over 12. A lookup gives an empty group for a missing key, so
        // either group may be empty.
        ILookup<bool, ShapeRow> parts = part.Mass.Parts.ToLookup(member => member.Seeds.All(seed => outline.At(seed) < -FurrowDepth));
        // The first part to ask builds the sheet, with the cell of the mass rather than its own,
        // and the others reuse it. The table does not keep the mass alive.
        FurrowedSheet sheet = Sheets.GetValue(part.Mass, mass => new(Sculpted(mass, neighbours, mass.Cell), outline, furrows.Amount));
        return new FurrowTerritory(part.Seeds, TerritoryOf(part, parts[false]), TerritoryOf(part, parts[true]), sheet);
    }

    /// <summary>How the seeds of some parts of a mass divide it, seen from one of its parts.</summary>
    private static Territory TerritoryOf(ShapeRow part, IEnumerable<ShapeRow> among)
    {
        ShapeRow mass = part.Mass!;
        List<Vector3> own = [], others = [];
        foreach (ShapeRow member in among)
        {
            (member == part ? own : others).AddRange(member.Seeds);
            // A part that is no pair spans both sides, so its mirrored seeds stay its own; as
            // others they would cut it along the middle.
            if (mass.IsOnBothSides)
            {
                // The mirrored seeds of a pair belong to its other half.
                (member == part && !part.IsPair ? own : others).AddRange(member.Seeds.Select(seed => seed.Mirrored()));
            }
        }

        return new Territory([.. own], [.. others], mass.StrokesOf(StrokeKind.Waves).Sum(stroke => stroke.Amount));
    }
}
