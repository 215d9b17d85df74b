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

    /// <summary>Of something in more parts, fewer points do: some are met anywhere, and each costs the more to look at.</summary>
    private const int FewParts = 200;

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

    /// <summary>So small a share of a structure may lie behind more of them. A nerve that only crosses it need not go.</summary>
    private const float MostBehindMore = 0.1f;

    private const int PointsOnOthers = 200;

    /// <summary>So small a share of what lies on others may reach beyond them.</summary>
    private const float MostBeyond = 0.1f;

    private static readonly Vector2[] Sides = [Vector2.UnitX, Vector2.UnitY, -Vector2.UnitX, -Vector2.UnitY];

    /// <summary>
    /// Solid structures between the main camera, as it stands now, and any part of those that are shown. Of more than can be seen
    /// through, the smaller ones are to be hidden.
    /// </summary>
    /// <param name="leastHidden">Nothing is in the way of what is hidden to a smaller share.</param>
    public static (string[] ToFade, string[] ToHide) Before(IReadOnlyCollection<SceneObject> structures, float leastHidden = 0)
    {
        HashSet<SceneObject> own = PartsOf(structures);

        // Each part has a point at least, and a quiz that somebody sends may ask for all there are.
        Vector2[] tried =
        [
            .. Points(own, PointsTried / (1 + own.Count / FewParts)).Where((_, index) => index % (1 + own.Count / PointsTried) == 0),
        ];
        Vector2[] met = [.. Picked(tried, own.Contains).Zip(tried).Where(seen => seen.First is not null).Select(seen => seen.Second)];
        Vector2[] points = Chosen(met, PointSpacing, PointsLookedAt);
        Vector2[] beside = [.. points.SelectMany(_ => Sides, (point, side) => point + ThreadWidth * Screen.Height * side)];
        bool isThread = Picked(beside, own.Contains).Count(part => part is not null) < LeastShareBeside * beside.Length;
        points = isThread || points.Length < FewPoints ? Chosen(met, SpacingOnThread, PointsOnThread) : points;

        // A membrane cannot be seen through what the view has faded either.
        bool isMembrane = own.All(BodyHighlightManager.instance.IsSeeThrough);
        bool IsInTheWay(SceneObject part) => isMembrane ? !PinNames.IsPin(part) : Hides(part);

        // Layer by layer, until nothing but the structure is met. Where it has been met, it stays in front.
        Dictionary<SceneObject, int[]> cover = [];
        int[] covered = [.. Enumerable.Range(0, points.Length)];
        for (bool isOutermost = true; ; isOutermost = false)
        {
            Vector2[] tested = [.. covered.Select(point => points[point])];
            (SceneObject? Part, int Point)[] inFront =
            [
                .. Picked(tested, part => own.Contains(part) || (!cover.ContainsKey(part) && IsInTheWay(part))).Zip(covered)
                    .Where(met => met.First is not null && !own.Contains(met.First)),
            ];
            covered = [.. inFront.Select(met => met.Point)];
            if (inFront.Length == 0 || (isOutermost && inFront.Length < leastHidden * points.Length))
            {
                int mostFaded = isMembrane ? 0 : isThread ? MostBeforeThread : MostFadedLayers;
                return Divide(cover, points.Length, mostFaded);
            }

            foreach (IGrouping<SceneObject, int> part in inFront.GroupBy(met => met.Part!, met => met.Point))
            {
                cover.Add(part.Key, [.. part]);
            }
        }
    }

    /// <summary>
    /// Small solid structures that the main camera, as it stands now, sees wholly in front of others. When these have been faded or
    /// hidden, they would hang in the air, as a bursa without its bone.
    /// </summary>
    public static string[] RestingOn(IEnumerable<string> ids, SceneObject wanted)
    {
        HashSet<SceneObject> ground = [.. ids.Select(KestruneSceneManager.instance.GetStructureByID).OfType<SceneObject>()];
        float largest = ground.Select(SizeOf).DefaultIfEmpty().Max();
        HashSet<SceneObject> small =
        [
            .. Picked(Chosen([.. Points(ground)], SpacingOnThread, PointsOnOthers), Hides).OfType<SceneObject>()
                .Except(ground).Except(PartsOf([wanted])).Where(part => SizeOf(part) < largest / 2),
        ];
        Vector2[] points = Chosen([.. Points(small)], SpacingOnThread, PointsOnOthers);
        return
        [
            .. Picked(points, small.Contains).Zip(Picked(points, part => !small.Contains(part) && Hides(part)))
                .Where(met => met.First is not null)
                .GroupBy(met => met.First!, met => met.Second is { } behind && ground.Contains(behind))
                .Where(part => part.Count(isOnGround => !isOnGround) <= MostBeyond * part.Count())
                .Select(part => UtilityFunctions.getID(part.Key)),
        ];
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

    /// <summary>The largest are the last to be hidden: without its bones a joint would hang in the air.</summary>
    /// <param name="cover">With the points that each lies before.</param>
    private static (string[] ToFade, string[] ToHide) Divide(Dictionary<SceneObject, int[]> cover, int pointCount, int mostFaded)
    {
        List<string> toFade = [], toHide = [];
        int[] layers = new int[pointCount];
        foreach ((SceneObject part, int[] points) in cover.OrderByDescending(met => SizeOf(met.Key)))
        {
            int[] withPart = [.. layers.Select((count, point) => points.Contains(point) ? count + 1 : count)];
            bool canFade = mostFaded > 0 && withPart.Count(count => count > mostFaded) <= MostBehindMore * pointCount;
            (canFade ? toFade : toHide).Add(UtilityFunctions.getID(part));
            layers = canFade ? withPart : layers;
        }

        return ([.. toFade], [.. toHide]);
    }

    /// <summary>What goes together cannot be faded in part.</summary>
    private static HashSet<SceneObject> PartsOf(IReadOnlyCollection<SceneObject> structures)
    {
        HashSet<SceneObject> parts =
            [.. structures.SelectMany(structure => structure.SelfAndDescendants()).Select(VisibilityFunctions.CopyInUse)];
        foreach (SceneObject structure in structures.Where(KestruneSceneManager.instance.IsObjectInAVisibilityGroup))
        {
            KestruneSceneManager.instance.HandleVisibilityGroups(structure, member => parts.Add(member));
        }

        return parts;
    }

    private static float SizeOf(SceneObject part) => part.Get<MeshRenderer>()?.Bounds.Size.Length() ?? 0;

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

    private static IEnumerable<Vector2> Points(IEnumerable<SceneObject> structures, int most = PointsTried)
    {
        (SceneObject Owner, Vector3[] Vertices)[] meshes =
        [
            .. structures.Select(part => (part, part.Get<MeshRenderer>()?.Mesh?.Positions ?? [])),
        ];
        int step = meshes.Sum(mesh => mesh.Vertices.Length) / most + 1;
        var window = new Rect(0, 0, Screen.Width, Screen.Height);
        return meshes
            .SelectMany(mesh => mesh.Vertices.Where((_, index) => index % step == 0).Select(mesh.Owner.PointToWorld))
            .Select(ObjectInspectionCamera.instance.mainCamera.WorldToScreenPoint)
            .Where(point => point.Z > 0 && window.Contains(point.AsVector2()))
            .Select(point => point.AsVector2());
    }
}
