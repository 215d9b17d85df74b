/*
 * Checks that names written in the code and names written in the content pack match each other.
 * For text keys, colours, icons and pictures, TextFlow collects the constants that can reach the
 * looking-up method, and AssertAllExist compares them with what the pack offers. For operations
 * and settings it goes the other way: the names come from the list screens and must be among the
 * constants that reach the registering or setting methods. One further test runs TextFlow on a
 * small sample, since the other tests rest on it.
 */
using Orvalis.App;
using Orvalis.Content;
using Orvalis.ContentKit.Pack;
using Orvalis.Menus;
using Orvalis.UI;
using Stage.Canvas;
using Stage.Storage;
using Stage.Tests;

namespace Code.Tests;

public sealed class NamesInCodeTests : StageTest
{
    private static readonly string Pack = ContentPack.Locate();
    /// <summary>
    /// Indexing the whole application is costly, so the tests share one index, built at first use.
    /// </summary>
    private static readonly Lazy<TextFlow> Application = new(() => new TextFlow(SourceCode.Application));

    /// <summary>
    /// Each enumeration loads the screens anew, so it must run after the constructor has added the
    /// pack.
    /// </summary>
    private static IEnumerable<ContentDrivenListScreenJSON> Lists =>
        ((string[])[ContentPaths.SettingsScreen, ContentPaths.HelpScreen, ContentPaths.RegionPickerScreen])
            .SelectMany(path => WithChildren(ContentDrivenListScreenJSON.Load(path)!));

    /// <summary>
    /// xUnit creates an instance for each test, so the root is added before the test's body reads
    /// any content.
    /// </summary>
    public NamesInCodeTests() => Resources.AddRoot(Pack);

    [Fact]
    public void Every_text_key_that_the_code_names_exists() => AssertAllExist(
        typeof(LocalizationManager),
        nameof(LocalizationManager.Text),
        UITextListJSON.Load(ContentPaths.UIText(Languages.English))!.fields.uiText!.Select(text => text.fields.id!));

    [Fact]
    public void Every_colour_that_the_code_names_exists() => AssertAllExist(
        typeof(ColorManager), nameof(ColorManager.GetColor), ColorManager.instance.colors.Select(colour => colour.id));

    [Fact]
    public void Every_icon_that_the_code_names_exists() =>
        AssertAllExist(typeof(Icons), nameof(Icons.Get), Sprite.LoadSheet(Icons.SheetPath).Keys);

    [Fact]
    public void Every_picture_that_the_code_loads_by_its_path_exists()
    {
        // The code names pictures without an extension, so "a/b.png" is entered as "a/b". An icon
        // of the sheet is also accepted under the sheet's path followed by its own name.
        var files = PackFolder.FilesIn(Pack).Select(file => Path.ChangeExtension(file, null));
        AssertAllExist(typeof(Sprite), nameof(Sprite.Load),
            files.Concat(Sprite.LoadSheet(Icons.SheetPath).Keys.Select(icon => $"{Icons.SheetPath}/{icon}")));
    }

    /// <summary>The other way round: the row of an unknown operation would be missing from its list.</summary>
    [Fact]
    public void Every_operation_that_a_list_names_exists_in_the_code()
    {
        // Only the first argument of these methods is followed, which is where the name of the
        // operation stands.
        string[] methods = [nameof(ListCallbacks.Register), nameof(ListCallbacks.RegisterText)];
        HashSet<string> existing =
            [.. methods.SelectMany(method => Application.Value.Reaching(typeof(ListCallbacks), method)).Select(name => name.Text)];

        string[] named = [.. Lists.SelectMany(OperationsOf).Distinct()];

        // Without this, an empty list of names would let the next line pass without checking
        // anything.
        Assert.NotEmpty(named);
        Assert.Empty(named.Except(existing));
    }

    /// <summary>The switch of an unknown setting would never light, and a row that depends on one never show.</summary>
    [Fact]
    public void Every_setting_that_a_list_shows_is_set_in_the_code()
    {
        // A setting counts as known when its name can reach one of these setters; merely reading
        // it is not enough.
        string[] methods = [nameof(Settings.SetInt), nameof(Settings.SetFloat), nameof(Settings.SetText)];
        HashSet<string> existing =
            [.. methods.SelectMany(method => Application.Value.Reaching(typeof(Settings), method)).Select(name => name.Text)];

        string[] named = [.. Lists.SelectMany(SettingsOf).Distinct()];

        Assert.NotEmpty(named);
        Assert.Empty(named.Except(existing));
    }

