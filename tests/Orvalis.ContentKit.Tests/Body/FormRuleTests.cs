namespace Orvalis.ContentKit.Tests.Body;

/// <summary>Faults that the body once had and nobody saw, because neighbours hid them.</summary>
public sealed class FormRuleTests : IDisposable
{
    private const string PerforatedBelly = "0 960 0 10 40 3;- 0 960 0 4 8 20";
    private const string SplitDisc =
        "1.5 922.5 -34 2.5 9.5 14 -44 -66 68;-8 923 -34 2.5 12.5 7.5 72 -24 -84;7.5 923.5 -36 2.5 10.5 7.5 -76 -76 20;"
        + "-7 924.5 -38 2.5 6 10 -44 -90 64;1.5 919 -24.5 2 3 6.5 -108 -8 138;- 0 923.3 -35.7 7.9 5.9 6 22 0 0";

    private const string ScrapOfLabrum =
        "3.1 919.1 -38.2 6 1.2 0.52 -0.04 0.85;4.4 916.9 -39.3 6 1.2 0.43 0 0.9;5.8 913.9 -39.6 6 1.2 0.27 0.16 0.95;"
        + "6 909.5 -38.6 6 1.2 0.07 0.26 0.96;4.1 904.9 -37 6 1.2 -0.62 0.48 0.63;4.5 903.5 -37.1 6 1.2 -0.76 0.65 -0.06";

    private readonly SmallBody body = new();

    [Theory]
    [InlineData("Flesh", "0 960 0 10 40 10 0 0 0", PerforatedBelly, "", "Flesh \\(000005\\) has a hole, in life 0")]
    [InlineData("Flesh", "0 960 0 10 40 10 0 0 0", PerforatedBelly, "1", "")]
    [InlineData("Flesh", "0 960 0 10 40 10 0 0 0", SplitDisc, "1", "Flesh \\(000005\\) has 0 holes, in life 1")]
    [InlineData("Pipe", "0 800 0 5;0 850 0 5;0 900 0 5", ScrapOfLabrum, "1", "Pipe \\(000004\\) has 0 holes, in life 1")]
    public void A_structure_has_the_holes_that_it_has_in_life(string name, string from, string to, string holes, string breach)
    {
        string text = File.ReadAllText(body.Folder["body.tsv"]);
        Assert.Contains(from, text);
        File.WriteAllText(body.Folder["body.tsv"], text.Replace(from, to, StringComparison.Ordinal)
            .Replace("pipe\tPipe\tarterial", "pipe\tPipe\tconnective", StringComparison.Ordinal));
        File.WriteAllText(body.Folder[FormRules.FileName], $"structures\tholes\tup to\ttears\treason\n{name}\t{holes}\t\t\tAs in life.\n");
        var living = new LivingBody(new BodyTables(body.Folder.Path), new ShapeCache(body.Folder["cache"]), Sex.Male);

        string found = string.Join('\n', new FormRules(living, body.Folder.Path).All().Where(each => each.Structure.DisplayName == name));

        Assert.Matches(breach.Length > 0 ? breach : "^$", found);
    }

    public void Dispose() => body.Dispose();
}
