using Orvalis.Input;

namespace Orvalis.Authoring.DevTools;

/// <summary>Hangs the experiments into the running application, which knows nothing of them.</summary>
public sealed class TestScene(string[] views, float? widening, bool swapsMaterials) : Component
{
    private ProjectionExperiment? projection;

    /// <param name="views">Their IDs, which name their pictures too.</param>
    public static void Add(string[] views, float? widening, bool swapsMaterials) =>
        new SceneObject("Test scene").Add(new TestScene(views, widening, swapsMaterials));

    protected override void OnFirstFrame() => StartRoutine(AddWhenLoaded());

    // The camera's own bounds, so that the factor 1 changes nothing. They move with its near plane and with the window.
    protected override void OnUpdate()
    {
        if (projection?.thisCam is { } camera)
        {
            float up = camera.Near * MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2), side = up * camera.Aspect;
            (projection.left, projection.right, projection.bottom, projection.top) = (-side, side, -up, up);
        }
    }

    private IEnumerator AddWhenLoaded()
    {
        yield return Wait.Until(() => SystemLoader.instance is { finishedLoading: true });
        Owner.Add(new AutomatedScreenshotFunctions { viewsArray = views, namesArray = views });
        if (swapsMaterials)
        {
            KestruneSceneManager.instance.Owner.Add<TestStupidScript>();
        }

        if (widening is { } factor)
        {
            Camera camera = ObjectInspectionCamera.instance.mainCamera;
            projection = Owner.Add(new ProjectionExperiment { thisCam = camera, multiplierFactor = factor });
        }
    }
}
