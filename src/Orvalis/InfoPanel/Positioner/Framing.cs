using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>Where structures show in the window, and the camera move that makes them fill it.</summary>
internal static class Framing
{
    /// <summary>Of the room, for what is framed.</summary>
    private const float Share = 0.88f;

    /// <summary>Of the room: what shows smaller than this is too small to look at.</summary>
    private const float SpeckShare = 0.15f;

    private const float Seconds = 0.6f;

    /// <summary>So many points tell where something shows.</summary>
    private const int PointsToAsk = 20_000;

    /// <summary>So many tell how much of it lies behind something.</summary>
    private const int FewPoints = 500;

    private const int FewParts = 4;

    /// <summary>Of the window's height, under the usual lens: views are framed for a square of it around the camera's target.</summary>
    private const float FramedShare = 0.8f;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    /// <summary>The side of the square for which views are framed, in pixels under a lens that takes in no more than usual.</summary>
    public static float SideOfFrame
    {
        get
        {
            // At its farthest the camera stands no further back, whatever the window's shape.
            float factor = Orbit.DistanceFromPivot < Orbit.MaxDistanceFromPivot ? ScreenFactor.Current : 1;
            float lens = Orbit.LensSpread * Slope(ObjectInspectionCamera.FieldOfView) / Slope(Orbit.mainCamera.FieldOfView);
            return FramedShare * Screen.Height * lens / factor;
        }
    }

    /// <summary>Around all that is drawn of them; none if that is nothing.</summary>
    /// <param name="alsoHidden">Around all of them, drawn or not.</param>
    public static Bounds? BoundsOf(IEnumerable<SceneObject> structures, bool alsoHidden = false)
    {
        Bounds[] parts = [.. PartsOf(structures, alsoHidden).Select(part => part.Bounds)];
        return parts.Length == 0 ? null : parts.Aggregate((all, part) => all.Including(part));
    }

    /// <summary>In pixels, under the present lens shift; none unless it is in front of the camera.</summary>
    public static Rect? OnScreen(Bounds box) => Orbit.mainCamera.Outline(box);

    /// <summary>Around what shows of them, in pixels; none if nothing does. What lies behind the camera is left out.</summary>
    /// <param name="alsoHidden">Around all of them, drawn or not.</param>
    public static Rect? Outline(IEnumerable<SceneObject> structures, bool alsoHidden = false) =>
        Orbit.mainCamera.Outline([.. PartsOf(structures, alsoHidden)], PointsToAsk);

    /// <summary>Where some points of what is drawn of it show, in pixels. What lies behind the camera is left out.</summary>
    public static List<Vector2> PointsOn(SceneObject structure)
    {
        MeshRenderer[] parts = [.. PartsOf([structure])];
        int step = 1 + parts.Sum(part => part.Mesh!.Positions.Length) / FewPoints;
        List<Vector2> points = [];
        foreach (MeshRenderer part in parts)
        {
            for (int index = 0; index < part.Mesh!.Positions.Length; index += step)
            {
                Vector3 shown = Orbit.mainCamera.WorldToScreenPoint(part.Owner.PointToWorld(part.Mesh.Positions[index]));
                if (shown.Z > 0)
                {
                    points.Add(shown.AsVector2());
                }
            }
        }

        return points;
    }

    /// <summary>Whether hardly more is drawn of it than one structure with its parts.</summary>
    public static bool AreFew(SceneObject scene) => !PartsOf([scene]).Skip(FewParts).Any();

    /// <summary>
    /// Whether the place where it is shows beside the panels, and as more than a speck. It need not be drawn. From within that place,
    /// whether the camera aims at it.
    /// </summary>
    public static bool IsInSight(SceneObject structure)
    {
        if (BoundsOf([structure], alsoHidden: true) is not { } box)
        {
            return false;
        }

        Rect room = RoomForBody.Free.Rect;
        return OnScreen(box) is { } place
            ? place.Overlaps(room) && Math.Max(place.Width / room.Width, place.Height / room.Height) > SpeckShare
            : box.Contains(Orbit.Owner.Parent!.PointToWorld(Orbit.PivotPosition));
    }

    /// <summary>Whether anything of the model shows beside the panels, with the camera's present target and distance.</summary>
    /// <param name="direction">Yaw and pitch; none for the present ones.</param>
    public static bool IsModelInSight((float Yaw, float Pitch)? direction = null)
    {
        // After a move the target stands in the middle of the room, and the lens may come nearer.
        Vector2 middle = Screen.Size / 2, reach = RoomForBody.Free.Rect.Size / 2 * BodyPlace.LeastSpread / Orbit.LensSpread;
        var seen = Orbit.LookFrom(
            Orbit.DistanceFromPivot, Orbit.PivotPosition, () => ModelAhead.Meet(Orbit.mainCamera, middle), direction);
        return seen is { } met && Vector2.LessThanOrEqualAll(Vector2.Abs(met.Point - middle), reach);
    }

