using System.Globalization;

namespace Orvalis.ContentKit.Landmarks;

/// <summary>Where a landmark of a bone lies: one line of a table.</summary>
/// <param name="Bones">Of both sexes, on the left or in the middle.</param>
/// <param name="Passing">What runs through the opening or along the groove, each with both its sides.</param>
/// <param name="Balls">As the line gives them, or round what passes.</param>
internal sealed record BonyMark(TableRow Line, SceneRow[] Bones, SceneRow[][] Passing, Vector4[] Balls)
{
    private static readonly string[] Tables = ["axial", "limbs"];

    public string Key => Line["landmark"];

    public Vector3 Facing => Region.FacingIn(Line);

    public bool HasMirrorImage => Line.IsYes("mirror");

    /// <summary>Changes whenever the place does.</summary>
    public string PlaceText =>
        Line.Text + string.Concat(Balls.Select(ball => ball.ToString("R", CultureInfo.InvariantCulture)));

    public static IEnumerable<Table> TextTables(Sources sources) => Tables.Select(name => sources.Read($"landmarks/{name}-texts.tsv"));

    public static IEnumerable<BonyMark> ReadAll(Sources sources)
    {
        var sides = new Sides(sources.Body);
        foreach (TableRow line in Tables.SelectMany(name => sources.Read($"landmarks/{name}.tsv").Rows))
        {
            line.Required("bone");
            line.Required("region");
            SceneRow[][] passing =
                Array.ConvertAll(line.List("passes"), name => sources.Names.Called(name, line).ToArray());
            Vector4[] balls = Region.BallsIn(line);
            yield return new BonyMark(line, sides.In(line, "bone"), passing,
                line.IsYes("centred") ? OnCourse(balls, line, passing, sources.BodyTables) : balls);
        }
    }

    /// <summary>Each ball at the nearest place of what passes and round it, so that the mark goes along when that is changed.</summary>
    private static Vector4[] OnCourse(Vector4[] balls, TableRow line, SceneRow[][] passing, BodyTables body)
    {
        Vector4[] course = [.. passing.SelectMany(structures => structures).Where(structure => !Sides.IsRight(structure))
            .SelectMany(structure => structure.Subtree()).Where(row => row.HasShape)
            .SelectMany(row => body.Shape(row.Shape, row.Source).Strings).SelectMany(points => Strand.LineOf(points))];
        return course.Length == 0
            ? throw line.Error("nothing in \"passes\" is a string on which the mark could be centred")
            : Array.ConvertAll(balls, ball => new Vector4(0, 0, 0, ball.W)
                + course.MinBy(place => Vector3.DistanceSquared(place.AsVector3(), ball.AsVector3())));
    }
}
