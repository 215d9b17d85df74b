/*
 * Answers for AR mode as if it were permanently off, so that callers need no case of their own.
 * The state properties give false, zero or empty, and the methods that would change something do
 * nothing. Only the scene's AR configuration and the body camera are looked up elsewhere.
 */
using Orvalis.Input;

namespace Orvalis.AR;

/// <summary>Places the body in the room. Its instance is absent where that is not possible.</summary>
[Placeholder]
public sealed class ARModeController : ComponentSingleton<ARModeController>
{
    public bool arModeOn => false;

    /// <summary>
    /// The object gets no controller component, so building it does not make an instance.
    /// </summary>
    public static SceneObject Template() => new("ARControls");

    public static bool ARConfigInitialized() => KestruneSceneManager.instance?.GetLatestSceneARConfig() is not null;

    public void SetARCullingMask(int mask) { }

    public Vector2 screenPanFingerCoord => default;

    /// <summary>
    /// A neutral factor: a size multiplied by it stays as it is.
    /// </summary>
    public Vector3 GetScale() => Vector3.One;

    public float GetScaleSpeedMod() => 0.25f;

    public void UpdateScale(float change, bool force = false) { }

    public void UpdateBodyConfiguration(bool force, float overrideARScale) { }

    public void StartFlippingBody() { }

    public void StopFlippingBody() { }

    public void PauseAR() { }

    public void ResumeAR() { }

    public static bool arSupported => false;

    public bool isBodyInvisible => false;

    public bool repositionModeOn => false;

    /// <summary>
    /// Handlers are dropped on arrival, so none is called and removing one has no effect.
    /// </summary>
    public event Action<bool>? arModeOnChangeEvent { add { } remove { } }

    public Camera GetARBodyCamera() => ObjectInspectionCamera.instance.mainCamera;

    public Light? GetARLight() => null;

    public float totalManualScale => 0;

    public string lastConfigString => "";

    public void RestoreDefaultValues(bool shouldUpdate) { }

    public void UpdateConfigValues(Vector3 camera, Vector3 bottom, float scale, float overrideARScale) { }

    public void UpdateConfigValues(
        Vector3 camera, Vector3 bottom, float scale, float time, float distance, float overrideARScale)
    { }
}
