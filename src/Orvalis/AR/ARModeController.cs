namespace Orvalis.AR;

/// <summary>Places the body in the room. Its instance is absent where that is not possible.</summary>
[Placeholder]
public sealed class ARModeController : ComponentSingleton<ARModeController>
{
    public bool arModeOn => false;

    public static SceneObject Template() => new("ARControls");

    public static bool ARConfigInitialized() => KestruneSceneManager.instance?.GetLatestSceneARConfig() is not null;

    public void SetARCullingMask(int mask) { }

    public void PauseAR() { }

    public void ResumeAR() { }
}
