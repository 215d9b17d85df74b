using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>Knows the structures of each body system and region, and switches a system on or off.</summary>
public sealed class SystemAndRegionManager : Manager<SystemAndRegionManager>
{
    /// <summary>Lists every structure, once for each system that it is in.</summary>
    public const string AllSystems = "all_systems";

    /// <summary>The region that lists all of a system.</summary>
    public const string FullBody = "full_body";

    /// <summary>The answers of <see cref="GetSystemStatus"/>. A system with nothing to show counts as partly on.</summary>
    public const int On = 1, PartlyOn = 0, Off = -1;

    private const string Arteries = "arteries", Veins = "veins", Thorax = "thorax";

    private readonly OrderedDictionary<string, Dictionary<string, List<SceneObject>>> objectsBySystemAndRegion = [];
    private readonly Dictionary<string, List<string>> systemsForObjectIDs = [];
    private readonly Dictionary<string, List<string>> regionsForObjectIDs = [];
    private readonly HashSet<SceneObject> objectsInMultipleSystems = [];

    public event Action? onSystemsAndRegionsLoaded;

    public bool m_initialized { get; private set; }

    private static BodyHighlightManager Looks => BodyHighlightManager.instance;

    public bool Initialized() => m_initialized;

    /// <summary>Indexes the scenes that are loaded now. Scenes that views load later stay out of it.</summary>
    public void SetupObjectsBySystemAndRegion() => StartRoutine(BuildIndex());

    public List<string> GetSystems() => [.. objectsBySystemAndRegion.Keys];

    /// <summary>Of both sexes. It is the index's own list: do not change it.</summary>
    public List<SceneObject> GetObjects(string system, string region) =>
        objectsBySystemAndRegion.GetValueOrDefault(system)?.GetValueOrDefault(region) ?? [];

    public List<string>? GetSystemsForObject(string objectID) => systemsForObjectIDs.GetValueOrDefault(objectID);

    /// <summary>A "^" part answers for its parent.</summary>
    public List<string>? GetSystemsForObject(SceneObject structure) => GetSystemsForObject(RecordID(structure));

    public List<string>? GetRegionsForObject(string objectID) => regionsForObjectIDs.GetValueOrDefault(objectID);

    /// <inheritdoc cref="GetSystemsForObject(SceneObject)"/>
    public List<string>? GetRegionsForObject(SceneObject structure) => GetRegionsForObject(RecordID(structure));

    /// <summary>Whether it is both an artery and a vein.</summary>
    public bool IsObjectInMultipleSystems(SceneObject structure) => objectsInMultipleSystems.Contains(structure);

    /// <summary>Whether the current body has nothing of the system in the region.</summary>
    public bool DoesRegionIgnoreSystem(string region, string system) => !GetObjects(system, region).Exists(IsOfCurrentBody);

    public int GetSystemStatus(string system, string region)
    {
        bool foundShown = false, foundHidden = false;
        foreach (SceneObject structure in GetObjects(system, region))
        {
            if (!Looks.IsHidden(structure))
            {
                foundShown = true;
            }
            else if (!foundHidden)
            {
                // A copy that stays hidden because the other one is drawn in its place says nothing either way.
                foundHidden = IsOfCurrentBody(structure) && Looks.IsHidden(VisibilityFunctions.CopyInUse(structure));
            }

            if (foundShown && foundHidden)
            {
                return PartlyOn;
            }
        }

        return foundShown ? On : foundHidden ? Off : PartlyOn;
    }

    public void TurnSystemOn(string system, string region)
    {
        List<string> shown = [.. GetObjects(system, region).Where(IsOfCurrentBody).Select(UtilityFunctions.getID)];
        foreach (string id in shown)
        {
            VisibilityFunctions.instance.showObjectByID("system|" + id, false, false);
        }

        AnnounceSwitch(shown, []);
    }

    public void TurnSystemOff(string system, string region)
    {
        bool sparesShared = ShouldSkipObjectsWithMultipleSystems(system, region);
        List<string> hidden =
        [
            .. GetObjects(system, region)
                .Where(structure => !(sparesShared && IsObjectInMultipleSystems(structure)) && IsOfCurrentBody(structure))
                .Select(UtilityFunctions.getID),
        ];
        foreach (string id in hidden)
        {
            VisibilityFunctions.instance.hideObjectByID(id, false, false);
        }

        AnnounceSwitch([], hidden);
    }

    /// <summary>What arteries and veins share stays while the other of the two shows in the thorax.</summary>
    public bool ShouldSkipObjectsWithMultipleSystems(string system, string region) =>
        region is Thorax or FullBody
        && system is Arteries or Veins
        && GetObjects(system == Arteries ? Veins : Arteries, Thorax).Exists(structure =>
            !IsObjectInMultipleSystems(structure)
            && UtilityFunctions.findSystemObjectVisibility(structure, reset: true) != UtilityFunctions.Hidden);

    /// <param name="system">One name, or several joined.</param>
    public Sprite? GetSpriteForSystem(string system, string gender) => SystemIcons.ForSystem(system, gender);

    public Sprite? GetSpriteForScene(string? scene) => SystemIcons.ForScene(scene);

    private static string RecordID(SceneObject structure) => UtilityFunctions.getID(
        structure.Name.StartsWith('^') && structure.Parent is { } parent && parent != KestruneSceneManager.instance.Owner
            ? parent
            : structure);

    private static bool IsOfCurrentBody(SceneObject structure)
    {
        string gender = GenderController.instance.GetGenderOfObject(UtilityFunctions.getID(structure));
        return gender == "" || gender == GenderController.instance.getGender();
    }

    private static void AnnounceSwitch(List<string> shown, List<string> hidden)
    {
        HistoryManager.instance.RecordEvent("", "", "", "", string.Join('|', shown), string.Join('|', hidden), false);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    private IEnumerator BuildIndex()
    {
        yield return Wait.Until(() => StructureManager.doneLoading);

        objectsBySystemAndRegion.Clear();
        systemsForObjectIDs.Clear();
        regionsForObjectIDs.Clear();
        objectsInMultipleSystems.Clear();
        foreach (string id in StructureManager.GetAllStructureIDs())
        {
            Index(id, StructureManager.Find(id)!);
        }

        m_initialized = true;
        onSystemsAndRegionsLoaded?.Invoke();
    }

    private void Index(string id, StructureJSON record)
    {
        List<string>? regions = record.GetRegions();
        if (regions is not null)
        {
            regionsForObjectIDs[id] = regions;
        }

        if (record.GetSystems() is not { } systems)
        {
            return;
        }

        systemsForObjectIDs[id] = systems;
        if (KestruneSceneManager.instance.GetStructureByID(id) is not { } structure
            || !(UtilityFunctions.Renders(structure) || UtilityFunctions.HasCaratedChildren(structure)))
        {
            return;
        }

        if (systems.Contains(Arteries) && systems.Contains(Veins))
        {
            objectsInMultipleSystems.Add(structure);
        }

        foreach (string system in systems)
        {
            foreach (string region in (regions ?? []).Prepend(FullBody))
            {
                Enter(AllSystems, region, structure);
                Enter(system, region, structure);
            }
        }
    }

    private void Enter(string system, string region, SceneObject structure)
    {
        if (!objectsBySystemAndRegion.TryGetValue(system, out Dictionary<string, List<SceneObject>>? byRegion))
        {
            objectsBySystemAndRegion[system] = byRegion = [];
        }

        if (!byRegion.TryGetValue(region, out List<SceneObject>? structures))
        {
            byRegion[region] = structures = [];
        }

        structures.Add(structure);
    }
}
