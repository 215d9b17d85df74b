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
}
