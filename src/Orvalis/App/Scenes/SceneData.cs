/*
 * Loads one scene and builds the tables that answer for it: structures by ID, members without one,
 * renderers, see-through meshes and visibility groups. The constructor reads only the settings;
 * LoadScene waits for the content, finds the SceneParent among the roots, collects the members
 * below it and fills the tables from that one list. SetParent is to be called after that, as the
 * roots are unknown before. UnloadScene may come at any time, even during the wait, and is final
 * for the object.
 */
using System.Text.Json.Nodes;
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Overlays;

namespace Orvalis.App;

/// <summary>One loaded anatomy scene, with the tables by which its structures and their groups are found.</summary>
public sealed class SceneData
{
    private readonly bool m_isPermanentScene;
    /// <summary>
    /// Keeps the order of insertion, parents before children, on which
    /// UpdateStructureLayersForCurrentView relies.
    /// </summary>
    private readonly OrderedDictionary<string, SceneObject> m_structureDict = [];
    private readonly Dictionary<string, SceneObject> m_membersWithoutID = [];
    private readonly List<SceneObject> m_permanentlyTransparentObjects = [];
    /// <summary>
    /// Each member of a group is a key, with all the groups that list it. After the lists [A, B]
    /// and [A, C], A has two groups, and B and C have one each.
    /// </summary>
    private readonly Dictionary<SceneObject, List<VisibilityStructureGroup>> m_visibilityStructureGroupDict = [];
    private readonly List<MeshRenderer> m_renderers = [];
    private readonly SceneSettingsJSON m_sceneSettings;
    /// <summary>
    /// Null until the load ends, and afterwards if it gave no result.
    /// </summary>
    private LoadedScene? loaded;
    /// <summary>
    /// Never set back, so loading the scene again takes a new object.
    /// </summary>
    private bool isUnloaded;

    public SceneData(string name, bool permanent)
    {
        sceneName = name;
        m_isPermanentScene = permanent;
        // Read at once, so the settings can be asked for while the scene is still loading.
        m_sceneSettings = LoadSceneSettings(name);
    }

    public string sceneName { get; }

    /// <summary>None until the scene has loaded, and for good when it could not be loaded.</summary>
    public SceneParent? sceneParent { get; private set; }

    public ARConfigurationObject? arConfig => sceneParent?.arConfig;

    public IEnumerator LoadScene()
    {
        Pending<LoadedScene> loading = SceneLoader.Load(sceneName);
        yield return loading;
        loaded = loading.Result;
        // UnloadScene ran during the wait, when there was nothing to release yet, so the content
        // that has now arrived is released here.
        if (isUnloaded)
        {
            loaded?.Unload();
            yield break;
        }

        RegisterSceneParent();
        // Either nothing was loaded or no root carries a SceneParent. What did load stays in the
        // field until UnloadScene releases it.
        if (sceneParent is null)
        {
            Log.Error($"Scene parent doesn't exist. This should not happen ever. (scene \"{sceneName}\")");
            yield break;
        }

        List<SceneObject> members = [];
        Collect(sceneParent.Owner, members);
        // Must come before the groups and the layers, which both work from this table.
        MakeStructureDict(members);
        SetUpRenderers(members);
        MakeTransparentDict(members);
        MakeVisibilityGroups();
        UpdateStructureLayersForCurrentView();
    }

    public void UnloadScene()
    {
        isUnloaded = true;
        if (sceneParent is not null)
        {
            SecretColorManager.instance.UnregisterSecretColors(sceneParent.Owner, true);
            // Destroyed by itself, because SetParent has moved it out from under the scene's root.
            sceneParent.arPositionObject?.Destroy();
            sceneParent.Owner.Destroy();
        }

        // Outside the check above, so that content without a SceneParent is released too.
        loaded?.Unload();
    }

    public bool IsPermanent() => m_isPermanentScene;

    public SceneSettingsJSON GetSceneSettings() => m_sceneSettings;

    /// <summary>Depth first, parents before their children.</summary>
    public IReadOnlyList<MeshRenderer> GetRenderers() => m_renderers;

