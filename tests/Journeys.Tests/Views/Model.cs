namespace Journeys.Tests.Views;

/// <summary>What the journeys about views and history do to the body, and read from it.</summary>
internal static class Model
{
    public const string Skeleton = "000755";
    public const string ThoracicCage = "001160";
    public const string MaleFemur = "000854";
    public const string FemaleFemur = "301849";
    public const string Prostate = "001421";

    public static BodyHighlightManager Looks => BodyHighlightManager.instance;

    public static HistoryManager History => HistoryManager.instance;

    public static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    public static bool IsOfCurrentBody(SceneObject mesh) => (GenderController.instance.Masks.Light >> mesh.Layer & 1) == 1;

    public static List<SceneObject> Meshes() =>
        [.. KestruneSceneManager.instance.GetAllRenderers().Select(renderer => renderer.Owner).Where(IsOfCurrentBody)];

    public static List<SceneObject> Drawn() => Meshes().FindAll(mesh => mesh.Require<MeshRenderer>().Enabled);

    public static string[] SelectedIDs() => [.. Meshes().Where(Looks.IsSelected).Select(mesh => UtilityFunctions.getID(mesh))];

    /// <summary>Saves the time of drawing, for journeys that never look.</summary>
    public static void CloseEyes(this User user) => user.Camera.CullingMask = 0;

    /// <summary>Returns when the launch has ended; the camera may still be on its way.</summary>
    public static void Launch(this User user, QuickviewJSON? view)
    {
        ViewManager.instance.LaunchQuickview(view);
        user.Until(() => !ViewManager.instance.CurrentlyLoadingView());
    }

    /// <summary>Launches a prepared view, and returns when all is at rest.</summary>
    public static void OpenView(this User user, string viewID)
    {
        user.Launch(ViewManager.instance.GetViewByID(viewID));
        user.Settle();
    }

    public static void Open(this User user, string script)
    {
        user.Launch(QuickviewJSON.Create(script, "", ""));
        user.Settle();
    }

    /// <summary>Around all that is drawn, vertex by vertex, also where it lies outside the window.</summary>
    public static Rect DrawnOnScreen(this User user) => user.OnScreen(Drawn().Select(part => part.Require<MeshRenderer>()));

    public static Rect OnScreen(this User user, IEnumerable<MeshRenderer> parts)
    {
        Vector2[] points =
        [
            .. parts.SelectMany(part => part.Mesh!.Positions
                .Select(vertex => user.Camera.WorldToScreenPoint(part.Owner.PointToWorld(vertex)).AsVector2())),
        ];
        return Rect.Between(points.Aggregate(Vector2.Min), points.Aggregate(Vector2.Max));
    }

    /// <summary>As a click does once it has found the structure.</summary>
    public static void Choose(this User user, string id) => SelectionFunctions.instance.SelectEvent(user.Structure(id));

    public static Vector2 PointOn(this User user, string id)
    {
        Vector3 point = user.Camera.WorldToScreenPoint(user.Structure(id).Require<MeshRenderer>().Bounds.Center);
        return Enumerable.Range(-30, 61).OrderBy(Math.Abs).Select(offset => new Vector2(point.X + offset, point.Y))
            .First(near => SelectionFunctions.instance.GetStructureAtScreenPoint(near) == user.Structure(id));
    }
}
