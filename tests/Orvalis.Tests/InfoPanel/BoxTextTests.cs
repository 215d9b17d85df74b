using Orvalis.InfoPanel;

namespace Orvalis.Tests.InfoPanel;

public sealed class BoxTextTests : LogicTest
{
    [Theory]
    [InlineData("en", "Origin: a, origin: b. Origin: c", "<b>Origin:</b> a, origin: b. <b>Origin:</b> c")]
    [InlineData("en", @"Ursprung: a[br]b\nc", "Ursprung: a\nb\nc")]
    [InlineData("fr", "Origine : a, Origine: b", "<b>Origine :</b> a, Origine: b")]
    [InlineData("ja", "肩関節：上腕骨[br]関節：肩甲骨", "肩関節：上腕骨\n<b>関節：</b>肩甲骨")]
    [InlineData("zh-Hans", "", "")]
    public void Only_the_labels_of_the_language_turn_bold_and_marks_break_the_line(string language, string written, string shown)
    {
        ShipTexts(language);
        StartLocalization(language);
        Assert.Equal(shown, InfoBoxTextFormattingUtility.FormatTextForBox(written, new TextSettings { Width = 2000 }));
    }
}