    public IReadOnlyList<SceneObject> GetPermanentlyTransparentObjects() => m_permanentlyTransparentObjects;

    public SceneObject? GetRootObject() => sceneParent?.Owner;

    /// <summary>The ID must match exactly, a variant's suffix included.</summary>
    public SceneObject? GetStructureByID(string id) => m_structureDict.GetValueOrDefault(id);

    /// <summary>By its whole name, one that has no ID, such as the scene's root.</summary>
    public SceneObject? GetMemberWithoutID(string name) => m_membersWithoutID.GetValueOrDefault(name);

    public void SetParent(SceneObject parent)
    {
        foreach (SceneObject root in loaded?.Roots ?? [])
        {
            // The parent may be standing in a room, and takes the scene along.
            root.SetParent(parent, keepWorldPlacement: false);
        }

        // Unlike the roots, this keeps its place in the world. It comes after them, so if it hangs
        // below a root it has first moved along with it.
        sceneParent?.arPositionObject?.SetParent(parent, keepWorldPlacement: true);
    }

    /// <summary>Puts what belongs to one sex on its layer, or everything on the common one if the view ignores sex.</summary>
    public void UpdateStructureLayersForCurrentView()
    {
        bool ignoresGender = ViewSettings.IsFeatureOn(ViewSettings.IGNORE_GENDER);
        foreach (SceneObject structure in m_structureDict.Values)
        {
            // An untagged structure gives null and keeps its layer. Since a layer is passed on to
            // all descendants, parents must come first: below a "#female" parent, a "#male" child
            // is first put on layer 11 and then, at its own turn, on 10.
            if ((ignoresGender ? Layers.Default : Layers.OfGenderTag(structure.Name)) is { } layer)
            {
                structure.SetLayerWithDescendants(layer);
            }
        }
    }

    /// <summary>Applies the action to all that is shown and hidden together with this structure.</summary>
    public void HandleVisibilityGroups(SceneObject structure, Action<SceneObject> action)
    {
        // The head may be the structure itself or any ancestor, so a mesh deep inside a member
        // moves the whole group. Without a head the action is not applied at all, not even to the
        // structure.
        if (GetVisibilityGroupParentObject(structure) is { } head)
        {
            m_visibilityStructureGroupDict[head].ForEach(group => group.Apply(action));
        }
    }

    /// <summary>
    /// Asks more than GetVisibilityGroupParentObject: the structure's ID must also be in this
    /// scene's table. A mesh without an ID below a head is therefore not in a group by this test,
    /// though HandleVisibilityGroups would still act on it.
    /// </summary>
    public bool IsObjectInAVisibilityGroup(SceneObject structure) =>
        m_structureDict.ContainsKey(UtilityFunctions.getID(structure)) && GetVisibilityGroupParentObject(structure) is not null;

    public bool IsObjectVisibilityGroupParent(SceneObject structure) => m_visibilityStructureGroupDict.ContainsKey(structure);

    [Promised]
    public bool IsObjectVisibilityGroupChild(SceneObject structure) =>
        !IsObjectVisibilityGroupParent(structure) && GetVisibilityGroupParentObject(structure) is not null;

    /// <summary>The nearest head of a group among the object itself and its ancestors.</summary>
    public SceneObject? GetVisibilityGroupParentObject(SceneObject? structure) =>
        structure is null || IsObjectVisibilityGroupParent(structure)
            ? structure
            : GetVisibilityGroupParentObject(structure.Parent);

    /// <summary>Whether a group of that head lists the object itself; descendants of members do not count.</summary>
    public bool IsObjectIncludedInVisiblityGroup(SceneObject structure, SceneObject head) =>
        m_visibilityStructureGroupDict.GetValueOrDefault(head)?.Exists(group => group.IncludesSceneObject(structure)) ?? false;

    /// <summary>
    /// Without a settings file the scene gets default settings, so the field is not null.
    /// </summary>
    private static SceneSettingsJSON LoadSceneSettings(string name) =>
        SceneSettingsJSON.Load(ContentPaths.SceneSettings(name)) ?? new SceneSettingsJSON(name);

