namespace Orvalis.Bench.Cross;

internal sealed class BodyActions : IActions
{
    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        UserAction tap = new("tap", () => PatientUser.MayTouchBody ? PatientUser.StructuresInSight().Keys : [], structure =>
        {
            // In a scene that plays, it may have moved out of reach meanwhile.
            if (PatientUser.StructuresInSight().TryGetValue(structure, out Vector2 point))
            {
                user.Click(point);
            }
        });
        return
        [
            tap with { Weight = 2 * UserAction.Central },
            tap with { Name = "add to the selection", Do = structure => HoldWhile(user, Key.LeftShift, () => tap.Do(structure)) },
            tap with { Name = "tap the group of", Do = structure => HoldWhile(user, Key.P, () => tap.Do(structure)) },
            new("tap beside the body", () => PatientUser.MayTouchBody && PlaceBesideBody() is not null,
                () => user.Click(PlaceBesideBody()!.Value)),
            new("turn the body", () => PatientUser.MayTouchBody && PlaceBesideBody() is not null,
                () => user.Drag(PlaceBesideBody()!.Value, PlaceBesideBody()!.Value + new Vector2(60, 20))),
            user.KeyOnBody("hide", Key.H),
            user.KeyOnBody("fade", Key.V),
            user.KeyOnBody("cycle the visibility", Key.Space),
            user.KeyOnBody("hide the others", Key.O),
            new("select the others", () => SelectionFunctions.instance.LastSelectedObject is not null && PatientUser.MayTouchBody
                && VisibilityButtonsControl.instance!.IsOn() && ViewSettings.IsFeatureOn(ViewSettings.SELECT_OTHERS),
                () => VisibilityButtonsControl.instance!.SelectOthersButton()),
            user.Button("reveal neighbours", () => SelectedObjectInfoControl.instance?.radiusBlastButton.Owner, UserAction.Central),
            user.Button("explore", () => MainButtonsControl.instance?.detailsButton.Owner, 3 * UserAction.Central),
            user.Button("isolate", () => MainButtonsControl.instance?.isolateButton.Owner),
            user.Button("read the definition", () => MainButtonsControl.instance?.definitionsButton.Owner),
        ];
    }

    private static void HoldWhile(PatientUser user, Key key, Action act)
    {
        SyntheticInput.Press(key);
        user.Frames(2);
        act();
        SyntheticInput.Release(key);
        user.Frames(2);
    }

    private static Vector2? PlaceBesideBody() =>
        Enumerable.Range(1, 18).Select(share => new Vector2(Screen.Width * 0.02f * share, Screen.Height * 0.3f)).Cast<Vector2?>()
            .FirstOrDefault(point => HitTest.TopmostAt(point!.Value) is null
                && SelectionFunctions.instance.GetStructureAtScreenPoint(point.Value) is null);
}
