using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Records;

/// <summary>
/// Writes each scene's settings: what is shown and hidden together, and where the meshes of a model have their centres.
/// </summary>
public static class SceneRecords
{
    public static void Write(IEnumerable<BuiltScene> scenes, PackFiles files)
    {
        foreach (BuiltScene scene in scenes)
        {
            var record = new SceneSettingsJSON(scene.Name) { EntryID = EntryIds.Scene(scene.Name) };
            record.fields.id = scene.Name;
            record.fields.structureGroupData = GroupsOf(scene).ToText();
            if (scene.Name == SceneBuilder.DefaultSceneName)
            {
                // The data root finds the record by its entry ID, a loaded scene by its name.
                files.AddRecord(ContentPaths.SceneSettings(record.EntryID), record);
            }
            else
            {
                record.fields.meshCenterPositionOverride = CentresOf(scene);
            }

            files.AddRecord(ContentPaths.SceneSettings(scene.Name), record);
        }
    }

    private static string CentresOf(BuiltScene scene) => string.Join('\n', scene.Objects
        .Where(built => built.Id.Length > 0)
        .Select(built => $"{built.Id}|{Numbers.Format(Rounding.Position(built.Anchor))}"));

    private static JsonObject GroupsOf(BuiltScene scene)
    {
        var groups = scene.Objects
            .Where(built => built.Row.VisibilityGroup.Length > 0)
            .ToLookup(built => built.Row.VisibilityGroup, built => (JsonNode)built.Name);
        var lists = groups.Where(group => group.Key != Selections.OwnGroup).Select(group => (JsonNode)new JsonArray([.. group]));
        return new JsonObject
        {
            ["visibilityObjects"] = new JsonArray([.. groups[Selections.OwnGroup]]),
            ["visibilityLists"] = new JsonArray([.. lists]),
        };
    }
}
