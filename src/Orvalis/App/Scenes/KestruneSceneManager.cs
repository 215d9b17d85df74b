/*
 * Keeps the list of anatomy scenes that are loaded or loading, and answers questions by asking the
 * listed SceneData objects, or the newest alone. LoadScene is a coroutine: it first drops the
 * scenes that are no longer wanted, then has AddScene list, load and attach the new one. Unloading
 * goes through Remove, which also works on a scene whose load is still running. New scenes go to
 * the end of the list, so the last one is the current one. While a scene loads, its root is null
 * and its tables are empty, so callers must expect both.
 */
using Orvalis.Anatomy;
using Orvalis.AR;

namespace Orvalis.App;

/// <summary>Loads and unloads the anatomy scenes, whose roots hang under it, and answers questions about all.</summary>
public sealed class KestruneSceneManager : Manager<KestruneSceneManager>
{
    /// <summary>Oldest first. A scene is listed from the moment its load begins.</summary>
    private readonly List<SceneData> m_loadedScenes = [];

    public bool isLoading { get; private set; }

    private SceneData? Latest => m_loadedScenes.LastOrDefault();

    /// <summary>With <paramref name="unloadOtherScenes"/> it always waits at least once.</summary>
    public IEnumerator LoadScene(string? name, bool permanent, bool unloadOtherScenes)
    {
        isLoading = true;
        try
        {
            if (unloadOtherScenes)
            {
                // The wanted scene is spared, so one that is already there is not loaded afresh.
                UnloadAllScenes(name);
                yield return Wait.EndOfFrame;
            }

            // Being listed is enough to count as loaded, so a second request during a load starts
            // no second copy, and does not wait for the first either.
            if (ContentPaths.NamesAScene(name) && !IsSceneLoaded(name))
            {
                yield return AddScene(name, permanent);
            }

            // Asked only after the load: a scene that failed has left the list by now and does not
            // count as microanatomy.
            AssetStoreAnalytics.changeScreen(OnlyDefaultScenesLoaded() ? "Anatomy View" : "Microanatomy View");
            // The new scene has set its own layers already; the scenes that stayed may still have
            // those of the view before.
            UpdateStructureLayersForCurrentView();
        }
        finally
        {
            // Reached also when there was nothing to load or a step above threw, so the flag does
            // not outlast the routine.
            isLoading = false;
        }
    }

    public void UnloadScene(string name)
    {
        // Permanent scenes are left alone, as unknown names are; both only write the log line.
        if (GetScene(name) is { } scene && !scene.IsPermanent())
        {
            Remove(scene);
        }
        else
        {
            Log.Info("Trying to unload scene that hasn't been loaded: " + name);
        }
    }

    /// <summary>Permanent scenes stay too.</summary>
    public void UnloadAllScenes(string? sceneToKeep)
    {
        if (m_loadedScenes.Count == 0)
        {
            Log.Error("UnloadAllScenes: Could not unload; there is nothing to unload.");
        }

        // FindAll makes a list of its own, which lets Remove shorten m_loadedScenes during the
        // walk. With a null name to keep, only the permanent scenes remain.
        m_loadedScenes.FindAll(scene => !scene.IsPermanent() && scene.sceneName != sceneToKeep).ForEach(Remove);
    }

    /// <summary>The newest scene that has the ID answers.</summary>
    public SceneObject? GetStructureByID(string? id) => id is null ? null : InNewest(scene => scene.GetStructureByID(id));

    /// <inheritdoc cref="SceneData.GetMemberWithoutID"/>
    public SceneObject? GetMemberWithoutID(string name) => InNewest(scene => scene.GetMemberWithoutID(name));

    public SceneData? GetScene(string? name) => m_loadedScenes.Find(scene => scene.sceneName == name);

    public bool IsSceneLoaded(string? name) => GetScene(name) is not null;

    /// <summary>
    /// True from the start of the load, before the scene has any structures.
    /// </summary>
    public bool IsSceneCurrent(string? name) => Latest is { } scene && scene.sceneName == name;

    /// <summary>
    /// Also true for an empty list. An extra scene makes it false as soon as its load begins.
    /// </summary>
    public bool OnlyDefaultScenesLoaded() => m_loadedScenes.TrueForAll(scene => scene.IsPermanent());

    /// <summary>Not empty while only the body is loaded: ask <see cref="OnlyDefaultScenesLoaded"/> for that.</summary>
    public string GetLatestScene() => Latest?.sceneName ?? "";

    /// <summary>
    /// Null while the newest scene is still loading, even if older ones are ready.
    /// </summary>
    public SceneParent? GetLatestSceneParent() => Latest?.sceneParent;

    public ARConfigurationObject? GetLatestSceneARConfig() => Latest?.arConfig;

    /// <summary>A scene that is still loading has none yet, which is no reason to complain.</summary>
    public List<ARConfigurationObject> GetAllSceneARConfigs()
    {
        m_loadedScenes.FindAll(scene => scene is { sceneParent: not null, arConfig: null })
            .ForEach(scene => Log.Warning("No AR Config for Scene: " + scene.sceneName));
        // Scenes without a config are dropped, so positions here do not match those in the list of
        // scenes.
        return [.. m_loadedScenes.Select(scene => scene.arConfig).OfType<ARConfigurationObject>()];
    }

