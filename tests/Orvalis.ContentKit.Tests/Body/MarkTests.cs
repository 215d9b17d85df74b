using System.Text.RegularExpressions;
using Orvalis.ContentKit.Landmarks;
using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>The marks of the landmarks lie on the real bones of each sex, where they belong.</summary>
[Collection(Folders.Collection)]
public sealed class MarkTests
{
    private static readonly Lazy<BonyMark[]> Marks = new(() => [.. BonyMark.ReadAll(new Sources(Folders.Content))]);

    [Theory]
    [InlineData(Sex.Male)]
    [InlineData(Sex.Female)]
    public void Every_mark_touches_its_bone_along_its_length_and_what_runs_through_it(Sex sex)
    {
        Breach[] breaches = new MarkRules(RealBodies.Of(sex), Marks.Value).All();

        Assert.True(breaches.Length == 0, string.Join('\n', breaches.AsEnumerable()));
    }

    [Theory]
    [InlineData("zygomatic_zygomaticofacial_foramen", 0, 8, 0, "Zygomatic bone (cheek bone), L (400192) has zygomatic_zygomaticofacial_foramen * mm beside Zygomatic nerve")]
    [InlineData("sacrum_median_crest", 0, 0, -5, "S01-05 Sacrum (001242) is missed by * of the 14 balls of sacrum_median_crest")]
    [InlineData("mandible_foramen", 0, 0, 9, "Mandible (lower jaw) (001063) has mandible_foramen * mm beside Inferior alveolar artery")]
    public void A_mark_that_stayed_behind_is_named(string key, float x, float y, float z, string breach)
    {
        BonyMark mark = Marks.Value.First(mark => mark.Key == key);
        BonyMark behind = mark with { Balls = Array.ConvertAll(mark.Balls, ball => ball + new Vector4(x, y, z, 0)) };

        string found = string.Join('\n', new MarkRules(RealBodies.Of(Sex.Male), [behind]).All().AsEnumerable());

        Assert.Matches(Regex.Escape(breach).Replace("\\*", @"[\d.]+"), found);
    }
}
