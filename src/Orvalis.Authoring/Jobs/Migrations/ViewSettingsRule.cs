namespace Orvalis.Authoring;

/// <summary>
/// Which kind of view settings a quickview gets, by its ID, scene and system. The first line that fits decides.
/// </summary>
public static class ViewSettingsRule
{
    /// <summary>Answers the kind, and changes the view's custom data to go with it.</summary>
    public static string Apply(JsonNode view)
    {
        string id = view.RequireText("id"), scene = view.TextOf("scene") is { } named and not "none" ? named : "";
        bool Has(params string[] words) => words.Any(id.Contains);

        (string kind, string? obsoleteKey) = (scene, view.TextOf("system")) switch
        {
            _ when Has("qv_action") => ("muscle_action", Names.EditionKey),
            _ when Has("qv_muscle_") && Has("attachments", "innervation", "details", "blood_supply") => ("muscle_details", null),
            _ when Has("qv_muscle_") => ("standard", "infoBoxTitle"),
            _ when Has("qv_landmarkview", "qv_dental_view") =>
                (Has("_muscle_attachments") ? "muscle_attachment" : "landmark", null),
            _ when Has("_muscle_attachments") => ("muscle_attachment", "infoBoxTitle"),
            ("", "lab_activity") => ("lab_activity", null),
            ("dental_arches" or "skull_exploded", _) => ("animated_scene", null),
            (not "", _) => ("microanatomy", null),
            (_, "cadaver") => ("gross_anatomy", null),
            _ => ("standard", null),
        };

        if (obsoleteKey is not null)
        {
            (view.Value("customData") as JsonObject)?.Remove(obsoleteKey);
        }

        if (kind == "microanatomy" && (scene is "eye" or "femur" or "dental_anatomy" || scene.Contains("skull")))
        {
            Array.ForEach(["dissect", "historyArrows", "fade", "hide"], flag => view.CustomData()[flag] = true);
        }

        return kind;
    }
}
