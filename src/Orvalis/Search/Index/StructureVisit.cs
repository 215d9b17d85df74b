using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>Shows and selects a structure that was found, as one step of the history.</summary>
public static class StructureVisit
{
    /// <summary>A structure of this height is seen from the camera's greatest distance.</summary>
    private const float HeightOfFullView = 6;

    /// <summary>From here, whoever draws back from a small structure sees what lies around it.</summary>
    private const float DistanceOfSurroundings = 2;

    /// <summary>An explored part is seen with so many times its own size of the organ.</summary>
    private const float SizeOfSurroundings = 3;

    /// <summary>One centimetre: what lies nearer to the middle of an organ has no side.</summary>
    private const float FarFromMiddle = 0.05f;

    /// <summary>
    /// The yaw and pitch from which it is looked at: the present ones, or those that a flight is making for. Who looks at the table of the
    /// lab from below comes up, since nothing shows through that.
    /// </summary>
    private static (float Yaw, float Pitch) Direction
    {
        get
        {
            (float yaw, float pitch) = Move.Destination is var (_, toYaw, toPitch, _) ? (toYaw, toPitch) : (Orbit.X, Orbit.Y);
            bool isBelowTable = GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true }
                && MathF.Sin(float.DegreesToRadians(pitch)) < 0;
            return (yaw, isBelowTable ? -pitch : pitch);
        }
    }

    private static SelectionFunctions Selection => SelectionFunctions.instance;

    private static CameraFunctions Move => CameraFunctions.instance;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    /// <summary>The camera stays where it is.</summary>
    public static void Add(string id, string gender) => HistoryManager.instance.RecordTogether(() =>
    {
        ChangeBodyFor(id, gender);
        bool keepsSelection = Main_ZQ.instance is { MultiHideMode: true, MultiFadeMode: true };
        IEnumerable<SceneObject?> selected = keepsSelection ? [Selection.LastSelectedObject, .. Selection.SelectedObjects] : [];
        string before = string.Join('|', selected.OfType<SceneObject>().Select(UtilityFunctions.getID).Distinct());
        ShowAndSelect(id, before, isAlone: !keepsSelection);
    });

    /// <summary>
    /// Flies to it, and fades what would hide it there, with what lies on that. Of what is too much to look through, the smaller part goes.
    /// </summary>
    public static void GoTo(string id, string gender) => GoTo(id, gender, () => PlaceBefore(id));

    private static void GoTo(string id, string gender, Func<Place?> placeBefore)
    {
        HistoryManager.instance.RecordTogether(() =>
        {
            ChangeBodyFor(id, gender);
            VisibilityFunctions.instance.showObjectByID("search|" + id);
            (string[] toFade, string[] toHide) = CoverOf(id, placeBefore());
            Cover.Lift([id], toFade, toHide);
            ShowAndSelect(id, "", isAlone: true, toFade, toHide);
        });
        HistoryManager.instance.NoteFlight();

        FlyTo(placeBefore);
        if (!DrawManager.Instance.IsOff())
        {
            DrawManager.Instance.EnterMoveBodyModeButton();
            SystemsTray.instance?.DetermineActiveState();
        }
    }

    /// <summary>Opens a structure's own view or, for a part that has none, that of its organ on this part.</summary>
    public static void Explore(string id)
    {
        QuickviewJSON? view = StructureManager.GetStructureExploreView(id);
        SceneObject? structure = KestruneSceneManager.instance.GetStructureByID(id);
        SceneObject? shown = KestruneSceneManager.instance.GetStructureByID(view?.GetTrackedStructureObjectID());
        bool isPart = structure is not null && shown is not null && structure != shown && VisibilityFunctions.IsPartOf(structure, shown);

        // Pages that a part shares, as the muscles of the diaphragm do, tell of it as well.
        if (isPart && view is not null && !view.HasSubviews())
        {
            ViewManager.instance.StartRoutine(OpenOrganOn(view, id));
        }
        else
        {
            ViewManager.instance.LaunchQuickview(view);
        }
    }

    /// <summary>If the organ were shown as a whole it would hide the part.</summary>
    private static IEnumerator OpenOrganOn(QuickviewJSON organ, string partID)
    {
        if (GenderController.instance.GetBodyOfObject(partID) is var body && body == GenderController.instance.OtherGender)
        {
            organ = QuickviewJSON.CreateFromQuickviewJSON(organ);
            organ.fields.gender = body;
        }

        string whole = TimelineScript.Item(TimelineScript.Select, "~" + organ.GetTrackedStructureObjectID());
        yield return ViewManager.instance.LaunchQuickviewAsync(organ, viewModifyAction: shown =>
            shown.SetTimeline(shown.GetTimeline()?.Replace(whole, TimelineScript.Item(TimelineScript.Select, "~" + partID))));
        if (!ViewManager.instance.IsLaunching && ViewManager.instance.GetCurrentActiveView() is { } opened)
        {
            GoTo(partID, GenderController.instance.getGender(), () => PlaceWithinView(partID));

            // A reset leads back to the part.
            string opening = StateScript.OnScreen();
            HistoryManager.instance.BeginWith(opened, opening);
            opened.AddCustomDataKeyVal(ViewSettings.PREPARED_TIMELINE, opening);
        }
    }

    /// <summary>Flies to it, without turning if it can be seen from there. There is no flight to what has no shape.</summary>
    public static void Zoom(string id) => FlyTo(() => PlaceBefore(id));

    private static void FlyTo(Func<Place?> placeBefore)
    {
        using var rest = BodyAtRest.Begin();
        if (placeBefore() is not { } place)
        {
            return;
        }

        Move.StartFromCurrentPose();
        (Move.aniPivotPosition, Move.aniX, Move.aniY, Move.aniDistance) = place;
        Move.newZoom = false;

        // A flight that is cut short never says that it has ended.
        Move.onCameraAnimationEnded -= ZoomFinished;
        Move.onCameraAnimationEnded += ZoomFinished;
        Move.DoAnimation(Move.defaultDuration);
    }

    /// <summary>Where a flight to it ends; none for what has no shape.</summary>
    private static Place? PlaceBefore(string id)
    {
        SceneObject? structure = KestruneSceneManager.instance.GetStructureByID(id);
        Bounds? shape = structure?.Get<MeshRenderer>()?.Bounds
            ?? (structure is null ? null : GroupBox.Widen(GroupBox.Empty, structure));
        if (shape is not { Size.X: >= 0 } box)
        {
            return null;
        }

        // In the lab it is the camera's rig that is turned, not the body.
        SceneObject rig = Orbit.Owner.Parent!;
        (float yaw, float pitch) = Direction;
        Quaternion view = rig.Rotation * Rotations.FromEuler(pitch, yaw, 0);
        float Extent(Vector3 axis) => Vector3.Dot(Vector3.Abs(view.Turn(axis)), box.Size);
        Vector3 pivot = rig.PointToLocal(box.Center);

        // Who looks along a thigh bone must not stand in it.
        float size = Math.Max(Math.Max(Extent(Vector3.UnitX), Extent(Vector3.UnitY)), Extent(Vector3.UnitZ) / 2);
        float distance = Orbit.DistanceMax * size / HeightOfFullView;
        return new Place(pivot, yaw, pitch, Math.Max(Orbit.DistanceMin, distance));
    }

    /// <summary>Where the view of an organ that opens stands, on the side on which the part lies. To a small part it is nearer.</summary>
    private static Place? PlaceWithinView(string partID)
    {
        if (PlaceBefore(partID) is not { } part)
        {
            return null;
        }

        (Vector3 middle, _, _, float distance) =
            Move.Destination ?? (Orbit.PivotPosition, Orbit.X, Orbit.Y, Orbit.DistanceFromPivot);
        bool isOnFarSide = (part.Pivot.X - middle.X) * MathF.Sin(float.DegreesToRadians(part.Yaw)) > FarFromMiddle;
        part = part with { Yaw = isOnFarSide ? -part.Yaw : part.Yaw, Distance = SizeOfSurroundings * part.Distance };
        return part.Distance < distance ? part : part with { Pivot = middle, Distance = distance };
    }

    /// <summary>In the room people walk around it themselves, and no camera flies.</summary>
    private static (string[] ToFade, string[] ToHide) CoverOf(string id, Place? before)
    {
        using var rest = BodyAtRest.Begin();
        if (ARModeController.instance is { arModeOn: true } || before is not { } place)
        {
            return ([], []);
        }

        SceneObject structure = KestruneSceneManager.instance.GetStructureByID(id)!;
        (float, float) direction = (place.Yaw, place.Pitch);
        (string[] toFade, string[] toHide) = Orbit.LookFrom(place.Distance, place.Pivot, () => Cover.Before([structure]), direction);
        string[] resting = Orbit.LookFrom(
            MathF.Max(place.Distance, DistanceOfSurroundings), place.Pivot,
            () => Cover.RestingOn([.. toFade, .. toHide], structure), direction);
        return ([.. toFade, .. resting], toHide);
    }

    private static void ZoomFinished()
    {
        Move.onCameraAnimationEnded -= ZoomFinished;
        ViewNavigationController.UpdateViewNavigatorData();
    }

    // It has to be in the step: without it, undo would play the steps before it on the wrong body.
    private static void ChangeBodyFor(string id, string gender)
    {
        if (gender == GenderController.instance.OtherGender && !GenderController.instance.IsUniqueToGender(id))
        {
            guiMenu.instance.genderButton();
            HistoryManager.instance.RecordGenderSwap();
        }
    }

    private static void ShowAndSelect(string id, string deselected, bool isAlone, string[]? faded = null, string[]? hidden = null)
    {
        VisibilityFunctions.instance.showObjectByID("search|" + id);
        if (isAlone)
        {
            Selection.SelectOnly(id);
        }
        else
        {
            Selection.selectObjectByID(id, ContentBoxMode.BubbledUp);
        }

        HistoryManager.instance.RecordEvent(
            toSelect: id, toDeselect: deselected, toFade: string.Join('|', faded ?? []), toShow: id, toHide: string.Join('|', hidden ?? []),
            isDeselectAll: isAlone);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    /// <summary>Where the camera looks to, and from where, in its rig.</summary>
    private readonly record struct Place(Vector3 Pivot, float Yaw, float Pitch, float Distance);
}
