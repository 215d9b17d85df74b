using Orvalis.Views;

namespace Orvalis.ContentKit.Views;

/// <summary>Puts together the view of one structure whose subviews each show another side of it.</summary>
/// <param name="pictured">What its icon shows.</param>
/// <param name="buttons">The kind of control that offers the subviews.</param>
internal sealed class DetailView(
    string id, SceneRow structure, Staging pictured, IReadOnlySet<SceneRow> about, string settings, string buttons)
{
    public PreparedView Root { get; } = new()
    {
        Id = id,
        EntryId = EntryIds.View("explore_" + structure.Id),
        Staging = pictured,
        About = about,
        NameKey = "menu_explore",
        System = structure.Systems[0],
        Settings = settings,
        Sex = structure.CounterpartId == "" ? structure.Sex : Sex.Both,
        Explored = structure,
        SubviewInterface = buttons,
        Finish = record => record.AddCustomDataKeyVal(ViewSettings.PRESERVE_NOTEPAD_BETWEEN_SUBVIEWS, ViewSettings.YES),
    };

    public static void AddPins(QuickviewJSON record, IEnumerable<SceneRow> owners) => record.fields.timeline +=
        string.Concat(owners.Select(owner => TimelineScript.Item(TimelineScript.ShowPins, owner.Id)))
        + $"{{0||{TimelineScript.ShowPaintForAllPins}}}";

    /// <param name="name">Ends its ID and names its icon.</param>
    /// <param name="prompt">The text key of what the info box says while nothing is selected.</param>
    public void Add(string name, string nameKey, Staging staging, string prompt, Action<QuickviewJSON> finish,
        string? ownSettings = null) =>
        Root.Subviews.Add(new PreparedView
        {
            Id = $"{id}_{name}",
            EntryId = $"{Root.EntryId}_{name}",
            Staging = staging,
            About = Root.About,
            NameKey = nameKey,
            System = Root.System,
            Settings = ownSettings ?? settings,
            Sex = Root.Sex,
            Icon = "subview_" + name,
            Finish = record =>
            {
                record.fields.trackedStructure = new(EntryIds.Structure(structure.Id));
                record.fields.emptySelectionTextLink = prompt;
                finish(record);
            },
        });
}
