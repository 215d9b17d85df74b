/*
 * Rewrites rows in the table of a small body and checks the shapes that come of it. Each test
 * first edits body.tsv through Change and only then measures, either by the distance of a point
 * from a freshly built LivingBody or by the holes and tears of a mesh. xUnit makes an instance for
 * each case, so the edits of one case don't reach the next.
 */
namespace Orvalis.ContentKit.Tests.Body;

/// <summary>Places that used to tear, fold or pinch, each a point that must lie inside.</summary>
public sealed class ThinShapeTests : IDisposable
{
    private const string Pipe = "pipe\tPipe\tarterial\tboth\tmid\ttube\t\t\t10\t\t\t\t\t0 800 0 5;0 850 0 5;0 900 0 5";
    private const string Flesh = "0 960 0 10 40 10 0 0 0", Glands = "pipe\tPipe\tdigestive\tboth\tmid\ttube\t\t\t10\t\t\t\t\t";

    private readonly SmallBody body = new();

    /// <summary>
    /// The first string ends on the point where it began, and the third is two strings that meet at
    /// 0 850 0.
    /// </summary>
    [Theory]
    [InlineData("0 820 0 2;20 840 0 2;0 860 0 2;-20 840 0 2;0 820 0 2", 0, 820, 1.8f)]
    [InlineData("0 800 0 8 1 1 0 0;0 850 0 8 1 -1 0 0", 7, 825, 0)]
    [InlineData("0 800 0 5;0 850 0 5|0 850 0 5;0 900 0 5", 4.6f, 850, 0)]
    public void A_tube_is_as_wide_as_its_points_where_it_closes_turns_or_goes_on(string strings, float x, float y, float z)
    {
        Change(Pipe, Glands + strings);

        // Zero or less means that the point is inside.
        Assert.InRange(DistanceFrom("Pipe", new Vector3(x, y, z)), -10, 0);
    }

    [Fact]
    public void A_wall_thinner_than_its_cell_has_neither_holes_nor_torn_edges()
    {
        Change(Flesh, "0 960 0 30 40 1.2 35 20 0");

        SurfaceForm form = SurfaceForm.Of(body.MeshOf("Flesh"));

        Assert.Equal((0, true), (form.Holes, form.Tears < 1));
    }

    public void Dispose() => body.Dispose();

    private float DistanceFrom(string name, Vector3 point) =>
        new LivingBody(new BodyTables(body.Folder.Path), new ShapeCache(body.Folder["cache"]), Sex.Male)
            .Called(name).Single().DistanceTo(point);

    private void Change(string from, string to)
    {
        string text = File.ReadAllText(body.Folder["body.tsv"]);
        // Without this check, a text that isn't in the table would leave the file unchanged and
        // the test would measure the old shape.
        Assert.Contains(from, text);
        File.WriteAllText(body.Folder["body.tsv"], text.Replace(from, to, StringComparison.Ordinal));
    }
}
