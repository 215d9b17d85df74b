namespace Orvalis.Tests.Anatomy;

public sealed class SelectionTests : BodyTest
{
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
    public void With_multi_select_a_tap_takes_a_structure_in_parts_away_as_a_whole()
    {
        foreach (SceneObject part in Structure(Quadriceps).Children)
        {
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