    // What stands in a scene without being anatomy is left out, with all below it.
    private static void Collect(SceneObject member, List<SceneObject> members)
    {
        if (member.Name is "ARConfig" or "Skin Outline" || member == TableObject.instance?.Owner)
        {
            return;
        }

        members.Add(member);
        foreach (SceneObject child in member.Children)
        {
            Collect(child, members);
        }
    }

    /// <summary>
    /// Looks at the roots themselves, not below them, and takes the first that has the component.
    /// </summary>
    private void RegisterSceneParent() =>
        sceneParent = loaded?.Roots.Select(root => root.Get<SceneParent>()).FirstOrDefault(found => found is not null);

    private void MakeStructureDict(List<SceneObject> members)
    {
        foreach (SceneObject member in members)
        {
            if (UtilityFunctions.getID(member) is { Length: > 0 } id)
            {
                // The first with an ID keeps it, and later ones are passed over without a message.
                // They still count as members, so their renderers are listed.
                m_structureDict.TryAdd(id, member);
            }
            else
            {
                // A name that ends in "~" has an empty ID and lands here as well.
                m_membersWithoutID.TryAdd(member.Name, member);
            }
        }
    }

    private void SetUpRenderers(List<SceneObject> members)
    {
        m_renderers.AddRange(members.Select(member => member.Get<MeshRenderer>()).OfType<MeshRenderer>());
        // The dental test comes first, so it also decides for a permanent scene.
        string prefix = sceneName.Contains("dental_arch_") ? "Dental: " : m_isPermanentScene ? "" : "Extra: ";
        BodyHighlightManager.instance.AttachBACs(m_renderers, prefix);
    }

    /// <summary>
    /// Takes only childless members with a "~" in the name. "lpha" matches both "Alpha" and "alpha"
    /// in the shader's name; a missing renderer or material makes the comparison false.
    /// </summary>
    private void MakeTransparentDict(List<SceneObject> members) =>
        m_permanentlyTransparentObjects.AddRange(members.Where(member =>
            member.Children.Count == 0
            && member.Name.Contains('~')
            && member.Get<MeshRenderer>()?.SharedMaterial?.Shader.Name.Contains("lpha") == true));

    private void MakeVisibilityGroups()
    {
        if (m_sceneSettings.GetStructureGroupData() is not { } data)
        {
            Log.Info("No Scene/structure group Settings");
            return;
        }

        foreach (JsonNode? entry in data["visibilityObjects"] as JsonArray ?? [])
        {
            // A group of one still has a use: it makes the object the head for everything below
            // it.
            AddVisibilityGroup([entry]);
        }

        foreach (JsonNode? entry in data["visibilityLists"] as JsonArray ?? [])
        {
            if (entry is JsonArray list)
            {
                AddVisibilityGroup(list);
            }
            else
            {
                // Only this entry is lost; the lists after it are still read.
                Log.Error("ERROR - Skipping non Array Node");
            }
        }
    }

    private void AddVisibilityGroup(IEnumerable<JsonNode?> entries)
    {
        // Entries that are null or not found are dropped with a warning, and the group is made
        // from the rest.
        List<SceneObject> members = [.. entries.Select(entry => FindListed(entry?.ToString() ?? "")).OfType<SceneObject>()];
        var group = new VisibilityStructureGroup(members);
        // All members share the one group object, so any of them leads to the whole group. If none
        // was found, no key is added.
        foreach (SceneObject head in members)
        {
            m_visibilityStructureGroupDict.TryAdd(head, []);
            m_visibilityStructureGroupDict[head].Add(group);
        }
    }

    private SceneObject? FindListed(string entry)
    {
        // An entry may be a full name or a bare ID: "Name#tag~12" and "12" both look up "12", and
        // the text before the "~" is not compared.
        SceneObject? structure = GetStructureByID(UtilityFunctions.getID(entry));
        if (structure is null)
        {
            Log.Warning($"Missing structure ID: {entry}. You are either missing a structure in the FBX "
                + "or you have extra data in your Scene Settings file.");
        }

        return structure;
    }
}
