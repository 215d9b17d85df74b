/*
 * Loads scenes on demand and keeps their objects by ID for the checks that share this instance.
 * The first call of Objects for a scene reads the file, reports IDs that occur twice and compares
 * the scene's settings with its objects. Later calls take the stored result, but the link is still
 * put to Findings for the record that names it. HasMesh stands apart and needs no loaded state.
 */
using Orvalis.App;
using Stage;
using Stage.Rendering;
using Stage.Scenes;
using Stage.Storage;

namespace Orvalis.ContentKit.Checking;

/// <summary>Loads each scene that a record names, as the application would, and checks it with its settings.</summary>
internal sealed class SceneCheck(Findings findings)
{
    /// <summary>
    /// A null value means that the scene was tried and could not be loaded, so it is not read
    /// again.
    /// </summary>
    private readonly Dictionary<string, Dictionary<string, SceneObject>?> scenes = [];

    public static bool HasMesh(SceneObject owner) => Subtree(owner).Any(inner => inner.Get<MeshRenderer>()?.Mesh is not null);

    /// <summary>
    /// The scene's objects by their IDs; null when there is no such scene, which is then a problem of the one who names it.
    /// </summary>
    public IReadOnlyDictionary<string, SceneObject>? Objects(string scene, string namedIn)
    {
        if (!scenes.TryGetValue(scene, out var objects))
        {
            objects = scenes[scene] = Read(scene);
        }

        // The loader ignores its path and hands back the stored objects, so a missing scene is put
        // to Findings for each caller and not just the first.
        return findings.Linked(namedIn, ContentPack.ScenePath(scene), _ => objects);
    }

    private static IEnumerable<SceneObject> Subtree(SceneObject owner) => owner.Children.SelectMany(Subtree).Prepend(owner);

    /// <summary>
    /// Takes what follows the last "~": "femur~abc" gives "abc". Without a "~" the index is -1, and
    /// the whole name is returned.
    /// </summary>
    private static string IdIn(string name) => name[(name.LastIndexOf('~') + 1)..];

    /// <summary>
    /// A missing file and one that SceneFile rejects both give null; other exceptions pass through.
    /// </summary>
    private static LoadedScene? Load(string resource)
    {
        try
        {
            return Resources.Locate(resource, ".glb") is { } file ? SceneFile.Read(file).Instantiate(looksOnly: true) : null;
        }
        catch (SceneFileException)
        {
            return null;
        }
    }

    private Dictionary<string, SceneObject>? Read(string scene)
    {
        string resource = ContentPack.ScenePath(scene);
        if (Load(resource) is not { } loaded)
        {
            return null;
        }

        List<SceneObject> named = [.. loaded.Roots.SelectMany(Subtree).Where(owner => owner.Name.Contains('~'))];
        findings.Unique(resource, "object ID", named.Select(owner => IdIn(owner.Name)));
        // Repeated IDs have been put to Findings just before; here the first object wins, since
        // ToDictionary would throw on a second.
        var objects = named.DistinctBy(owner => IdIn(owner.Name)).ToDictionary(owner => IdIn(owner.Name));
        CheckSettings(ContentPaths.SceneSettings(scene), objects);
        return objects;
    }

    private void CheckSettings(string resource, Dictionary<string, SceneObject> objects)
    {
        SceneSettingsJSON? settings = findings.Present(resource, SceneSettingsJSON.Load);
        var groups = settings?.GetStructureGroupData();
        // Gathers the single objects together with the members of each list, flattened by one
        // level, so that one loop can test them all.
        var members = groups.Member("visibilityObjects")
            .Elements().Concat(groups.Member("visibilityLists").Elements().SelectMany(Json.Elements));
        var centred = settings?.fields.meshCenterPositionOverrideDict?.Keys.AsEnumerable() ?? [];
        foreach (string name in members.Select(member => member.Text() ?? "").Concat(centred))
        {
            findings.Require(objects.ContainsKey(IdIn(name)), ProblemKind.DeadLink, resource, $"\"{name}\" is not in the scene");
        }
    }
}
