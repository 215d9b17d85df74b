namespace Orvalis.Bench.Cross;

/// <summary>The button that reveals the neighbours of what is selected, which must not bury it.</summary>
internal sealed class NeighborActions : IActions
{
    private const string Press = "press Neighbors";

    private const int StructuresAsked = 300, Presses = 3;

    private static SceneObject? Button => SelectedObjectInfoControl.instance?.radiusBlastButton.Owner;

    /// <summary>After some of these searches, drawn by lot and always the same.</summary>
    public static IEnumerable<IEnumerable<string>> AfterSome(IEnumerable<IEnumerable<string>> searches)
    {
        IEnumerable<string>[] lots = [.. searches];
        new Random(0).Shuffle(lots);
        return lots.Take(StructuresAsked).Select(search => search.Concat(Enumerable.Repeat(Press, Presses)));
    }

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        var sight = new Sight(user);
        return
        [
            new(Press, () => Sight.CanJudge && PatientUser.MayTouchBody && PatientUser.CanPress(Button), () =>
            {
                SceneObject selected = SelectionFunctions.instance.LastSelectedObject!;
                bool wasInSight = sight.Shows([selected]);
                user.Press(Button!);
                user.Rest();
                if (wasInSight && !sight.Shows([selected]))
                {
                    user.Complain([$"\"{selected.Name}\" is out of sight behind its neighbors"]);
                }
            }) { Weight = UserAction.Rare },
        ];
    }
}
