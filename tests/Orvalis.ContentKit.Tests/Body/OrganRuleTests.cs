namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The rules for organs, and shapes that are worked with other shapes, on a body whose measures are known.</summary>
public sealed class OrganRuleTests : IDisposable
{
    private const string Lump = "-50 900 0 20 30 20 0 0 0", Ball = "40 900 20 20 20 20;- 40 900 20 10 10 10";

    private readonly SmallBody body = new();

    [Theory]
    [InlineData("-50 900 -20 20 30 20", "", "")]
    [InlineData("40 900 20 7 7 7", "", "")]
    [InlineData("40 900 20 16 16 16", "", "Top \\(000007\\) has 7. % inside Ball, L, [45]\\.. mm deep")]
    [InlineData("40 900 20 16 16 16", "overlap\tAll\tBall\tIt lies in a hollow.", "")]
    [InlineData("-50 910 0 5 5 5;-30 910 0 5 5 5;-50 880 0 9 9 9", "", "Top \\(000007\\) falls apart: 1 loose, the nearest (9|10)\\.. mm")]
    [InlineData("-50 910 0 5 5 5;-30 910 0 5 5 5;-50 880 0 9 9 9", "pieces\tTop\t\tTwo under one name.", "")]
    public void A_breach_is_named_with_its_measure_unless_the_table_excuses_it(string lump, string exception, string breach)
    {
        body.Change("body.tsv", Lump, lump);
        File.WriteAllText(body.Folder[OrganExceptions.FileName], $"rule\tstructures\tothers\treason\n{exception}\n");
        var tables = new BodyTables(body.Folder.Path);
        var living = new LivingBody(tables, new ShapeCache(body.Folder["cache"]), Sex.Male);

        string found = string.Join('\n', new OrganRules(living, new OrganExceptions(body.Folder.Path, tables.Scene)).All());

        Assert.Matches(breach.Length > 0 ? breach : "^$", found);
    }

    [Theory]
    [InlineData("hollow\t4", 20 * 20 * 20 - 16 * 16 * 16)]
    [InlineData("grow\t-5", 15 * 15 * 15)]
    [InlineData("yield\t-8\t.1\tcore", 20 * 20 * 20 - 12 * 12 * 12)]
    [InlineData("within\t-2\t.1\tcore", 18 * 18 * 18)]
    [InlineData("join\t2\t.1\tcore", 22 * 22 * 22)]
    public void A_solid_made_from_another_shape_has_the_volume_that_its_stroke_leaves(string stroke, double cubes)
    {
        StartBallFrom("core");
        File.AppendAllText(body.Folder["sculpt.tsv"], $"ball\t{stroke}\n");

        Assert.InRange(body.MeshOf("Ball, L").Volume() / (cubes * 4 * Math.PI / 3), 0.97, 1.03);
    }

    [Theory]
    [InlineData("add\t.1\t.1\t\t40 920 20 1.5 15 1.5", "trim")]
    [InlineData("carve\t.1\t.1\t\t40 910 20 1.5 15 1.5", "fill")]
    public void Trimming_takes_a_thorn_off_a_ball_and_filling_closes_a_pit(string flaw, string mend)
    {
        StartBallFrom("core");
        File.AppendAllText(body.Folder["sculpt.tsv"], $"ball\t{flaw}\n");
        Assert.Contains(Radii(), radius => radius is < 17 or > 23);

        File.AppendAllText(body.Folder["sculpt.tsv"], $"ball\t{mend}\t3\n");

        Assert.All(Radii(), radius => Assert.InRange(radius, 19.3, 20.7));

        IEnumerable<float> Radii() =>
            body.MeshOf("Ball, L").Vertices.Select(vertex => Vector3.Distance(vertex.Position, new Vector3(40, 900, 20)));
    }

    [Fact]
    public void Pruning_takes_a_thorn_off_and_leaves_the_edge_of_a_cut()
    {
        StartBallFrom("core");
        File.AppendAllText(body.Folder["sculpt.tsv"],
            "ball\tcarve\t.1\t.1\t\t40 400 20 500 500 500\nball\tadd\t.1\t.1\t\t40 920 20 1.5 15 1.5\nball\tprune\t3\n");

        Vertex[] vertices = body.MeshOf("Ball, L").Vertices;

        Assert.InRange(vertices.Max(vertex => vertex.Position.Y), 919.5f, 922.5f);
        Assert.InRange(vertices.Min(vertex => Vector3.Distance(vertex.Position, new Vector3(60, 900, 20))), 0, 0.9f);
    }

    [Fact]
    public void A_solid_follows_a_change_of_the_shape_that_it_starts_from_and_cannot_start_from_itself()
    {
        StartBallFrom("core");
        Assert.InRange(body.MeshOf("Ball, L").MeasureBounds().Size.Y, 39.5, 40.5);
        body.Change("body.tsv", "40 900 20 20 20 20", "40 900 20 20 30 20");
        Assert.InRange(body.MeshOf("Ball, L").MeasureBounds().Size.Y, 59.5, 60.5);

        File.AppendAllText(body.Folder["sculpt.tsv"], "core\tyield\t\t\tball\n");
        Assert.Contains("ball, core, ball", Assert.Throws<TableException>(() => new BodyTables(body.Folder.Path)).Message);
    }

    public void Dispose() => body.Dispose();

    private void StartBallFrom(string id) => body.Change("body.tsv", $"solid\t\t.1\t1\t.05\t\t\t\t{Ball}",
        $"solid\t{id}\t.1\t1\t.05\n{id}\tCore\tskeletal\tboth\tleft\tsolid\t\t.1\t1\t.05\t\t\t\t40 900 20 20 20 20");
}
