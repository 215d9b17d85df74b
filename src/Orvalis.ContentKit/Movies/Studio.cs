/*
 * Renders the frames of a film and finds where structures show in them. The constructor loads the
 * body, keeps each mesh at rest beside its renderer, and makes the motion from those resting
 * points. A Moment from MomentAt goes to Draw or Find, and both set the scene through Arrange
 * before they render. Tints, meshes and camera are shared between calls, so a picture is right
 * only when Arrange has just run for it.
 */
using Stage;
using Stage.Rendering;
using Stage.Scenes;

namespace Orvalis.ContentKit.Movies;

/// <summary>Draws the pictures of one film with the application's own renderer. It needs the graphics thread.</summary>
internal sealed class Studio
{
    public const int Width = 1280, Height = 720;

    /// <summary>That of the player's backdrop, so that the picture has no edge.</summary>
    public static readonly Color Ground = Color.FromBytes(10, 14, 16);

    private const float FadedOpacity = 0.3f;

    private readonly Camera camera = new SceneObject("Film camera").Add<Camera>();
    private readonly Dictionary<SceneRow, (MeshRenderer Renderer, Mesh AtRest)> actors;
    /// <summary>
    /// The pose for which each renderer's present mesh was made; no entry while it still shows the
    /// mesh at rest.
    /// </summary>
    private readonly Dictionary<SceneRow, float> poses = [];
    private readonly Motion? motion;