    /// <summary>All that is drawn shows whole in the room that the panels leave, and as large as that allows.</summary>
    /// <param name="direction">Yaw and pitch; none for the present ones.</param>
    /// <returns>Whether anything is drawn.</returns>
    public static bool CloseInOnModel((float Yaw, float Pitch)? direction = null) =>
        KestruneSceneManager.instance?.GetLatestSceneParent()?.Owner is { } scene && FlyTo(scene, direction);

    /// <summary>Draws back, as one step with the selection, from where it would not show whole. Its hidden parts do not count.</summary>
    public static void DrawBackFor(SceneObject structure)
    {
        FreeArea free = RoomForBody.Free;
        bool isInRoom = ARModeController.instance is { arModeOn: true };
        if (!isInRoom && Outline([structure]) is { } seen && free.ShareOutOfSight(seen) > FreeArea.BearableShare)
        {
            HistoryManager.instance.NoteFlight();
            FlyTo(structure);
        }
    }

    private static bool FlyTo(SceneObject structure, (float Yaw, float Pitch)? direction = null)
    {
        using var rest = BodyAtRest.Begin();
        if (BoundsOf([structure]) is not { } box)
        {
            return false;
        }

        (float yaw, float pitch) = direction ?? (Orbit.X, Orbit.Y);
        Vector3 centre = Orbit.Owner.Parent!.PointToLocal(box.Center);
        float distance = Orbit.LookFrom(Orbit.DistanceFromPivot, centre, () => DistanceToFit([structure], box.Center), (yaw, pitch));
        CameraFunctions.instance.cameraMove($"{Orbit.StoredPose(centre, yaw, pitch, distance)}|{Numbers.Format(Seconds)}");
        return true;
    }

    /// <summary>
    /// As a script's item, the camera in its present direction, from where a structure shows whole. None if it does so from the present
    /// distance, and is no speck. It need not be drawn yet.
    /// </summary>
    public static string? CameraToSee(SceneObject structure)
    {
        using var rest = BodyAtRest.Begin();
        if (BoundsOf([structure], alsoHidden: true) is not { } box)
        {
            return null;
        }

        float distance = DistanceToFit([structure], box.Center, alsoHidden: true);
        return distance > SpeckShare * Orbit.DistanceFromPivot && distance <= Orbit.DistanceFromPivot ? null
            : Orbit.CameraItem(Orbit.Owner.Parent!.PointToLocal(box.Center), Orbit.X, Orbit.Y, distance);
    }

    /// <summary>From how near the camera sees all of them, with that centre in the middle of the room.</summary>
    private static float DistanceToFit(IEnumerable<SceneObject> structures, Vector3 centre, bool alsoHidden = false)
    {
        float opening = Slope(Orbit.mainCamera.FieldOfView) / Orbit.LensSpread;
        Vector2 slope = RoomForBody.Free.Rect.Size * (Share * opening / Screen.Height);
        Vector3 middle = Orbit.Owner.PointToLocal(centre);
        float distance = 0;
        foreach (MeshRenderer part in PartsOf(structures, alsoHidden))
        {
            Matrix4x4 toCamera = part.Owner.LocalToWorld * Orbit.Owner.WorldToLocal;
            foreach (Vector3 vertex in part.Mesh!.Positions)
            {
                Vector3 way = Vector3.Transform(vertex, toCamera) - middle;
                Vector2 needed = Vector2.Abs(way.AsVector2()) / slope;
                distance = Math.Max(distance, Math.Max(needed.X, needed.Y) - way.Z);
            }
        }

        return distance;
    }

    private static float Slope(float fieldOfView) => MathF.Tan(float.DegreesToRadians(fieldOfView / 2));

    private static IEnumerable<MeshRenderer> PartsOf(IEnumerable<SceneObject> structures, bool alsoHidden = false) =>
        structures.Where(structure => structure.IsPresent()).Select(VisibilityFunctions.CopyInUse)
            .SelectMany(structure => structure.GetAllInChildren<MeshRenderer>())
            .Where(part => alsoHidden || (part.Enabled && (GenderController.instance.Masks.Light >> part.Owner.Layer & 1) == 1));
}
