namespace Orvalis.AR;

/// <summary>Joins AR mode to the main scene.</summary>
[Placeholder]
public static class ARSetup
{
    public static void Build(SceneObject managers)
    {
        Templates.Register(SystemLoader.ARControlsPath, ARModeController.Template);
    }
}
