namespace Orvalis.ContentKit.Views;

/// <summary>A view as the kit knows it, between its line in a table and its record.</summary>
public sealed class PreparedView
{
    public required string Id { get; init; }

    public required string EntryId { get; init; }

    /// <summary>Null for a view that only holds subviews.</summary>
    public Staging? Staging { get; init; }

    /// <summary>The meshes that it is about.</summary>
    public IReadOnlySet<SceneRow> About { get; init; } = new HashSet<SceneRow>();

    public required string NameKey { get; init; }

    public string? InfoKey { get; init; }

    public string System { get; init; } = "";

    /// <summary>The column of settings.tsv.</summary>
    public required string Settings { get; init; }

    /// <summary>The body that it switches to; both for a view that keeps the current one.</summary>
    public Sex Sex { get; init; } = Sex.Both;

    public bool HasThumbnailForEachSex { get; init; }

    /// <summary>The structure whose own view this is.</summary>
    public SceneRow? Explored { get; init; }

    public string? SubviewInterface { get; init; }

    /// <summary>Of a subview whose button shows an icon in place of a thumbnail.</summary>
    public string? Icon { get; init; }

    /// <summary>Adds to its record what only its own kind of view has.</summary>
    public Action<QuickviewJSON>? Finish { get; init; }

    /// <summary>The node of the menu that lists it, with the line that says so; none where the menu names the view.</summary>
    public (string Id, TableRow Source)? MenuNode { get; init; }

    /// <summary>The JSON text of the settings in which it differs from its kind.</summary>
    public string? CustomData { get; init; }

    public List<PreparedView> Subviews { get; } = [];

    public List<(string TextKey, IReadOnlyList<SceneRow> Answers)> Questions { get; } = [];

    public IEnumerable<PreparedView> WithSubviews() => Subviews.SelectMany(subview => subview.WithSubviews()).Prepend(this);
}
