/*
 * Builds the root views and their subviews from five tables, then attaches the questions to the
 * quizzes and returns the roots. Every row goes through Add, which puts a view either into the
 * shared roots or into the subviews of its parent. Parents are looked up among the roots read so
 * far, so a parent must stand before its children, and nesting ends after one level. Questions
 * come last because they need quizzes that are already staged. A root that ends up with nothing to
 * show or ask stops the build.
 */
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Study;

/// <summary>
/// Reads the views to learn with: quizzes, layers, tours, pathologies and the lab. A row carries its own texts and its place in
/// the menu, so that one line is all it takes to add one.
/// </summary>
public sealed class StudyViews(Sources sources, ViewTable stage)
{
    private const string SwitchIcon = "arteries";

    private readonly OrderedDictionary<string, PreparedView> roots = [];

    public IReadOnlyList<PreparedView> Read(PackFiles files)
    {
        foreach (TableRow row in Rows("layers"))
        {
            // The switch settles which interface a layer offers its subviews. For a layer that has
            // a parent Add ignores this choice, but the settings made from the switch still apply.
            Add(row, "plain",
                row["switch"] == "" ? "big_icons" : "toggle_buttons_with_function_toggle", LayerSettings(row, files));
        }

        foreach (TableRow row in Rows("tours"))
        {
            Add(row, "tour", "tour", Settings(ViewSettings.INFO_BOX_ROOT_VIEW_NAME, opensText: true));
        }

        foreach (TableRow row in Rows("pathologies"))
        {
            JsonObject settings = Settings(ViewSettings.INFO_BOX_PATHOLOGY, opensText: true);
            settings[ViewSettings.CONTENT_SEARCH_CONTAINER_TYPE] = ViewSettings.CONTENT_SEARCH_PATHOLOGIES;
            Add(row, "plain", null, settings);
        }

        foreach (TableRow row in Rows("lab"))
        {
            Add(row, "plain", null, Settings(ViewSettings.INFO_BOX_GROSS_ANATOMY_LAB, opensText: true));
        }

        foreach (TableRow row in Rows("quizzes"))
        {
            // Without settings the view gets no custom data. The kind "quiz" is what the question
            // loop and the closing check go by.
            Add(row, "quiz", null, null);
        }

        var questions = new QuizQuestions(sources);
        foreach (TableRow row in sources.Read("study/questions.tsv").Rows)
        {
            // Only roots are searched, and a view of another kind is refused just like an id that
            // does not exist.
            questions.Add(row, roots.GetValueOrDefault(row["quiz"]) is { Settings: "quiz" } quiz
                ? quiz
                : throw row.Error($"there is no quiz \"{row["quiz"]}\" in quizzes.tsv"));
        }

        // What counts as empty depends on the kind: a quiz lacks questions, any other view lacks
        // both staging and subviews. A tour that no stop names as its parent has null staging and
        // an empty list, so it is reported here. Only the first such view is named.
        return roots.Values
            .FirstOrDefault(view => view.Settings == "quiz" ? view.Questions is [] : view is { Staging: null, Subviews: [] })
            is { } empty
            ? throw new TableException(sources.PathOf("study"), 1, $"\"{empty.Id}\" has no questions, stops or layers")
            : roots.Values;
    }

    private static JsonObject Settings(string titleType, bool opensText) => new()
    {
        [ViewSettings.INFO_BOX_IS_ALWAYS_ON] = true,
        [ViewSettings.INFO_BOX_TITLE_TYPE] = titleType,
        [ViewSettings.INFO_OPENS_WITH_VIEW] = opensText,
    };

    private IEnumerable<TableRow> Rows(string table) => sources.Read($"study/{table}.tsv").By("id").Values;

    /// <summary>The text begins with the name, for which the info box has no other place while the text is open.</summary>
    private string? InfoKeyOf(TableRow row, string key) => row.IfPresent("text_en") is not null
        ? sources.Texts.Add(row, key, language => $"<b>{row[language]}</b>[br]{row.Required("text_" + language)}")
        : sources.Texts.Has(key) ? key : null;

    private JsonObject LayerSettings(TableRow row, PackFiles files)
    {
        JsonObject settings = Settings(ViewSettings.INFO_BOX_ROOT_VIEW_NAME, opensText: false);
        if (row["switch"] != "")
        {
            // The ids of the topmost selected structures become one argument, so two of them give
            // ToggleStructureVisibility(a|b).
            var ids = sources.Selections.Topmost(sources.Selections.In(row, "switch")).Select(structure => structure.Id);
            sources.Icons.WritePicture(files, ContentPaths.StructureThumb("switch_" + SwitchIcon), SwitchIcon, row);
            settings[ViewSettings.FUNCTION_TOGGLE_CALL] = $"ToggleStructureVisibility({string.Join('|', ids)})";
            settings[ViewSettings.FUNCTION_NAME] = sources.Texts.Key(row, "layer_vessels_and_nerves");
            // Both states of the button use the one picture written above, so this name has to
            // match the one given to StructureThumb.
            settings[ViewSettings.FUNCTION_ICON_UP] = "switch_" + SwitchIcon;
            settings[ViewSettings.FUNCTION_ICON_DOWN] = "switch_" + SwitchIcon;
        }

        return settings;
    }

    /// <param name="subviews">How a row without a parent offers the rows that name it; none in a table without subviews.</param>
    private void Add(TableRow row, string kind, string? subviews, JsonObject? settings)
    {
        string id = row.Word("id");
        // An empty parent makes the row a root, while a parent that is not among the roots is an
        // error.
        PreparedView? parent = row.IfPresent("parent") is { } above
            ? roots.GetValueOrDefault(above) ?? throw row.Error($"no view \"{above}\" stands above")
            : null;
        // A tour without a parent only holds its stops and gets no staging of its own. A stop has
        // a parent, so it is staged and offers no subviews.
        bool holdsSubviews = subviews is not null && parent is null;
        // An empty cell takes the sex of the parent, or both sexes for a root. This must be
        // settled before staging, which depends on it: a stop with an empty cell under a female
        // tour is staged as female.
        Sex sex = row.OneOf("sex", "male", "female", "") == "" ? parent?.Sex ?? Sex.Both : row.Choice<Sex>("sex");
        (Staging? staging, HashSet<SceneRow> about) = holdsSubviews ? (null, []) : stage.Stage(row, sex);
        // A subview takes the system of its parent, and only a root must name a place in the menu.
        var view = new PreparedView
        {
            Id = id,
            EntryId = EntryIds.View(id),
            Staging = staging,
            About = about,
            NameKey = row.IfPresent("name") is { } key
                ? sources.Texts.Key(row, key)
                : sources.Texts.Add(row, "view_" + id, row.Required),
            InfoKey = InfoKeyOf(row, $"view_{id}_info"),
            System = parent?.System ?? row.Word("system"),
            Settings = kind,
            Sex = sex,
            SubviewInterface = holdsSubviews ? subviews : null,
            MenuNode = parent is null ? (row.Required("menu"), row) : null,
            CustomData = settings?.ToText(),
        };
        parent?.Subviews.Add(view);
        // The roots span all five tables, so an id used by a root of one table cannot be used by a
        // root of another.
        if (parent is null && !roots.TryAdd(id, view))
        {
            throw row.Error($"another table has a view \"{id}\" already");
        }
    }
}
