/*
 * Checks the conditions that decide whether a list row or a button shows, against four stored
 * settings and one that is absent.
 */
using Orvalis.Menus;

namespace Orvalis.Tests.Lists;

public sealed class ListConditionTests : LogicTest
{
    public ListConditionTests()
    {
        Settings.SetInt("on", 1);
        Settings.SetInt("off", 0);
        Settings.SetInt("seven", 7);
        Settings.SetText("language", "de");
    }

    /// <summary>
    /// A bare name holds for a number other than zero, so text such as "language" fails. A value
    /// after the bar is compared as a number where possible (07 equals 7), otherwise with case; an
    /// absent setting equals both 0 and nothing.
    /// </summary>
    [Theory]
    [InlineData("on+!off+!absent+seven|07+language|de", true)]
    [InlineData("seven", true)]
    [InlineData("absent|0", true)]
    [InlineData("absent|", true)]
    [InlineData("on+off", false)]
    [InlineData("absent", false)]
    [InlineData("!seven", false)]
    [InlineData("seven|-7", false)]
    [InlineData("language", false)]
    [InlineData("language|DE", false)]
    [InlineData("!seven|7", false)]
    public void A_row_shows_when_all_its_terms_hold(string condition, bool shows) =>
        Assert.Equal(shows, ListConditions.ShowsRow(condition));

    /// <summary>
    /// "on+seven" is not split here, so it fails as one unknown name.
    /// </summary>
    [Theory]
    [InlineData("on", false, true)]
    [InlineData("!off", true, false)]
    [InlineData("on+seven", true, false)]
    [InlineData("language|de", true, true)]
    [InlineData("language|de", false, false)]
    [InlineData("language|en", true, false)]
    public void A_button_has_one_term_and_a_value_can_only_hide_it(string condition, bool wasShown, bool shows) =>
        Assert.Equal(shows, ListConditions.ShowsButton(condition, wasShown));
}
