/*
 * Sums up whether camera, views, scenes, structure looks and selection keys have settled, by
 * reading the flags of their singletons afresh at each call.
 */
namespace Orvalis.Bench.Soak;

internal sealed class BodySigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs()
    {
        ObjectInspectionCamera orbit = ObjectInspectionCamera.instance;
        SelectionFunctions selection = SelectionFunctions.instance;
        // Everything is added into one vector because a NaN or an infinity in any part survives
        // addition and Length. With X at NaN the length is NaN, so one IsFinite covers position,
        // angles and distance. The sum means nothing as a place.
        Vector3 pose = orbit.PivotPosition + orbit.mainCamera.Owner.Position
            + new Vector3(orbit.X, orbit.Y, orbit.DistanceFromPivot);
        return
        [
            (!float.IsFinite(pose.Length() + orbit.mainCamera.LensShift.Length()), "the camera's pose is not a number"),
            (CameraFunctions.instance.animating, "the camera is still moving"),
            (ViewManager.instance.IsLaunching, "a view is still loading"),
            (KestruneSceneManager.instance.isLoading || Background.IsBusy, "a scene or a file is still loading"),
            (!StructureManager.doneLoading, "the structures' names are still loading"),
            (World.FindAll<BodyAppearanceController>().Any(look => look.IsAnimating()), "a structure is still changing its look"),
            (guiMenu.instance.inTabSwitch, "the switch of body has not ended"),
            (selection.TransparentSelect || selection.ParentSelect, "a key for selecting still counts as held"),
            (selection.MultiSelect && !selection.ForceMultiSelect, "the key for selecting several still counts as held"),
        ];
    }
}
