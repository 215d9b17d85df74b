/*
 * Checks the text formats of scripts and history steps through static calls, with no state between
 * tests. Script items stand in braces, with the time first and the command third. Some commands,
 * such as radiusBlast, count once per time whatever they name; others, such as select, are dropped
 * only when the same target returns; cameraMove is never thinned out here.
 */
namespace Orvalis.Tests.Views;

public sealed class ScriptTextTests
{
    /// <summary>
    /// The closing brace in "showAllPaint}" keeps the longer command showAllPaintX from matching,
    /// and a stray brace outside an item survives.
    /// </summary>
    [Theory]
    [InlineData("{0||showPins|1}{0||select|~2}", "showPins", "{0||select|~2}")]
    [InlineData("{0||select|~2}{0||showAllPaint}{0||showAllPaintX}", "showAllPaint}", "{0||select|~2}{0||showAllPaintX}")]
    [InlineData("{0||select|~2}}", "pinsOn", "{0||select|~2}}")]
    public void Items_are_removed_whole(string script, string text, string expected) =>
        Assert.Equal(expected, TimelineManagerFunctions.RemoveCommandsContaining(script, text));

    /// <summary>Else a link could have the neighbours of a structure revealed thousands of times.</summary>
    [Theory]
    [InlineData("{0||radiusBlast|~1}{3||radiusBlast|~2}", "{3||radiusBlast|~2}")]
    [InlineData("{0||zoom|~1|a}{0||select|~1}{0||zoom|~1|b}", "{0||select|~1}{0||zoom|~1|b}")]
    [InlineData("{0||select|~1}{0||select|~2}{0||select|x~1}", "{0||select|~2}{0||select|x~1}")]
    [InlineData("{0||showPins|~1}{0.1||showPins|~1}{0||showPins|~2}", "{0.1||showPins|~1}{0||showPins|~2}")]
    [InlineData("{0|1|select|component}{0|2|select|component}", "{0|2|select|component}")]
    [InlineData("{0||showPins|1}{0||showPins|~a~1}{0|1|showPins|~b~1}", "{0|1|showPins|~b~1}")]
    [InlineData("{0||cameraMove|1|2}{0||cameraMove|1|3}", "{0||cameraMove|1|2}{0||cameraMove|1|3}")]
    [InlineData("{0||enableRender|~1}{2||enableRender|~1}{0||transparent|~1}", "{0||enableRender|~1}{2||enableRender|~1}{0||transparent|~1}")]
    public void What_a_script_says_again_counts_only_the_last_time(string script, string items) =>
        Assert.Equal(items, string.Concat(TimelineScript.Items(script)));

    [Fact]
    public void Of_two_lists_of_a_step_that_contradict_each_other_the_later_holds()
    {
        string text = HistoryStep.Write("1|2", "2", "3|4", "4|5", "6", "5|6", deselectsAll: true);
        Assert.Equal("event|deselectAll:select|1|2:deselect|2:fade|3|4:solid|4|5:show|6:hide|5|6", text);
        // Lists are read in the order written, so 2 ends deselected, 4 goes from faded to shown,
        // and 5 and 6 end hidden. Whatever no list mentions stays null and prints as nothing,
        // which leaves the double spaces.
        Assert.Equal(
            ["deselectAll  ", "1 True ", "2 False ", "3  Faded", "4  Shown", "5  Hidden", "6  Hidden"],
            HistoryStep.Read(text).Values.Select(action => $"{action.actionID} {action.selected} {action.Look}"));
    }
}
