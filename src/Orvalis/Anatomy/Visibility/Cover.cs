using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Anatomy;

/// <summary>What would keep somebody from seeing the structure that they have asked for.</summary>
public static class Cover
{
    /// <summary>A structure that is far away has few points at the usual distance, and is looked at as closely as a thread.</summary>
    private const int PointsLookedAt = 40, PointsOnThread = 80, FewPoints = 10;

    /// <summary>Of a structure's outline, so that enough of them meet a thin one.</summary>
    private const int PointsTried = 600;

    /// <summary>Of the window's height: points closer together than this tell the same.</summary>
    private const float PointSpacing = 0.04f, SpacingOnThread = 0.01f;

    /// <summary>Of the window's height. What is seldom met so far beside its own points is a thread, or a row of specks.</summary>
    private const float ThreadWidth = 0.01f;

    private const float LeastShareBeside = 0.6f;

    /// <summary>
    /// Through more layers than these, each faded, next to nothing can be seen; of a thread, nothing through a second one, and of a
    /// membrane through any.
    /// </summary>
    private const int MostFadedLayers = 3, MostBeforeThread = 1;

    private static readonly Vector2[] Sides = [Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY];

    /// <summary>
    /// Solid structures between the main camera, as it stands now, and any part of those that are shown. The outer ones are to be
    /// faded, the deeper ones hidden.
    /// </summary>
    /// <param name="leastHidden">Nothing is in the way of what is hidden to a smaller share.</param>
    public static (string[] Outer, string[] Deeper) Before(IReadOnlyCollection<SceneObject> structures, float leastHidden = 0)
    {
        // What goes together cannot be faded in part.
        HashSet<SceneObject> own =
            [.. structures.SelectMany(structure => structure.SelfAndDescendants()).Select(VisibilityFunctions.CopyInUse)];
        foreach (SceneObject structure in structures.Where(KestruneSceneManager.instance.IsObjectInAVisibilityGroup))
        {
            KestruneSceneManager.instance.HandleVisibilityGroups(structure, member => own.Add(member));
        }

        Vector2[] tried = [.. Points(own)];
        Vector2[] met = [.. Picked(tried, own.Contains).Zip(tried).Where(seen => seen.First is not null).Select(seen => seen.Second)];
        Vector2[] points = Chosen(met, PointSpacing, PointsLookedAt);
        Vector2[] beside = [.. points.SelectMany(_ => Sides, (point, side) => point + ThreadWidth * Screen.Height * side)];
        bool isThread = Picked(beside, own.Contains).Count(part => part is not null) < LeastShareBeside * beside.Length;
        points = isThread || points.Length < FewPoints ? Chosen(met, SpacingOnThread, PointsOnThread) : points;

        // Layer by layer, until nothing but the structure is met.
        List<SceneObject> cover = [];
        int outer = 0, mostFaded = own.All(BodyHighlightManager.instance.IsSeeThrough) ? 0 : isThread ? MostBeforeThread : MostFadedLayers;
        for (int depth = 0; ; depth++)
        {
            SceneObject[] inFront =
            [
                .. Picked(points, part => own.Contains(part) || (!cover.Contains(part) && Hides(part)))
                    .OfType<SceneObject>().Where(part => !own.Contains(part)),
            ];
            SceneObject[] layer = [.. inFront.Distinct()];
            if (layer.Length == 0 || (depth == 0 && inFront.Length < leastHidden * points.Length))
            {
                string[] ids = [.. cover.Select(UtilityFunctions.getID)];
                return (ids[..outer], ids[outer..]);
            }

            cover.AddRange(layer);
            outer = depth < mostFaded ? cover.Count : outer;
        }
    }

    /// <summary>Leaves the structures themselves solid, which may be parts of a whole among them.</summary>
    public static void Lift(IEnumerable<string> ids, IEnumerable<string> toFade, IEnumerable<string> toHide)
    {
        foreach (string hiding in toFade)
        {
            VisibilityFunctions.instance.transparentObjectByID(hiding);
        }

        foreach (string hiding in toHide)
        {
            VisibilityFunctions.instance.hideObjectByID(hiding);
        }

        foreach (string id in ids)
        {
            VisibilityFunctions.instance.showObjectByID(id);
        }
    }

    private static bool Hides(SceneObject met) => !PinNames.IsPin(met) && !BodyHighlightManager.instance.IsFaded(met);

    // A membrane is see-through by nature, and can be asked for all the same.
    private static SceneObject?[] Picked(Vector2[] points, Func<SceneObject, bool> counts) =>
        SecretColorManager.instance.GetStructuresAtScreenPoints(
            points, ObjectInspectionCamera.instance.mainCamera, ignoreFadedObjects: false, counts);

    private static Vector2[] Chosen(Vector2[] points, float spacing, int most)
    {
        Vector2[] apart = [.. points.DistinctBy(point => Vector2.Round(point / (spacing * Screen.Height)))];
        return [.. apart.Where((_, index) => index % (apart.Length / most + 1) == 0)];
    }

    private static IEnumerable<Vector2> Points(IEnumerable<SceneObject> structures)
    {
        (SceneObject Owner, Vector3[] Vertices)[] meshes =
        [
            .. structures.Select(part => (part, part.Get<MeshRenderer>()?.Mesh?.Positions ?? [])),
        ];
        int step = meshes.Sum(mesh => mesh.Vertices.Length) / PointsTried + 1;
        var window = new Rect(0, 0, Screen.Width, Screen.Height);
        return meshes
            .SelectMany(mesh => mesh.Vertices.Where((_, index) => index % step == 0).Select(mesh.Owner.PointToWorld))
            .Select(ObjectInspectionCamera.instance.mainCamera.WorldToScreenPoint)
            .Where(point => point.Z > 0 && window.Contains(point.AsVector2()))
            .Select(point => point.AsVector2());
    }
}
