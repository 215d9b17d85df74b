using Orvalis.Input;

namespace Orvalis.Authoring.DevTools;

/// <summary>Hangs the experiments into the running application, which knows nothing of them.</summary>
public sealed class TestScene(string[] views, float? widening, bool swapsMaterials) : Component
{
    /// <param name="views">Their IDs, which name their pictures too.</param>
    public static void Add(string[] views, float? widening, bool swapsMaterials) =>
        new SceneObject("Test scene").Add(new TestScene(views, widening, swapsMaterials));

    protected override void OnFirstFrame() => StartRoutine(AddWhenLoaded());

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
            // The camera's own bounds, so that the factor 1 changes nothing.
            Camera camera = ObjectInspectionCamera.instance.mainCamera;
            float up = camera.Near * MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2), side = up * camera.Aspect;
            Owner.Add(new ProjectionExperiment
            {
                thisCam = camera,
                multiplierFactor = factor,
                left = -side,
                right = side,
                bottom = -up,
                top = up,
            });
        }
    }
}
