namespace Orvalis.Tests.Views;

public sealed class ScriptTextTests
{
    [Theory]
    [InlineData("{0||showPins|1}{0||select|~2}", "showPins", "{0||select|~2}")]
    [InlineData("{0||select|~2}{0||showAllPaint}{0||showAllPaintX}", "showAllPaint}", "{0||select|~2}{0||showAllPaintX}")]
    [InlineData("{0||select|~2}}", "pinsOn", "{0||select|~2}}")]
    public void ItemsAreRemovedWhole(string script, string text, string expected) =>
        Assert.Equal(expected, TimelineManagerFunctions.RemoveCommandsContaining(script, text));

    [Fact]
    public void OfTwoListsOfAStepThatContradictEachOtherTheLaterHolds()
    {
        string text = HistoryStep.Write("1|2", "2", "3|4", "4|5", "6", "5|6", deselectsAll: true);
        Assert.Equal("event|deselectAll:select|1|2:deselect|2:fade|3|4:solid|4|5:show|6:hide|5|6", text);
        Assert.Equal(
            ["deselectAll  ", "1 True ", "2 False ", "3  Faded", "4  Shown", "5  Hidden", "6  Hidden"],
            HistoryStep.Read(text).Values.Select(action => $"{action.actionID} {action.selected} {action.Look}"));
    }
}