    /// <summary>A scene that is still loading has a null entry.</summary>
    [Promised]
    public List<SceneParent?> GetAllLoadedSceneParents() => m_loadedScenes.ConvertAll(scene => scene.sceneParent);

    /// <inheritdoc cref="GetAllLoadedSceneParents"/>
    public List<SceneObject?> GetAllRootObjects() => m_loadedScenes.ConvertAll(scene => scene.GetRootObject());

    public SceneObject? GetRootObjectForScene(string name)
    {
        // Only reports; an unknown name then gives null, as does a scene that is still loading,
        // though that one logs nothing.
        if (!IsSceneLoaded(name))
        {
            Log.Error("Missing scene: " + name);
        }

        return GetScene(name)?.GetRootObject();
    }

    public List<string> GetLoadedSceneNames() => m_loadedScenes.ConvertAll(scene => scene.sceneName);

    public List<MeshRenderer> GetAllRenderers() => [.. m_loadedScenes.SelectMany(scene => scene.GetRenderers())];

    /// <summary>
    /// Hands out the scene's own list rather than a new one, unlike GetAllRenderers.
    /// </summary>
    [Promised]
    public IReadOnlyList<MeshRenderer> GetAllRenderersForCurrentScene() => Latest?.GetRenderers() ?? [];

    public List<SceneObject> GetSelectableSceneObjectsInNonPermanentScenes() =>
    [
        .. m_loadedScenes.Where(scene => !scene.IsPermanent())
            .SelectMany(scene => scene.GetRenderers())
            .Select(found => found.Owner),
    ];

    public List<SceneObject> GetAllPermanentlyTransparentObjects() =>
        [.. m_loadedScenes.SelectMany(scene => scene.GetPermanentlyTransparentObjects())];

    public void UpdateStructureLayersForCurrentView() =>
        m_loadedScenes.ForEach(scene => scene.UpdateStructureLayersForCurrentView());

    /// <summary>Only the newest scene is asked. Infinity on all three axes means that there is none.</summary>
    public Vector3 GetMeshCenterPositionOverride(string id) =>
        Latest?.GetSceneSettings().GetMeshCenterPositionOverride(id) ?? Vector3.PositiveInfinity;

    /// <summary>
    /// Each scene looks for a head among its own groups, so one that has none above the structure
    /// does nothing.
    /// </summary>
    public void HandleVisibilityGroups(SceneObject structure, Action<SceneObject> action) =>
        m_loadedScenes.ForEach(scene => scene.HandleVisibilityGroups(structure, action));

    public bool IsObjectInAVisibilityGroup(SceneObject structure) =>
        m_loadedScenes.Exists(scene => scene.IsObjectInAVisibilityGroup(structure));

    public SceneObject? GetVisibilityGroupParentObject(SceneObject structure) =>
        m_loadedScenes.Select(scene => scene.GetVisibilityGroupParentObject(structure)).FirstOrDefault(head => head is not null);

    public bool IsObjectIncludedInVisiblityGroup(SceneObject structure, SceneObject head) =>
        m_loadedScenes.Exists(scene => scene.IsObjectIncludedInVisiblityGroup(structure, head));

    /// <summary>The head of each structure that is in a group; repeats are kept.</summary>
    public List<SceneObject> GetVisiblityParentSceneObjects(IReadOnlyList<SceneObject> structures) =>
    [
        .. m_loadedScenes
            .SelectMany(scene => structures.Where(scene.IsObjectInAVisibilityGroup).Select(scene.GetVisibilityGroupParentObject))
            .OfType<SceneObject>(),
    ];

    /// <summary>
    /// Walks from the end of the list. A scene that is still loading finds nothing in its empty
    /// tables, and the search goes on to the older ones.
    /// </summary>
    private SceneObject? InNewest(Func<SceneData, SceneObject?> find)
    {
        for (int i = m_loadedScenes.Count - 1; i >= 0; i--)
        {
            if (find(m_loadedScenes[i]) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    private IEnumerator AddScene(string name, bool permanent)
    {
        if (!SceneLoader.CanLoad(name))
        {
            Log.Info("Can the Streamed Level be Loaded: False");
            Log.Error("Cannot load scene: " + name);
            yield break;
        }

        var scene = new SceneData(name, permanent);
        // Listed before the wait, so that an unload during the load can find the scene and mark
        // it.
        m_loadedScenes.Add(scene);
        yield return scene.LoadScene();

        // A damaged scene must not stay listed as loaded: it could never be tried again.
        if (scene.sceneParent is null)
        {
            // A scene unloaded during its load comes here too, since it never registers a parent;
            // it has already left the list.
            Remove(scene);
            yield break;
        }

        // Possible only now, because the roots do not exist until the load has finished.
        scene.SetParent(Owner);
        if (!permanent)
        {
            Housekeeping.CompactAfterLoad();
        }
    }

    private void Remove(SceneData scene)
    {
        // Marks the scene as unloaded, by which a load still under way knows to discard its
        // result.
        scene.UnloadScene();
        m_loadedScenes.Remove(scene);
    }
}
