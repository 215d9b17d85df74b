using Orvalis.InfoPanel;

namespace Orvalis.Tests.InfoPanel;

public sealed class LandmarkTextTests
{
    [Theory]
    [InlineData("de", "Ursprung: a[br]Ansatz: b", "<b>Ursprung:</b> a\n<b>Ansatz:</b> b")]
    [InlineData("fr", "Passage : a[Br]Passage: b", "<b>Passage :</b> a\nPassage: b")]
    [InlineData("ja", "Ursprung: a［br］b［Br］c", "Ursprung: a\nb\nc")]
    [InlineData("en", null, "")]
    public void A_landmarks_labels_are_bold_in_their_own_language_only(string language, string? text, string expected) =>
        Assert.Equal(expected, LandmarkTextFormat.Apply(text, language));
}
