using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;

namespace Orvalis.InfoPanel;

/// <summary>Where structures show in the window, and the camera move that makes them fill it.</summary>
internal static class Framing
{
    /// <summary>How much of the window's shorter side the diagonal of what is framed takes.</summary>
    private const float Share = 0.72f;

    private const float Seconds = 0.6f;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    /// <summary>Around all that is drawn of them; none if that is nothing.</summary>
    /// <param name="alsoHidden">Around all of them, drawn or not.</param>
    public static Bounds? BoundsOf(IEnumerable<SceneObject> structures, bool alsoHidden = false)
    {
        Bounds[] parts = [.. PartsOf(structures, alsoHidden).Select(part => part.Bounds)];
        return parts.Length == 0 ? null : parts.Aggregate((all, part) => all.Including(part));
    }

    /// <summary>In pixels, under the present lens shift; none unless it is in front of the camera.</summary>
    public static Rect? OnScreen(Bounds box) => OnScreen(box, Orbit.mainCamera);

    public static Rect? OnScreen(Bounds box, Camera camera)
    {
        Vector3[] corners =
        [
            .. Enumerable.Range(0, 8)
                .Select(corner => box.Min + box.Size * new Vector3(corner & 1, corner >> 1 & 1, corner >> 2))
                .Select(camera.WorldToScreenPoint),
        ];
        (Vector3 min, Vector3 max) = (corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max));
        return min.Z > 0 ? Rect.Between(min.AsVector2(), max.AsVector2()) : null;
    }

    /// <summary>Keeps the direction. Whoever is closer already and looks at them has chosen that detail, and stays.</summary>
    /// <param name="isFitted">They were seen through a phone's lens that took in more than usual, to show all of them.</param>
    public static void CloseInOn(IEnumerable<SceneObject> structures, bool isFitted)
    {
        using var rest = BodyAtRest.Begin();
        if (BoundsOf(structures) is not { } box)
        {
            return;
        }

        float diameter = box.Size.Length();
        float opening = 2 * MathF.Tan(float.DegreesToRadians(Orbit.mainCamera.FieldOfView / 2)) / Orbit.LensSpread
            * Math.Min(1, (float)Screen.Width / Screen.Height);
        float distance = Math.Max(diameter / (Share * opening), diameter + Orbit.mainCamera.Near);
        if (!isFitted && distance >= Orbit.DistanceFromPivot && IsLookedAt(structures, box))
        {
            return;
        }

        Vector3 centre = Orbit.Owner.Parent!.PointToLocal(box.Center);
        CameraFunctions.instance.doCameraAnimation(
            Orbit.X, Orbit.Y, Orbit.ModifyDistanceForOldFieldOfView(distance), centre, Seconds, pullBack: false);
    }

    private static IEnumerable<MeshRenderer> PartsOf(IEnumerable<SceneObject> structures, bool alsoHidden = false) =>
        structures.Where(structure => structure.IsPresent()).Select(VisibilityFunctions.CopyInUse)
            .SelectMany(structure => structure.GetAllInChildren<MeshRenderer>()).Where(part => alsoHidden || part.Enabled);

    /// <summary>A box that reaches behind the camera tells nothing: then one of them has to lie on the line of sight.</summary>
    private static bool IsLookedAt(IEnumerable<SceneObject> structures, Bounds box)
    {
        Vector2 target = Screen.Size / 2 + Orbit.mainCamera.LensShift;
        Ray sight = Orbit.mainCamera.ScreenPointToRay(target);
        return OnScreen(box)?.Contains(target) ?? PartsOf(structures).Any(part => part.DistanceTo(sight) is not null);
    }
}
