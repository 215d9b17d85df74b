using Stage;
using Stage.Hosting;
using Stage.Rendering;
using Stage.Scenes;

namespace Orvalis.ContentKit.Thumbnails;

/// <summary>
/// Takes thumbnails of the real scenes with the application's own renderer, on a clear ground that suits every theme.
/// </summary>
public static class Photographer
{
    private const float FadedOpacity = 0.35f;

    /// <summary>A thumbnail has no panels to keep clear of: it shows the view's free square and a little more.</summary>
    private const float SeenShare = CameraPose.FreeShare * 1.06f;

    /// <summary>Raise the number after a change here that should take all thumbnails anew.</summary>
    public static string Look => "1" + SceneRenderer.LookVersion;

    /// <param name="keep">Gets each picture as a PNG file, on any thread and several at once.</param>
    /// <exception cref="StartupException">This machine cannot draw.</exception>
    public static void Take(IEnumerable<Thumbnail> thumbnails, Func<string, SceneFile> read, Action<Thumbnail, byte[]> keep) =>
        HostThread.Run(() => TakeHere(thumbnails, read, keep));

    private static void TakeHere(IEnumerable<Thumbnail> thumbnails, Func<string, SceneFile> read, Action<Thumbnail, byte[]> keep)
    {
        Camera camera = new SceneObject("Thumbnail camera").Add<Camera>();
        camera.Background = new Color(1, 1, 1, 0);
        camera.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(CameraPose.HalfHeightAtOneUnit * SeenShare));
        SceneObject lab = TableObject.Template();
        List<Task> keeping = [];
        foreach (var ofScene in thumbnails.GroupBy(thumbnail => thumbnail.Staging.Scene.Path))
        {
            LoadedScene scene = read(ofScene.Key).Instantiate(looksOnly: true);
            scene.Animation?.Time = SceneMotion.ArrivedAt * scene.Animation.Length;
            var renderers = ofScene.First().Staging.Scene.Objects
                .Where(built => built.Row.HasShape)
                .ToDictionary(built => built.Row, built => scene.Find(built.Name)!.Get<MeshRenderer>()!);
            foreach (Thumbnail thumbnail in ofScene)
            {
                Show(thumbnail, renderers);
                Aim(camera, thumbnail.Staging.ThumbnailCamera, Staging.RigOf(thumbnail.Staging.LiesFaceUp));
                lab.Require<TableObject>().Show(thumbnail.Staging.LiesFaceUp);
                Texture picture = camera.Render(thumbnail.Pixels, thumbnail.Pixels);
                keeping.Add(Task.Run(() => keep(thumbnail, picture.EncodePng())));
            }

            scene.Unload();
        }

        lab.Destroy();
        camera.Owner.Destroy();
        Task.WhenAll(keeping).GetAwaiter().GetResult();
    }

    private static void Show(Thumbnail thumbnail, Dictionary<SceneRow, MeshRenderer> renderers)
    {
        foreach (MeshRenderer renderer in renderers.Values)
        {
            renderer.Enabled = false;
        }

        foreach ((BuiltObject mesh, float opacity) in
            thumbnail.Solid.Select(mesh => (mesh, 1f)).Concat(thumbnail.Faded.Select(mesh => (mesh, FadedOpacity))))
        {
            renderers[mesh.Row].Enabled = true;
            renderers[mesh.Row].Tint = new Color(1, 1, 1, opacity);
        }
    }

    private static void Aim(Camera camera, CameraPose pose, Quaternion rig)
    {
        camera.Owner.Position = rig.Turn(pose.Position);
        camera.Owner.Rotation = rig * pose.Rotation;
        camera.Near = pose.Distance / 20;
        camera.Far = pose.Distance + 20;
    }
}