    public Studio(BuiltScene body, Func<Func<SceneRow, IEnumerable<Vector3>>, Motion?> makeMotion)
    {
        LoadedScene scene = SceneFile.Read(body.Path).Instantiate(looksOnly: true);
        actors = body.Objects.Where(built => built.Row.HasShape)
            .Select(built => (built.Row, Renderer: scene.Find(built.Name)!.Get<MeshRenderer>()!))
            .ToDictionary(each => each.Row, each => (each.Renderer, each.Renderer.Mesh!));
        // Must follow the filling of the actors, because a motion may measure its meshes through
        // PointsOf at once.
        motion = makeMotion(PointsOf);
        camera.Background = Ground;
        camera.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(CameraPose.HalfHeightAtOneUnit));
    }

    /// <summary>
    /// A motion with its own cycle counts the frames of the film, not of the shot, so it runs on
    /// across cuts. With a cycle of 36, frame 45 gives 9/36 = 0.25.
    /// </summary>
    public Moment MomentAt(Shot shot, int frame) => new(shot.ArrivalAt(frame), shot.CameraAt(frame),
        motion?.FramesPerCycle is { } cycle ? (float)(frame % cycle) / cycle : shot.PoseAt(frame));

    public Texture Draw(Shot shot, Moment moment, int width = Width, int height = Height)
    {
        Arrange(shot, moment);
        return camera.Render(width, height);
    }

    /// <summary>Takes hold of the meshes where they show at a place of the picture.</summary>
    /// <returns>Where that spot is in the picture at any moment.</returns>
    public Func<Moment, Vector2> Follow(IEnumerable<SceneRow> meshes, Moment moment, Vector2 place)
    {
        const float SlackPixels = 4;
        var corners = meshes.SelectMany(row => PointsOf(row).Zip(
                PointsOf(row).Select(Mover(row, moment)).Select(moment.Project), (point, seen) => (row, point, seen)))
            .ToList();
        float Away(Vector3 seen) => ((seen.AsVector2() - place) * new Vector2(Width, Height)).Length();

        // The far side of a mesh shows at the same place, and may move quite differently.
        float reach = 2 * corners.Min(corner => Away(corner.seen)) + SlackPixels;
        // If the nearest point is 3 pixels away, those within 10 are candidates, and the one with
        // the least depth wins.
        var held = corners.Where(corner => Away(corner.seen) <= reach).MinBy(corner => corner.seen.Z);
        Vector2 offset = place - held.seen.AsVector2();
        return then => then.Project(Mover(held.row, then)(held.point)).AsVector2() + offset;
    }

    /// <summary>
    /// For each pixel of a picture of that size, whether the meshes show there. They do where their colour counts.
    /// </summary>
    public bool[] Find(Shot shot, Moment moment, IReadOnlySet<SceneRow> meshes, int width, int height)
    {
        Arrange(shot, moment);
        using Texture plain = camera.Render(width, height);
        // Black at the same opacity covers what lies behind just as before, so only the meshes'
        // own colour drops out. The tint stays black until the next Arrange resets it.
        foreach (MeshRenderer renderer in meshes.Select(row => actors[row].Renderer))
        {
            renderer.Tint = Color.Black.WithAlpha(renderer.Tint.A);
        }

        using Texture marked = camera.Render(width, height);
        return [.. Enumerable.Range(0, width * height).Select(pixel =>
            Enumerable.Range(4 * pixel, 3).Sum(channel => plain.Pixels[channel] - marked.Pixels[channel]) > 40)];
    }

    /// <summary>
    /// A row may stand in only one of the two lists; in both, ToDictionary throws.
    /// </summary>
    private static Dictionary<SceneRow, float> OpacitiesIn(Staging staging) =>
        staging.Solid.Select(mesh => (mesh.Row, 1f)).Concat(staging.Faded.Select(mesh => (mesh.Row, FadedOpacity)))
            .ToDictionary();

    /// <summary>
    /// Taken from the mesh at rest, in world space, whatever pose the renderer shows.
    /// </summary>
    private IEnumerable<Vector3> PointsOf(SceneRow row) => !row.Sex.IsIn(Sex.Male)
        ? []
        : actors[row].AtRest.Positions.Select(point => Vector3.Transform(point, actors[row].Renderer.Owner.LocalToWorld));

    private Func<Vector3, Vector3> Mover(SceneRow row, Moment moment) => motion?.For(row, moment.Pose) ?? (point => point);

    private void Arrange(Shot shot, Moment moment)
    {
        (float arrival, CameraPose now, float pose) = moment;
        (var before, var after) = (OpacitiesIn(shot.Before), OpacitiesIn(shot.Staging));
        foreach ((SceneRow row, (MeshRenderer renderer, Mesh atRest)) in actors)
        {
            // A row missing from a staging counts as 0, so it fades in or out. Half way from faded
            // to solid is 0.65.
            float opacity = float.Lerp(before.GetValueOrDefault(row), after.GetValueOrDefault(row), arrival);
            renderer.Enabled = opacity > 0.01f && row.Sex.IsIn(Sex.Male);
            renderer.Tint = Color.White.WithAlpha(opacity > 0.99f ? 1 : opacity);
            // NaN differs from every pose, so the first one is always made. A motion must return
            // null for a mesh in all poses or in none, as null leaves the former mesh in place.
            if (renderer.Enabled && poses.GetValueOrDefault(row, float.NaN) != pose && motion?.For(row, pose) is { } move)
            {
                poses[row] = pose;
                (renderer.Mesh == atRest ? null : renderer.Mesh)?.Dispose();
                // Made from the mesh at rest each time, so errors do not add up; hence that mesh
                // is spared the disposal above.
                renderer.Mesh = Moved(atRest, renderer.Owner.LocalToWorld, move);
            }
        }

        (camera.Owner.Position, camera.Owner.Rotation) = (now.Position, now.Rotation);
        (camera.Near, camera.Far) = (now.Distance / 20, now.Distance + 20);
    }

    // Normals are carried along rather than made anew, which would show the seams of the meshes.
    private static Mesh Moved(Mesh mesh, Matrix4x4 toWorld, Func<Vector3, Vector3> move)
    {
        const float Step = 0.002f;
        Matrix4x4.Invert(toWorld, out Matrix4x4 back);
        // Motions work in world space, so each point goes there and back.
        Vector3 Local(Vector3 point) => Vector3.Transform(move(Vector3.Transform(point, toWorld)), back);
        Vector3[] positions = Array.ConvertAll(mesh.Positions, Local);
        // A point a small step out along the normal is moved too; the direction to it from the
        // moved vertex is the new normal.
        Vector3[] normals =
        [
            .. mesh.GetNormals().Select((normal, i) => (Local(mesh.Positions[i] + Step * normal) - positions[i]).Normalized()),
        ];
        return new Mesh(positions, mesh.GetTriangles(), normals)
        {
            Colors = mesh.Colors,
            TextureCoordinates = mesh.TextureCoordinates,
        };
    }
}