    [Fact]
    public void A_name_is_followed_through_helpers_fields_records_and_choices()
    {
        // Each text takes another way to Info: "default" by the argument left out in Paint(),
        // "field" and "property" by the two branches of Chosen, "record" by the constructor of
        // Look. Of the interpolated text only "start_" is known, so it is marked as a start.
        // "unrelated" must not appear, as only its length is passed on.
        const string Code = """
            record Look(string Colour);
            class Panel
            {
                string kept = "field";
                string Chosen => kept.Length > 0 ? kept : "property";
                void Paint(string colour = "default") => Stage.Log.Info(colour);
                void Build(Look look, int theme)
                {
                    Paint();
                    Paint(Chosen);
                    Paint(look.Colour);
                    Paint($"start_{theme}");
                    Build(new Look("record"), "unrelated".Length);
                }
            }
            """;

        var found = new TextFlow(SourceCode.Compile(("Panel.cs", Code))).Reaching(typeof(Stage.Log), nameof(Stage.Log.Info));

        // The ellipsis makes the IsStart mark part of the compared text.
        Assert.Equal(["default", "field", "property", "record", "start_…"],
            found.Select(name => name.Text + (name.IsStart ? "…" : "")).Order());
    }

    /// <summary>
    /// The column relatedPlayerPref holds an operation or a setting, depending on the row. Here it
    /// is taken only from rows that show a function; SettingsOf takes it from the others, so each
    /// cell is checked against one of the two sets.
    /// </summary>
    private static IEnumerable<string> OperationsOf(ContentDrivenListScreenJSON screen) => Named(RowsOf(screen)
        .SelectMany(row => (string?[])[row.buttonCallback, ShowsFunction(row) ? row.relatedPlayerPref : null])
        .Append(screen.fields.closeCallback));

    private static IEnumerable<string> SettingsOf(ContentDrivenListScreenJSON screen) => Named(RowsOf(screen)
        .SelectMany(row => (string?[])[row.enabledPlayerPref, ShowsFunction(row) ? null : row.relatedPlayerPref]));

    private static IEnumerable<ContentDrivenListElementJSONFields> RowsOf(ContentDrivenListScreenJSON screen) =>
        (screen.fields.listElements ?? []).Select(row => row.fields);

    private static bool ShowsFunction(ContentDrivenListElementJSONFields row) => row.rightAreaSetting == "Text Based on Function";

    /// <summary>
    /// Empty cells name nothing. A leading "!" and all from the first "|" on are not part of the
    /// name: "!sound|1" gives "sound".
    /// </summary>
    private static IEnumerable<string> Named(IEnumerable<string?> cells) =>
        cells.OfType<string>().Where(cell => cell != "").Select(cell => cell.TrimStart('!').Split('|')[0]);

    /// <summary>
    /// Goes down through child lists of any depth, each screen before its children; rows without a
    /// child list drop out as null.
    /// </summary>
    private static IEnumerable<ContentDrivenListScreenJSON> WithChildren(ContentDrivenListScreenJSON screen) =>
        [screen, .. RowsOf(screen).Select(row => row.childListScreen).OfType<ContentDrivenListScreenJSON>().SelectMany(WithChildren)];

    /// <summary>
    /// Shared by the tests that go from code to content. A full text must be among the existing
    /// names, while a start is satisfied by any name that begins with it: "start_" passes if
    /// "start_1" exists.
    /// </summary>
    private static void AssertAllExist(Type type, string method, IEnumerable<string> existing)
    {
        HashSet<string> names = [.. existing];
        // Empty texts are dropped, as they name nothing and an empty start would match every name.
        var named = Application.Value.Reaching(type, method).Where(name => name.Text.Length > 0).ToList();

        // A colour that ends in "_" gets the theme's digit, by a way that cannot be told from the one without.
        var missing = named.Where(name => name.IsStart || name.Text.EndsWith('_')
            ? !names.Any(known => known.StartsWith(name.Text, StringComparison.Ordinal))
            : !names.Contains(name.Text));

        // Fails when no constant reaches the method, since the check below would then pass for
        // want of names.
        Assert.NotEmpty(named);
        Assert.False(
            missing.Any(), string.Join('\n', missing.Select(name => $"{name.Place}: \"{name.Text}\"").Distinct().Order()));
    }
}
