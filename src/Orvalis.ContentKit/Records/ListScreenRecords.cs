/*
 * Builds nested screen records from two tables, one of screens and one of their rows. Write checks
 * the rows first, then adds a file for each screen that has a resource. ScreenOf, RowOf and
 * ChildOf call each other in turn, so a child screen is written whole inside the row that opens
 * it. The ids of the screens around it are handed down as "outer", which keeps the recursion from
 * running in circles.
 */
namespace Orvalis.ContentKit.Records;

/// <summary>Writes the list screens, such as settings and help, each with the screens that its rows open inside it.</summary>
public sealed class ListScreenRecords(Sources sources)
{
    private static readonly string[] RightSides =
        ["Empty", "Nav Arrow", "Toggle", "Text", "Text Based on Player Pref", "Text Based on Function"];

    private readonly OrderedDictionary<string, TableRow> screens = sources.Read("screens/lists.tsv").By("id");
    private readonly IReadOnlyList<TableRow> rows = sources.Read("screens/list-rows.tsv").Rows;

    public void Write(PackFiles files)
    {
        foreach (TableRow row in rows)
        {
            // Called only for its check. ScreenOf picks rows by comparing ids, so a row with a
            // mistyped screen would otherwise vanish without a word.
            row.OneOf("screen", [.. screens.Keys]);
        }

        // A screen without a resource gets no file of its own and appears only inside rows that
        // name it as their child.
        foreach (TableRow screen in screens.Values.Where(screen => screen["resource"].Length > 0))
        {
            string resource = screen.OneOf(
                "resource", ContentPaths.SettingsScreen, ContentPaths.HelpScreen, ContentPaths.RegionPickerScreen);
            files.AddRecord(resource, ScreenOf(screen, []));
        }
    }

    /// <summary>
    /// The ids in "outer" run from the outermost screen inwards. An empty array marks a screen with
    /// its own file, which gets the "done" title and the faded background; a nested one gets
    /// neither.
    /// </summary>
    private ContentDrivenListScreenJSON ScreenOf(TableRow screen, string[] outer)
    {
        string id = screen["id"];
        bool isChild = outer.Length > 0;
        return new ContentDrivenListScreenJSON
        {
            EntryID = id,
            fields =
            {
                id = id,
                title = sources.Texts.KeyIn(screen, "title"),
                topInstructionsText = sources.Texts.OptionalKeyIn(screen, "instructions"),
                closeButtonTitle = isChild ? null : "done",
                isListOfRadioButtons = screen.IsYes("choice"),
                listElements = [.. rows.Where(row => row["screen"] == id).Select(row => RowOf(row, [.. outer, id]))],
                fadedBackgroundOption = isChild ? "None" : "Faded Background with Close",
                closeCallback = screen.Optional("on close"),
                maximumElements = (int)screen.Number("rows", 0),
            },
        };
    }

    /// <summary>
    /// Here "outer" already ends with the row's own screen, because ScreenOf appends its id before
    /// calling.
    /// </summary>
    private ContentDrivenListElementJSON RowOf(TableRow row, string[] outer) => new()
    {
        fields =
        {
            id = $"{row["screen"]}_{row["title"]}",
            icon = row.Optional("icon") is { } icon ? $"{IconSheet.Resource}/{sources.Icons.Named(icon, row)}.svg" : null,
            iconColorId = "settings_icon",
            title = sources.Texts.KeyIn(row, "title"),
            subtitle = sources.Texts.OptionalKeyIn(row, "subtitle"),
            titleColorId = "settings_text",
            rightColorId = "subsection_text_on",
            relatedPlayerPref = row.Optional("setting"),
            rightAreaSetting = row.OneOf("right", RightSides),
            childListScreen = ChildOf(row, outer),
            buttonCallback = row.Optional("action"),
            enabledPlayerPref = row.Optional("shown if"),
            relatedViewSetting = row.Optional("enabled if"),
        },
    };

    /// <summary>
    /// The screens already around the row are not among the choices, so a screen can never contain
    /// itself. If a opens b, the rows of b get [a, b] and may name c, but neither a nor b. Each
    /// level uses up one id, so the nesting must end.
    /// </summary>
    private ContentDrivenListScreenJSON? ChildOf(TableRow row, string[] outer) =>
        row["child"].Length == 0 ? null : ScreenOf(screens[row.OneOf("child", [.. screens.Keys.Except(outer)])], outer);
}
