namespace Orvalis.ContentKit.Actions;

/// <summary>
/// The bones of an action, gathered into bodies that move as one. A body goes by the bits of the joints that turn it.
/// </summary>
internal sealed class Skeleton(MuscleAction action, Func<SceneRow, ShapeMesh> meshOf)
{
    private readonly Dictionary<int, SurfaceIndex> surfaces = action.Bones.GroupBy(action.JointsOf)
        .ToDictionary(body => body.Key, body => new SurfaceIndex(ShapeMesh.Join(body.Select(meshOf))));

    /// <summary>At rest; below 0 inside.</summary>
    public float DistanceTo(int body, Vector3 point)
    {
        int guess = 0;
        return surfaces[body].SignedDistance(point, ref guess);
    }

    /// <summary>From the nearest bone, with all of them where they are at that progress.</summary>
    public float DistanceAt(float progress, Vector3 point) => surfaces.Keys.Min(body =>
    {
        Matrix4x4.Invert(action.PlaceAt(progress, body), out Matrix4x4 toRest);
        return DistanceTo(body, Vector3.Transform(point, toRest));
    });

    public int NearestTo(Vector3 point) => surfaces.MinBy(body => MathF.Abs(body.Value.Measure(point).Distance)).Key;

    /// <summary>The direction in which a point leaves that body, at rest.</summary>
    public Vector3 OutwardsFrom(int body, Vector3 point) => surfaces[body].Measure(point).Outwards;
}
