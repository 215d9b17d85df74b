using Orvalis.InfoPanel;

namespace Orvalis.Tests.InfoPanel;

public sealed class LandmarkTextTests
{
    [Theory]
    [InlineData("de", "Ursprung: a[br]Ansatz: b", "<b>Ursprung:</b> a\n<b>Ansatz:</b> b")]
    [InlineData("fr", "Passage : a[Br]Passage: b", "<b>Passage :</b> a\nPassage: b")]
    [InlineData("ja", "Ursprung: a［br］b［Br］c", "Ursprung: a\nb\nc")]
    [InlineData("en", null, "")]
    public void ALandmarksLabelsAreBoldInTheirOwnLanguageOnly(string language, string? text, string expected) =>
        Assert.Equal(expected, LandmarkTextFormat.Apply(text, language));
}
