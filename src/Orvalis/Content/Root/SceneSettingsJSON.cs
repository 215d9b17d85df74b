using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>What an anatomy scene carries beside its model: overridden mesh centres and its visibility groups.</summary>
public sealed class SceneSettingsJSON : ContentRecord<SceneSettingsJSON, SceneSettingsJSONFields>
{
    private JsonObject? m_structureGroupData;

    public SceneSettingsJSON() { }

    public SceneSettingsJSON(string scene) => fields.scene = scene;

    /// <summary>Builds the map of overrides. Reading does it; a record built in code calls it itself.</summary>
    public void Initialize() => fields.Initialize();

    /// <summary>In the structure's own coordinates; positive infinity in all three when there is no override.</summary>
    public Vector3 GetMeshCenterPositionOverride(string structureID) =>
        fields.meshCenterPositionOverrideDict?.GetValueOrDefault(structureID, Vector3.PositiveInfinity)
        ?? Vector3.PositiveInfinity;

    /// <summary>The object with "visibilityObjects" and "visibilityLists", or null when the scene has no groups.</summary>
    public JsonObject? GetStructureGroupData()
    {
        if (m_structureGroupData is null && !string.IsNullOrEmpty(fields.structureGroupData))
        {
            m_structureGroupData = Json.ParseObject(fields.structureGroupData, $"the groups of scene {fields.scene}");
        }

        return m_structureGroupData;
    }
}
