/*
 * Checks which structures are selected, which one counts as last selected, and when listeners are
 * told. The tests drive the shared SelectionFunctions instance by structure id or by simulated
 * tap, on the body that BodyTest provides. Groups matter throughout: selecting Quadriceps also
 * selects its parts RectusFemoris and VastusMedialis, so a single call can add or remove several
 * entries.
 */
namespace Orvalis.Tests.Anatomy;

public sealed class SelectionTests : BodyTest
{
    /// <summary>
    /// In the third case Quadriceps brings its parts along, VastusMedialis last, so that part is
    /// named once MedianNerve goes. In the second, removing Tibia from the middle leaves Biceps the
    /// latest.
    /// </summary>
    [Theory]
    [InlineData(new[] { Femur, Tibia, Biceps }, Biceps, Tibia)]
    [InlineData(new[] { Femur, Tibia, Biceps }, Tibia, Biceps)]
    [InlineData(new[] { Femur, Quadriceps, MedianNerve }, MedianNerve, VastusMedialis)]
    [InlineData(new[] { Femur }, Femur, "")]
    public void What_is_named_after_a_deselection_is_the_latest_of_the_rest(string[] selected, string deselected, string named)
    {
        SelectionFunctions selection = SelectionFunctions.instance;
        Array.ForEach(selected, id => selection.selectObjectByID(id));

        selection.deselectObject(Structure(deselected));

        Assert.Equal(named, UtilityFunctions.getID(selection.LastSelectedObject));
    }

    [Fact]
    public void Whoever_changes_the_selection_is_heard_once_and_whoever_changes_nothing_not_at_all()
    {
        SelectionFunctions selection = SelectionFunctions.instance;
        List<string> heard = [];
        // Each event adds one entry holding the whole selection as it stands at that moment. One
        // matching entry therefore proves both that the event came once and that the selection was
        // already updated. An emptied selection still adds an entry, unlike no event at all.
        selection.onSelectionChange += _ => heard.Add(string.Join(' ', selection.SelectedObjects.Select(UtilityFunctions.getID)));
        (Action Change, string Selected)[] changes =
        [
            (() => selection.SelectEvent(Structure(Femur)), Femur),
            (() => selection.SelectEvent(Structure(Tibia)), Tibia),
            (() => selection.SelectOnly(Quadriceps), $"{Quadriceps} {RectusFemoris} {VastusMedialis}"),
            (() => selection.selectParent(Structure(Nerves)), $"{Nerves} {FemoralNerve} {MedianNerve}"),
            (() => selection.deselectObjectByID(Nerves), ""),
            (() => selection.selectObjectByID(Femur, ContentBoxMode.DoNotUpdate), Femur),
            (() => selection.deselectAll(), ""),
        ];

        // The changes build on one another, so their order matters: deselecting Nerves, for
        // example, relies on selectParent having selected that group just before.
        foreach ((Action change, string selected) in changes)
        {
            heard.Clear();
            change();
            Assert.Equal([selected], heard);
        }

        heard.Clear();
        selection.deselectAll();
        selection.deselectObjectByID(Femur);
        Assert.Empty(heard);
    }

    [Fact]
    public void With_multi_select_a_tap_takes_a_structure_in_parts_away_as_a_whole()
    {
        foreach (SceneObject part in Structure(Quadriceps).Children)
        {
            // The prefix makes the children count as parts of one structure: a tap on
            // RectusFemoris then selects Quadriceps, and a tap on a different part,
            // VastusMedialis, removes the whole group while Femur stays.
            part.Name = "^" + part.Name;
        }

        SelectionFunctions selection = SelectionFunctions.instance;
        selection.ForceMultiSelect = true;
        selection.SelectEvent(Structure(Femur));
        selection.SelectEvent(Structure(RectusFemoris));
        Assert.Same(Structure(Quadriceps), selection.LastSelectedObject);

        selection.SelectEvent(Structure(VastusMedialis));

        Assert.Equal([Structure(Femur)], selection.SelectedObjects);
        Assert.Equal([Structure(Femur)], BodyHighlightManager.instance.Selected.Select(look => look.Owner));
        Assert.Same(Structure(Femur), selection.LastSelectedObject);
    }
}
