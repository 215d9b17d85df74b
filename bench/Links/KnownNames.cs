namespace Orvalis.Bench.Links;

/// <summary>What a record can name and the pack has: each name among those of its kind, whatever reaches most first.</summary>
internal sealed class KnownNames
{
    private readonly Dictionary<string, string[]> kinds = [];

    public KnownNames()
    {
        var structures = StructureManager.GetAllStructureIDs()
            .Select(id => (ID: id, Record: StructureManager.Find(id)!, Object: KestruneSceneManager.instance.GetStructureByID(id)))
            .Where(each => each.Object is not null)
            .OrderByDescending(each => each.Object!.SelfAndDescendants().Count()).ToList();
        QuickviewJSON[] listed = [.. ViewManager.instance.AllViews];
        QuickviewJSON[] explored = [.. structures.Select(each => StructureManager.GetStructureExploreView(each.ID)).OfType<QuickviewJSON>().Distinct()];
        QuickviewJSON[] views = [.. listed.Concat(explored).SelectMany(WithSubviews)];
        ViewsByKind = [.. views.GroupBy(KindOf).Select(kind => kind.ToArray())];
        Settings = views.SelectMany(view => view.GetViewSettings().fields.Concat(view.GetCustomData()?.Select(each =>
            KeyValuePair.Create(each.Key, each.Value.Text())) ?? [])).Where(setting => !string.IsNullOrEmpty(setting.Value))
            .Distinct().ToLookup(setting => setting.Key, setting => setting.Value!);
        Structures = [.. structures.Select(each => each.ID)];
        AddKind(Structures);
        AddKind(structures.Select(each => each.Record.EntryID));
        AddKind(listed.Select(view => view.EntryID));
        AddKind(views.SelectMany(view => ContentfulReferenceLinkJSON.EntryIDs(view.fields.genericLandmarkNodes)));
        AddKind(views.SelectMany(view => view.fields.rainbowMaps ?? []));
    }

    /// <summary>
    /// The prepared ones and those of single structures, with all that lie below them. Views that have the same members are of one kind.
    /// </summary>
    public QuickviewJSON[][] ViewsByKind { get; }

    /// <summary>The values that views have for each.</summary>
    public ILookup<string, string> Settings { get; }

    /// <summary>By object ID.</summary>
    public string[] Structures { get; }

    /// <summary>None for a text that is no name.</summary>
    public string[]? KindOf(string? text) => text is null ? null : kinds.GetValueOrDefault(text);

    private static string KindOf(QuickviewJSON view) =>
        string.Join(' ', RecordMap.Write(view.fields).Select(member => member.Key)) + view.GetSubviewSelectionInterface();

    private static IEnumerable<QuickviewJSON> WithSubviews(QuickviewJSON view) =>
        (view.GetSubviews() ?? []).SelectMany(WithSubviews).Prepend(view);

    private void AddKind(IEnumerable<string?> names)
    {
        string[] kind = [.. names.OfType<string>().Distinct()];
        Array.ForEach(kind, name => kinds.TryAdd(name, kind));
    }
}
