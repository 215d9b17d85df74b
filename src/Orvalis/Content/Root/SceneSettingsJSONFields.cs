namespace Orvalis.Content;

/// <summary>The stored members of <see cref="SceneSettingsJSON"/>.</summary>
public sealed class SceneSettingsJSONFields : IMapped
{
    public string? id;
    public string? scene;

    /// <summary>One line "ID|x|y|z" for each structure. A backslash followed by "n" also ends a line.</summary>
    public string? meshCenterPositionOverride;

    /// <summary>The JSON text of what the file holds as an object.</summary>
    public string? structureGroupData;

    public Dictionary<string, Vector3>? meshCenterPositionOverrideDict;

    /// <summary>A line that does not read, or that repeats an ID, is logged and skipped.</summary>
    public void Initialize()
    {
        if (string.IsNullOrEmpty(meshCenterPositionOverride))
        {
            return;
        }

        meshCenterPositionOverrideDict = [];
        var options = StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries;
        foreach (string line in meshCenterPositionOverride.Split(["\n", "\\n"], options))
        {
            string[] parts = line.Split('|');
            if (!Numbers.TryParse(parts.AsSpan(1), out Vector3 centre)
                || !meshCenterPositionOverrideDict.TryAdd(parts[0], centre))
            {
                Log.Warning($"Skipped a mesh centre override of scene {scene}: {line}");
            }
        }
    }

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("scene", ref scene);
        map.Text("meshCenterPositionOverride", ref meshCenterPositionOverride);
        map.ObjectText("structureGroupData", ref structureGroupData);
        if (map.IsReading)
        {
            Initialize();
        }
    }
}
