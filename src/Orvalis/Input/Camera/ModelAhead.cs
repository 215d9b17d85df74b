using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.Input;

/// <summary>Tells whoever zooms in how far there is to go: as near to the model as one can look at it, and never through it.</summary>
internal static class ModelAhead
{
    /// <summary>Of a structure's size: where a small bone shows well, a large one is a wall.</summary>
    private const float NearestShare = 0.15f;

    private const float LeastDistance = 0.02f, MostDistance = 0.1f;

    /// <summary>Of the model's size. Whoever came nearer to a limb that moves would soon look past it.</summary>
    private const float NearestShareOfMoving = 0.5f;

    /// <summary>Whoever points beside the model means what shows nearest to there. So many places are tried each way.</summary>
    private const int PlacesTried = 12;

    private const int CornersOfAPart = 60;

    /// <summary>
    /// The point that shows the model, how far away that is, and how much nearer the camera may come to it; none in an empty picture.
    /// </summary>
    public static (Vector2 Point, float Depth, float Way)? Meet(Camera camera, Vector2 point)
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        MeshRenderer[] model =
        [
            .. (KestruneSceneManager.instance?.GetAllRenderers() ?? []).Where(part => part.Enabled
                && (camera.CullingMask >> part.Owner.Layer & 1) == 1 && !looks.IsHidden(part.Owner)),
        ];

        float nearest = AnimatedSceneController.instance?.isPlaying() == true && model.Length > 0
            ? NearestShareOfMoving * model.Select(part => part.Bounds).Aggregate((all, part) => all.Including(part)).Size.Length()
            : 0;

        // One looks through what is faded, unless there is nothing else.
        MeshRenderer[] solid = Array.FindAll(model, part => !looks.IsFaded(part.Owner));
        return Meet(solid, camera, [point], nearest) ?? Meet(model, camera, PlacesAround(point).Prepend(point), nearest)
            ?? MeetThread(model, camera, point);
    }

    /// <summary>A nerve on its own may run between all those places.</summary>
    private static (Vector2 Point, float Depth, float Way)? MeetThread(MeshRenderer[] model, Camera camera, Vector2 point)
    {
        var window = new Rect(0, 0, Screen.Width, Screen.Height);
        Vector3[] corners =
        [
            .. model.SelectMany(part => part.Mesh!.Positions.Where((_, index) => index % (part.Mesh.Positions.Length / CornersOfAPart + 1) == 0)
                    .Select(part.Owner.PointToWorld))
                .Select(camera.WorldToScreenPoint)
                .Where(corner => corner.Z > 0 && window.Contains(corner.AsVector2())),
        ];
        return corners.Length == 0 ? null
            : corners.MinBy(corner => Vector2.DistanceSquared(corner.AsVector2(), point)) is var found
                ? (found.AsVector2(), found.Z, MathF.Max(0, found.Z - LeastDistance)) : null;
    }

    private static (Vector2 Point, float Depth, float Way)? Meet(MeshRenderer[] model, Camera camera, IEnumerable<Vector2> points, float nearest)
    {
        foreach (Vector2 point in points)
        {
            Ray sight = camera.ScreenPointToRay(point);
            (MeshRenderer part, float far) = model.Select(part => (part, part.DistanceTo(sight) ?? float.PositiveInfinity))
                .OrderBy(met => met.Item2).FirstOrDefault((null!, float.PositiveInfinity));
            if (float.IsFinite(far))
            {
                nearest = MathF.Max(nearest, Maths.Clamp(NearestShare * part.Bounds.Size.Length(), LeastDistance, MostDistance));
                float depth = camera.WorldToScreenPoint(sight.PointAt(far)).Z;
                return (point, depth, MathF.Max(0, depth - nearest));
            }
        }

        return null;
    }

    private static IEnumerable<Vector2> PlacesAround(Vector2 point) =>
        from place in (
            from x in Enumerable.Range(0, PlacesTried)
            from y in Enumerable.Range(0, PlacesTried)
            select Screen.Size * new Vector2(x + 0.5f, y + 0.5f) / PlacesTried)
        orderby Vector2.DistanceSquared(place, point)
        select place;
}
