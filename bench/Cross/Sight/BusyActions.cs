namespace Orvalis.Bench.Cross;

/// <summary>What somebody does who was looking at something else before he asks, and what he asks next.</summary>
internal sealed class BusyActions : IActions
{
    private const string Parent = "ask for the parent", Side = "look from side", Nearer = "come nearer";

    private const int Notches = 6, FramesOfRest = 60;

    private static readonly Key[] Sides = [Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Digit5, Key.Digit6];

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        var sight = new Sight(user);
        return
        [
            new(Side, () => PatientUser.MayTouchBody ? Sides.Select((_, side) => Numbers.Format(side + 1)) : [],
                side => user.Strike(Sides[int.Parse(side) - 1])),
            new(Nearer, () => PatientUser.MayTouchBody, () => ComeNearer(user)),
            new(Parent, () => Sight.IsOn && PatientUser.CanPress(SelectedObjectInfoControl.instance?.breadcrumbArrow) ? ["1", "2"] : [], level =>
            {
                SelectedObjectInfoControl names = SelectedObjectInfoControl.instance!;
                if (!names.IsOpen())
                {
                    user.Press(names.breadcrumbArrow);
                    user.Rest();
                }

                if (names.breadcrumbObjects.ElementAtOrDefault(int.Parse(level) - 1) is { objID: var id } row && PatientUser.CanPress(row.Owner))
                {
                    user.Press(row.Owner);
                    sight.Expect(KestruneSceneManager.instance.GetStructureByID(id)!);
                }
            }),
        ];
    }

    /// <summary>What shows is known only when the step before has been played.</summary>
    /// <param name="views">The steps that open one.</param>
    public static IEnumerable<string> Question(int number, string[] views)
    {
        var random = new Random(number);
        do
        {
            yield return views[random.Next(views.Length)];
        }
        while (!SightActions.BodyStructures().Any());

        (string Step, int Odds)[] detours =
            [("switch the body", 3), ($"{Side} {random.Next(Sides.Length) + 1}", 2), (Nearer, 4), ("turn the body", 5)];
        foreach ((string step, int odds) in detours)
        {
            if (random.Next(odds) == 0)
            {
                yield return step;
            }
        }

        string[] structures = [.. SightActions.BodyStructures()];
        yield return $"{(random.Next(3) == 0 ? SightActions.Search : SightActions.Show)} {structures[random.Next(structures.Length)]}";
        if (random.Next(3) == 0)
        {
            yield return $"{Parent} {random.Next(2) + 1}";
        }
    }

    private static void ComeNearer(PatientUser user)
    {
        SyntheticInput.MoveTo(Screen.Size * new Vector2(0.4f, 0.5f));
        user.Frames(2);
        for (int notch = 0; notch < Notches; notch++)
        {
            SyntheticInput.Scroll(1);
            user.Frames();
        }

        // The application takes the wheel for at rest after a second.
        user.Frames(FramesOfRest);
    }
}
