/*
 * Lists what a simulated user can do with the body: tap structures, tap or drag beside it, and
 * press the keys and buttons that act on the selection. Each action pairs a condition, or a choice
 * of targets, with the step that sends the input. A tap on a structure is also judged: SpotAt
 * notes the touched point in space beforehand, and Complaints looks afterwards where that point
 * has come to lie on screen.
 */
namespace Orvalis.Bench.Cross;

internal sealed class BodyActions : IActions
{
    public const string Tap = "tap", Turn = "turn the body";

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        // The targets are the names of the structures in sight; the list is empty while the body
        // may not be touched, which leaves nothing to tap.
        UserAction TapWith(string name, params Key[] held) =>
            new(name, () => PatientUser.MayTouchBody ? PatientUser.StructuresInSight().Keys : [], structure =>
            {
                // In a scene that plays, it may have moved out of reach meanwhile.
                if (PatientUser.StructuresInSight().TryGetValue(structure, out Vector2 point))
                {
                    // Has to be taken before the click: once the view has moved, the same pixel no
                    // longer leads to the same spot.
                    Vector3? spot = SpotAt(point, structure);
                    ClickWhileHolding(user, point, held);
                    user.Rest();
                    user.Complain(Complaints(structure, spot));
                }
            });

        // Conditions and buttons are lambdas, looked up when asked for and not when this list is
        // built. PlaceBesideBody tries 18 points at 30 % of the height, then 18 at half of it,
        // from 2 to 36 % of the width. It gives null if each is covered by a panel or a structure,
        // and the actions that need such a place are then not possible.
        return
        [
            TapWith(Tap) with { Weight = 2 * UserAction.Central },
            TapWith("add to the selection", Key.LeftShift),
            TapWith("tap the group of", Key.P),
            new("tap beside the body", () => PatientUser.MayTouchBody && PlaceBesideBody() is not null,
                () => user.Click(PlaceBesideBody()!.Value)),
            new(Turn, () => PatientUser.MayTouchBody && PlaceBesideBody() is not null,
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

    /// <summary>
    /// The keys go down two frames before the click and come up after it, so that the application
    /// can notice them as held. For a plain tap the array is empty and only the click remains.
    /// </summary>
    private static void ClickWhileHolding(PatientUser user, Vector2 point, Key[] held)
    {
        Array.ForEach(held, SyntheticInput.Press);
        user.Frames(2);
        user.Click(point);
        Array.ForEach(held, SyntheticInput.Release);
        user.Frames(2);
    }

    /// <summary>
    /// Follows the ray through the pixel to the first structure in sight of that name. The result
    /// is null if there is none, if it has no renderer or if no distance is found, and Complaints
    /// then stays silent.
    /// </summary>
    private static Vector3? SpotAt(Vector2 point, string structure)
    {
        Ray sight = ObjectInspectionCamera.instance.mainCamera.ScreenPointToRay(point);
        MeshRenderer? tapped = ModelInSight.Structures().FirstOrDefault(part => part.Name == structure)?.Get<MeshRenderer>();
        return tapped?.DistanceTo(sight) is { } distance ? sight.PointAt(distance) : null;
    }

    /// <summary>Who taps something goes on looking there. A tap may also have hidden it, or taken the selection away.</summary>
    private static IEnumerable<string> Complaints(string structure, Vector3? spot)
    {
        if (spot is { } place && Sight.CanJudge && SelectionFunctions.instance.LastSelectedObject?.Name == structure)
        {
            // What has not moved comes back a hair beside its pixel, which can be the first of a panel.
            Vector2 point = Vector2.Round(ObjectInspectionCamera.instance.mainCamera.WorldToScreenPoint(place).AsVector2());
            // The window comes first, so a spot outside it gives one complaint and is not looked
            // up among the panels.
            if (!new Rect(0, 0, Screen.Width, Screen.Height).Contains(point))
            {
                yield return "the tapped spot leaves the window";
            }
            else if (Panels.At(point) is { } panel && !IsLabelOfPhone(panel))
            {
                yield return "the tapped spot comes to lie under a panel";
            }
        }
    }

    /// <summary>It was placed anew, where there is hardly room for it.</summary>
    private static bool IsLabelOfPhone(SceneObject panel) => UniversalAppMaster.IsIPhone() && panel.GetInParents<StructureTag>() is not null;

    // A lying body fills the whole width of an upright phone.
    private static Vector2? PlaceBesideBody() =>
        new[] { 0.3f, 0.5f }.SelectMany(height => Enumerable.Range(1, 18).Select(share => Screen.Size * new Vector2(0.02f * share, height)))
            .Cast<Vector2?>().FirstOrDefault(point => HitTest.TopmostAt(point!.Value) is null
                && SelectionFunctions.instance.GetStructureAtScreenPoint(point.Value) is null);
}
