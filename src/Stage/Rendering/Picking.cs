namespace Stage.Rendering;

/// <summary>
/// Tells what a camera shows at points of the screen. A pick is answered inside the call, from the world as it is now,
/// and leaves the picture alone. See-through things count as solid; filter them out to reach what is behind. A point between two
/// pixels is met exactly, however thin the thing there.
/// </summary>
public static class Picking
{
    /// <param name="counts">Renderers that it refuses are as if they were not there.</param>
    public static MeshRenderer? At(Camera camera, Vector2 point, Func<MeshRenderer, bool>? counts = null) =>
        At(camera, [point], counts)[0];

    /// <summary>One answer for each point, at less than the cost of a call for each.</summary>
    public static MeshRenderer?[] At(Camera camera, IReadOnlyList<Vector2> points, Func<MeshRenderer, bool>? counts = null)
    {
        if (points.Count == 0)
        {
            return [];
        }

        var lens = Lens.Of(camera, Screen.Width, Screen.Height);
        LineOfSight[] lines = [.. points.Select(point => new LineOfSight(lens, point))];
        Vector2 min = points.Aggregate(Vector2.Min) - Vector2.One, max = points.Aggregate(Vector2.Max) + Vector2.One;
        var around = Rect.Between(min, max);
        (MeshRenderer Renderer, Bounds Bounds)[] near =
        [
            .. IdentityPass.DrawnBy(camera).Where(thing => lens.Around(thing.Bounds)?.Overlaps(around) != false)
                .Where(thing => Array.Exists(lines, line => float.IsFinite(line.DistanceTo(thing.Bounds))))
                .Where(thing => counts?.Invoke(thing.Renderer) != false),
        ];
        MeshRenderer?[] met = new MeshRenderer?[lines.Length];
        Crew.ForEach(lines.Length, index => met[index] = lines[index].FirstOf(near));
        return met;
    }

    /// <summary>The exact colour at each point when every renderer is drawn as its identity; one without is left out.</summary>
    public static Color[] ColorsAt(
        Camera camera, IReadOnlyList<Vector2> points, Func<MeshRenderer, Identity?> identityOf, Color background) =>
        new IdentityPass(camera, identityOf).AtPoints(points, background);

    /// <summary>As <see cref="ColorsAt"/>, for every pixel of the screen. It costs a whole frame.</summary>
    public static Texture Picture(Camera camera, Func<MeshRenderer, Identity?> identityOf, Color background) =>
        new IdentityPass(camera, identityOf).WholeScreen(background);
}
