using System.Text.Json.Nodes;

namespace Orvalis.Content;

public partial class QuickviewJSON
{
    private JsonObject? m_customData;
    private ViewSettingsJSON? m_viewSettings;

    // Flags are looked up in every frame: a text that did not parse is not parsed and reported each time.
    private string? brokenData;

    /// <summary>
    /// The user has drawn, written, labelled, answered or taken apart something in it or a view below it since it was opened.
    /// </summary>
    public bool HoldsWork =>
        Reaches(view => view.GetCustomData().Has(ViewSettings.IS_TAKEN_APART))
        || (!GetCustomData().Has(ViewSettings.IS_ANNOTATED_AS_OPENED) && Reaches(view => view.IsAnnotated));

    private bool IsAnnotated => Array.Exists(
        [fields.drawingData, fields.structureTagData, fields.notepadData], annotation => !string.IsNullOrEmpty(annotation));

    /// <summary>The view's own overrides, parsed on first use; null when it has none or they are no JSON object.</summary>
    public JsonObject? GetCustomData()
    {
        if (m_customData is null && !string.IsNullOrEmpty(fields.customData) && !ReferenceEquals(fields.customData, brokenData))
        {
            m_customData = Json.ParseObject(fields.customData, $"the custom data of view {fields.id}");
            brokenData = m_customData is null ? fields.customData : null;
        }

        return m_customData;
    }

    public void AddCustomDataKeyVal(string key, string? value) => (m_customData = GetCustomData() ?? [])[key] = value;

    public void AddCustomDataKeyVal(string key, bool value) => (m_customData = GetCustomData() ?? [])[key] = value;

    /// <summary>Has no effect until the custom data has been parsed, which any lookup does.</summary>
    public void RemoveCustomDataKey(string key) => m_customData?.Remove(key);

    /// <param name="value">Nothing takes the key away.</param>
    public void Note(string key, string? value)
    {
        if (value is not null)
        {
            AddCustomDataKeyVal(key, value);
        }
        else if (ContainsSettingField(key))
        {
            RemoveCustomDataKey(key);
        }
    }

    /// <summary>Custom data first, then the flag record. Empty text for a key that neither gives a value.</summary>
    public string GetStringValue(string key) =>
        GetCustomData() is { } custom && custom.TryGetPropertyValue(key, out JsonNode? value)
            ? value.Text() ?? ""
            : GetViewSettings().GetStringValue(key);

    public bool GetBoolValue(string key) => Json.IsTrue(GetStringValue(key));

    public bool ContainsSettingField(string key) => GetCustomData().Has(key) || GetViewSettings().fields.ContainsKey(key);

    public bool HasMatchingValue(string key, string? value) => GetStringValue(key) == value;

    /// <summary>Notes the body with which the view is left.</summary>
    public void NoteGender(string gender)
    {
        if (fields.gender is null or "" or "both")
        {
            AddCustomDataKeyVal(ViewSettings.SUITS_BOTH_BODIES, ViewSettings.YES);
        }

        fields.gender = gender;
    }

    /// <summary>For a copy that is opened: whatever it brings along was kept elsewhere, or is somebody else's.</summary>
    public void BeginWithoutWork()
    {
        ForEach(view => view.Forget(ViewSettings.IS_TAKEN_APART, ViewSettings.IS_ANNOTATED_ANEW));
        if (Reaches(view => view.IsAnnotated))
        {
            AddCustomDataKeyVal(ViewSettings.IS_ANNOTATED_AS_OPENED, ViewSettings.YES);
        }
    }

    /// <summary>The user has changed what is drawn, written or labelled in it or a view below it.</summary>
    public void NoteAnnotation()
    {
        Forget(ViewSettings.IS_ANNOTATED_AS_OPENED);
        GetCurrentIndexSubview()?.AddCustomDataKeyVal(ViewSettings.IS_ANNOTATED_ANEW, ViewSettings.YES);
    }

    /// <summary>The places of the subview on the screen and of those in which the user has changed something before.</summary>
    public IEnumerable<int> ChangedSubviews() => Enumerable.Range(0, fields.subviews?.Count ?? 0).Where(index =>
        index == currentSubviewIndex || fields.subviews![index].Reaches(view =>
            view.GetCustomData().Has(ViewSettings.IS_TAKEN_APART) || view.GetCustomData().Has(ViewSettings.IS_ANNOTATED_ANEW)));

    /// <summary>For a copy that is kept: what it holds now is what it opens with, and what a reset returns to.</summary>
    public void BecomePrepared()
    {
        Forget(ViewSettings.SUITS_BOTH_BODIES, ViewSettings.IS_ANNOTATED_AS_OPENED);
        ForEach(view =>
            view.Forget(ViewSettings.IS_TAKEN_APART, ViewSettings.IS_ANNOTATED_ANEW, ViewSettings.PREPARED_TIMELINE,
                ViewSettings.PREPARED_DRAWINGS, ViewSettings.PREPARED_PLACE));
    }

    /// <summary>Resolved once. The record is shared with other views: change only a copy of it.</summary>
    public ViewSettingsJSON GetViewSettings() => m_viewSettings ??= LoadViewSettings();

    public void SetViewSettingsJSON(ViewSettingsJSON settings)
    {
        if (fields is null)
        {
            Log.Error("ERROR: Cannot set View Settings. QuickviewJSONFields is NULL.");
            return;
        }

        m_viewSettings = settings;
        fields.viewSettings = new ContentfulReferenceLinkJSON(settings.EntryID);
    }

    private bool Reaches(Predicate<QuickviewJSON> isMet) =>
        isMet(this) || fields.subviews?.Exists(subview => subview.Reaches(isMet)) == true;

    private void ForEach(Action<QuickviewJSON> change)
    {
        change(this);
        fields.subviews?.ForEach(subview => subview.ForEach(change));
    }

    private void Forget(params string[] keys)
    {
        _ = GetCustomData();
        Array.ForEach(keys, RemoveCustomDataKey);
    }

    private ViewSettingsJSON LoadViewSettings() =>
        ViewSettings.LoadViewSettings(fields.viewSettings?.getLinkEntryID(), "", fields.scene ?? "");
}
