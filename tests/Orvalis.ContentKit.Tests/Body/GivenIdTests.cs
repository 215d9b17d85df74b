using System.Globalization;
using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>Saved views, labels and links hold the IDs of structures: one that is changed or taken away is lost to them.</summary>
public sealed class GivenIdTests
{
    [Fact]
    public void An_ID_that_was_given_stays_and_a_new_one_is_written_down()
    {
        string list = File.ReadAllText(Path.Combine(Folders.Project, "tests/Orvalis.ContentKit.Tests/Body/GivenIds.txt"));
        HashSet<int> given = [.. list.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).SelectMany(Between)];
        HashSet<int> inScene = [.. Table.Read(Path.Combine(Folders.Project, "content/body/scene.tsv")).Rows
            .Select(row => row["ID"]).Where(id => id.All(char.IsAsciiDigit)).Select(Number)];

        Assert.Empty(given.Except(inScene));
        Assert.True(inScene.IsSubsetOf(given), $"Add to GivenIds.txt: {string.Join(' ', inScene.Except(given).Order())}");
    }

    private static IEnumerable<int> Between(string range) =>
        range.Split('-') is [var first, var last] ? Enumerable.Range(Number(first), Number(last) - Number(first) + 1) : [Number(range)];

    private static int Number(string id) => int.Parse(id, CultureInfo.InvariantCulture);
}
