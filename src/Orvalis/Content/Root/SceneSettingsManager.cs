/*
 * Keeps one scene's settings at a time: LoadScene records the name and reloads through
 * ApplySettings, and the getters answer from the result. Before the first load, or after an empty
 * name, every override reads as positive infinity.
 */
namespace Orvalis.Content;

/// <summary>Holds the settings of a single scene, for tools. Loaded scenes keep their own.</summary>
public sealed class SceneSettingsManager
{
    private static SceneSettingsManager? _instance;
    private SceneSettingsJSON? sceneSettings;
    private string currentScene = "";

    public static SceneSettingsManager Instance => _instance ??= new SceneSettingsManager();

    public void Initialize() { }

    public void LoadScene(string sceneName)
    {
        currentScene = sceneName;
        ApplySettings();
    }

    public string GetCurrentScene() => currentScene;

    public Vector3 GetMeshCenterPositionOverride(string structureID) =>
        sceneSettings?.GetMeshCenterPositionOverride(structureID) ?? Vector3.PositiveInfinity;

    private void ApplySettings()
    {
        Log.Info("SceneSettingsManager - ApplySettings");
        if (currentScene.Length == 0)
        {
            sceneSettings = null;
            return;
        }

        Log.Info($"Current Scene: {currentScene}");
        // Variants for either gender share one settings file: "arm_male" and "arm_female" both
        // load "arm". GetCurrentScene still returns the full name.
        string name = currentScene.Replace("_male", "").Replace("_female", "");
        Log.Info($"Scene to Load: {name}");
        // A missing file gives an empty record, which has no overrides, instead of keeping the
        // previous scene's settings.
        sceneSettings = SceneSettingsJSON.Load(ContentPaths.SceneSettings(name)) ?? new SceneSettingsJSON();
    }
}
