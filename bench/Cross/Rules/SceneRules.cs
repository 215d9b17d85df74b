namespace Orvalis.Bench.Cross;

internal sealed class SceneRules : IRules
{
    public IEnumerable<string> Breaches()
    {
        if (!ModelInSight.Structures().Any())
        {
            yield return "nothing of the model is shown";
            yield break;
        }

        if (ARModeController.instance is { arModeOn: true })
        {
            yield break;
        }

        ObjectInspectionCamera camera = ObjectInspectionCamera.instance;
        if (!ModelInSight.IsInWindow(camera.mainCamera))
        {
            yield return "the model is out of sight";
        }

        bool isLab = GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true };
        if (isLab != (camera.GetParentRotation() != Vector3.Zero))
        {
            yield return $"the lab is {(isLab ? "open and the body stands" : "closed and the body lies")}";
        }

        if (TableObject.instance is { } lab && lab.table.IsActiveInHierarchy != isLab)
        {
            yield return $"the lab is {(isLab ? "open without" : "closed and leaves")} its table";
        }
    }
}
