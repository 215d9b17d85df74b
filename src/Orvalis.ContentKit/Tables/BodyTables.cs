/*
 * Loads the tables of shapes, strokes, materials and scene rows and ties their rows together as
 * objects, all within the constructor. The order of its steps matters: shapes come first because
 * everything after them looks shapes up by id, and the search for circles waits until origins,
 * masses and strokes are attached. The scene is checked once shapes and materials are known, and
 * the extra scenes are read last, since they are handed this object. The first fault throws an
 * error that points at the line to blame.
 */
namespace Orvalis.ContentKit.Tables;

/// <summary>All tables of content/body, read and checked against each other.</summary>
internal sealed class BodyTables
{
    private readonly Dictionary<string, ShapeRow> shapes = [];
    private readonly Dictionary<string, MaterialKind> kinds = [];

    public BodyTables(string folder)
    {
        Table Read(string name) => Table.Read(Path.Combine(folder, name));

        ReadShapes(Read("body.tsv"));
        ReadStrokes(Read("sculpt.tsv"));
        foreach (ShapeRow shape in Shapes)
        {
            CheckForCircle(shape, []);
        }

        foreach (TableRow line in Read("materials.tsv").Rows)
        {
            AddOnce(kinds, line["kind"], new MaterialKind(line), line);
        }

        Scene = SceneTable.Read(folder);
        CheckSceneAgainstShapes();
        ExtraScenes = ExtraScene.ReadAll(Read("extra-scenes.tsv"), this);
    }

    public SceneTable Scene { get; }

    public IReadOnlyList<ExtraScene> ExtraScenes { get; }

    public IEnumerable<ShapeRow> Shapes => shapes.Values;

    /// <param name="user">The line that names the shape, and is wrong if there is none.</param>
    public ShapeRow Shape(string id, TableRow user) =>
        shapes.GetValueOrDefault(id) ?? throw user.Error($"body.tsv has no shape \"{id}\"");

    public MaterialKind Material(string kind, TableRow user) =>
        kinds.GetValueOrDefault(kind) ?? throw user.Error($"materials.tsv has no kind \"{kind}\"");

    private static void AddOnce<T>(Dictionary<string, T> known, string key, T value, TableRow line)
    {
        if (!known.TryAdd(key, value))
        {
            throw line.Error($"\"{key}\" stands twice");
        }
    }

    /// <summary>
    /// Walks depth first through what a shape needs. The waiting list holds only the path down to
    /// this shape, not all shapes seen, so two routes to one shape are no circle: if A needs B and
    /// C, and both need D, the paths A, B and A, C do not contain D. If A needs B and B needs A,
    /// the second visit to A finds it waiting, and the error lists A, B, A.
    /// </summary>
    private static void CheckForCircle(ShapeRow shape, ShapeRow[] waiting)
    {
        if (waiting.Contains(shape))
        {
            throw shape.Source.Error($"a shape is made from itself: {string.Join(", ", waiting.Append(shape).Select(row => row.Id))}");
        }

        foreach (ShapeRow needed in shape.Needs.Distinct())
        {
            CheckForCircle(needed, [.. waiting, shape]);
        }
    }

    private void ReadShapes(Table table)
    {
        foreach (TableRow line in table.Rows)
        {
            AddOnce(shapes, line["id"], new ShapeRow(line), line);
        }

        // References are resolved only after every line has its shape, so a row may name one that
        // stands further down.
        foreach (ShapeRow solid in Shapes.Where(shape => shape.Kind is ShapeKind.Solid or ShapeKind.Mass))
        {
            solid.Origins = ShapeUse.ReadAll(solid.Source, "of", this);
        }

        foreach (ShapeRow part in Shapes.Where(shape => shape.Kind == ShapeKind.Part))
        {
            part.Mass = Shape(part.Source.Required("of"), part.Source);
            // A part must hang on a mass, so it cannot be a part of another part.
            if (part.Mass.Kind != ShapeKind.Mass)
            {
                throw part.Source.Error($"\"{part.Mass.Id}\" is no mass");
            }

            part.Mass.Parts.Add(part);
        }
    }

    private void ReadStrokes(Table table)
    {
        foreach (TableRow line in table.Rows)
        {
            // One line may name several shapes, as in "a|b". Each gets a stroke of its own, in the
            // order of the lines.
            foreach (ShapeRow shape in line.Required("shape").Split('|').Select(id => Shape(id, line)))
            {
                shape.Strokes.Add(new Stroke(line, shape, this));
            }
        }
    }

    private void CheckSceneAgainstShapes()
    {
        Dictionary<string, SceneRow> firstWithMaterial = [];
        foreach (SceneRow row in Scene.Rows.Where(row => row.HasShape))
        {
            ShapeRow shape = Shape(row.Shape, row.Source);
            // Called only for its error when the kind is unknown.
            Material(row.MaterialKind, row.Source);
            // The first row with a material name stays as the measure for later ones. That row is
            // compared with itself and so passes.
            firstWithMaterial.TryAdd(row.Source.Required("material name"), row);
            SceneRow first = firstWithMaterial[row.MaterialName];
            // The first case that fits wins, so a row reports one fault at a time. A shape for
            // both sexes suits any row, but a male shape in a row for both is refused.
            string? fault = row switch
            {
                { IsMirrored: true } when !shape.IsPair => $"\"{shape.Id}\" is no pair and has no mirror image",
                { Grow: 0 } when shape.Kind == ShapeKind.Mass => "a mass is shown through its parts, or grown",
                _ when shape.Sex != Sex.Both && shape.Sex != row.Sex => $"\"{shape.Id}\" belongs to one sex only",

                // The application keeps one material for each name, so the second look would silently be lost.
                _ when (first.MaterialKind, first.IsTransparent) != (row.MaterialKind, row.IsTransparent) =>
                    $"line {first.Source.Line} gives the material \"{row.MaterialName}\" another look",
                _ => null,
            };
            if (fault is not null)
            {
                throw row.Source.Error(fault);
            }
        }
    }
}
