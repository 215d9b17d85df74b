/*
 * Checks which structure a tap means when several lie behind one another. MeantIn sets the subject
 * of the current view, fades the bracketed layers and asks TapTarget, whose ray is replaced by a
 * search through the listed layers. Two rules are covered: a tap passes through faded layers to
 * the view's subject, and a coat around an organ gives way to the organ. The last test follows the
 * coat rule through real selections.
 */
namespace Orvalis.Tests.Anatomy;

public sealed class TapTargetTests : BodyTest
{
    private const string Nothing = "";

    /// <param name="layers">From front to back; what stands in brackets is faded.</param>
    [Theory]
    [InlineData(FemoralNerve, $"({RectusFemoris}) {FemoralNerve}", FemoralNerve)]
    [InlineData(FemoralNerve, $"({RectusFemoris}) ({VastusMedialis}) ({FemoralNerve}) {Femur}", FemoralNerve)]
    [InlineData(FemoralNerve, $"({RectusFemoris}) {Femur} {FemoralNerve}", RectusFemoris)]
    [InlineData(FemoralNerve, $"({RectusFemoris}) {Femur}", RectusFemoris)]
    [InlineData(FemoralNerve, $"{RectusFemoris} {FemoralNerve}", RectusFemoris)]
    [InlineData(Nerves, $"({FemoralNerve}) {MedianNerve}", FemoralNerve)]
    [InlineData(Nothing, $"({RectusFemoris}) {FemoralNerve}", RectusFemoris)]
    public void What_a_view_is_about_is_reached_through_its_faded_surroundings(string subject, string layers, string meant) =>
        Assert.Equal(meant, MeantIn(subject, layers));

    /// <summary>
    /// Biceps is made the coat of Quadriceps, and VastusMedialis is a part of that organ. The coat
    /// yields only if the organ comes directly behind it, so Femur in between keeps Biceps. It also
    /// stays meant when it is itself the subject or, as checked at the end, already selected.
    /// </summary>
    [Theory]
    [InlineData(Nothing, $"{Biceps} {VastusMedialis}", VastusMedialis)]
    [InlineData(Nothing, $"({Biceps}) ({VastusMedialis})", VastusMedialis)]
    [InlineData(Nothing, $"{Biceps} {Femur} {VastusMedialis}", Biceps)]
    [InlineData(Nothing, Biceps, Biceps)]
    [InlineData(Biceps, $"{Biceps} {VastusMedialis}", Biceps)]
    [InlineData(Muscles, $"{Biceps} {VastusMedialis}", VastusMedialis)]
    public void An_organ_is_meant_and_not_the_coat_around_it(string subject, string layers, string meant)
    {
        ShipCoat(Biceps, of: Quadriceps);

        Assert.Equal(meant, MeantIn(subject, layers));

        SelectionFunctions.instance.SelectOnly(Biceps);
        Assert.Equal(Biceps, MeantIn(subject, layers));
    }

    [Fact]
    public void The_coat_in_an_organs_group_stands_for_the_organ_until_it_is_alone()
    {
        ShipCoat(RectusFemoris, of: Quadriceps);
        SelectionFunctions selection = SelectionFunctions.instance;
        selection.SelectEvent(Structure(RectusFemoris));
        Assert.Same(Structure(Quadriceps), selection.LastSelectedObject);

        selection.SelectEvent(Structure(RectusFemoris));
        Assert.Empty(selection.SelectedObjects);

        // With VastusMedialis hidden, the coat is the only part of the group left showing, so a
        // tap now selects it alone.
        VisibilityFunctions.instance.hideObjectByID(VastusMedialis);
        selection.SelectEvent(Structure(RectusFemoris));
        Assert.Equal([Structure(RectusFemoris)], selection.SelectedObjects);
    }

    /// <summary>
    /// Layers are split at spaces, so ids must not contain any, and the first entry is the one the
    /// tap hits.
    /// </summary>
    private static string MeantIn(string subject, string layers)
    {
        var view = new QuickviewJSON();
        view.AddCustomDataKeyVal(ViewSettings.SUBJECT, subject);
        ViewManager.instance.OverrideRootView(view);
        string[] parts = layers.Split(' ');
        foreach (string faded in parts.Where(part => part[0] == '('))
        {
            VisibilityFunctions.instance.transparentObjectByID(faded.Trim('(', ')'), force: true);
        }

        SceneObject[] met = Array.ConvertAll(parts, part => Structure(part.Trim('(', ')')));
        // TapTarget supplies the condition and this search returns the first layer from the front
        // that meets it, or null if none does.
        return UtilityFunctions.getID(new TapTarget(counts => Array.Find(met, part => counts(part))).MeantAt(met[0]));
    }

    /// <summary>
    /// The coat table is keyed by object names, not ids: a header row, then one tab-separated pair.
    /// </summary>
    private void ShipCoat(string coat, string of) =>
        Ship(RadiusBlastTables.CoatsPath, $"coats\torgans\n{Structure(coat).Name}\t{Structure(of).Name}\n", ".tsv");
}
