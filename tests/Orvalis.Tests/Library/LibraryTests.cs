/*
 * Checks the library of saved views, tours and notecards against real files in the test's own
 * folders. Most tests write item files with Item, or older XML entries with Old, and only then
 * touch Items or start FavoritesManager, which converts the older entries over the next frames.
 * The results are read back through Items, through Names and from the disk. Two tests put a plain
 * file where the content folder belongs, so that every write into it fails.
 */
using Orvalis.Accounts;

namespace Orvalis.Tests.Library;

public sealed class LibraryTests : LogicTest
{
    public LibraryTests()
    {
        Directory.CreateDirectory(ShareableContent.GetFilePath());
        Directory.CreateDirectory(Path.Combine(LibraryEntry.Folder, "thumbs"));
        // With this flag set, the exact lists of names expected below hold only what a test has
        // written itself.
        Settings.SetInt(FavoritesManager.SamplesMadeKey, 1);
    }

    private static ShareableContentManager Items => ShareableContentManager.instance;

    private static string[] Names => [.. Items.GetAllContent().Select(item => item.m_contentName)];

    /// <summary>
    /// Only "first" and "card" load. The others are cut short, empty, no object, nested 9999 deep,
    /// of an unknown type or with a date that is no number, carry an ID that differs from their
    /// file name, or have a temporary or hidden file name.
    /// </summary>
    [Fact]
    public void A_damaged_or_hostile_file_is_skipped_alone_and_left_as_it_is()
    {
        (string File, string Text)[] files =
        [
            ("1_1", Item("1_1", "first")), ("1_2", Item("1_2", "cut")[..^3]), ("1_3", Item("1_3", "date", created: "\"soon\"")),
            ("1_4", Item("1_4", "kind", type: "movie")), ("1_5", Item("../settings.json", "climber")),
                ("1_6", Item("1_1", "twin")),
            ("1_7", ""), ("1_8", "[1]"), ("1_9", Item("1_9", "deep", content: new string('[', 9999) + new string(']', 9999))),
            ("1_1.77.tmp", Item("1_1", "draft")), (".1_10", Item("1_10", "hidden")),
            ("2_1", "\uFEFF" + Item("2_1", "card", "notecard", "20", """{"targetImagePath":"../../secret.png"}""")),
        ];
        string PathOf(string file) => Path.Combine(ShareableContent.GetFilePath(), file);
        Array.ForEach(files, file => File.WriteAllText(PathOf(file.File), file.Text));

        Assert.Equal(["first", "card"], Names);
        // The path inside the card is ignored: the image path is built from the item's ID and
        // stays in the content folder.
        Assert.Equal(PathOf("2_1_notecard.png"), Assert.Single(Items.GetAllNotecards()).GetTargetImgPath());
        // ReadAllText drops a leading byte order mark, so it is trimmed from the expected text as
        // well. The rest must match, which shows that loading rewrites nothing.
        Assert.All(files, file => Assert.Equal(file.Text.TrimStart('\uFEFF'), File.ReadAllText(PathOf(file.File))));
    }

    /// <summary>
    /// A missing or foreign link is replaced by the item's ID, and the first upload appends _v1. A
    /// numbered link counts on from its number, 3 to 4, while a suffix that is no number stays
    /// unchanged.
    /// </summary>
    [Theory]
    [InlineData(null, "1_1", "1_1_v1")]
    [InlineData("https://elsewhere", "1_1", "1_1_v1")]
    [InlineData("1_1_v3", "1_1_v3", "1_1_v4")]
    [InlineData("1_1_vx", "1_1_vx", "1_1_vx")]
    public void Each_upload_gets_the_next_link(string? given, string old, string next)
    {
        var json = Json.ParseObject(Item("1_1", "view"))!;
        json["content_link"] = given;
        ShareableContent item = ShareableContent.CreateFromJSON(json, loadContent: false)!;
        // Until the version is raised there is no older link to delete, and that is reported as
        // the text "null", not as a null reference.
        Assert.Equal("null", item.GetOldContentLinkForDeletion());

        item.IncrementLinkVersion();

        Assert.Equal((old, next), (item.GetOldContentLinkForDeletion(), item.GetContentLink()));
    }

    [Fact]
    public void Names_are_searched_sorted_and_numbered()
    {
        foreach ((int index, string name) in new[] { "Open heart", "Heart", "knee", "Heart 1" }.Index())
        {
            File.WriteAllText(Path.Combine(ShareableContent.GetFilePath(), $"1_{index}"), Item($"1_{index}", name));
        }

        // Case is ignored. The whole name scores 1024, a name that starts with the text 512, and
        // one that merely contains it 64. The hits keep the order of the items, not that of their
        // scores, and their ID is the part after the underscore.
        Assert.Equal([("0", 64), ("1", 1024), ("3", 512)], Items.Search("HEART").Select(hit => (hit.id, hit.priority)));
        // The same words in another order still count as a full match.
        Assert.Equal([("0", 1024)], Items.Search("heart open").Select(hit => (hit.id, hit.priority)));
        // "Heart" and "Heart 1" are taken, so 2 is the next free number; a name that nobody uses
        // comes back without one.
        Assert.Equal(["Heart 2", "Hip"], new[] { "Heart", "Hip" }.Select(Items.GetNextAvailableName));
        Settings.SetText(ShareableContentManager.USER_CONTENT_SORT_KEY,
            ShareableContentManager.USER_CONTENT_SORT_NAME_DESCENDING);
        Items.Sort();
        // Sorting ignores case too; by character code, the lower-case "knee" would come first.
        Assert.Equal(["Open heart", "knee", "Heart 1", "Heart"], Names);
    }

    /// <summary>
    /// The first two rows swap the sides of the ligature and the curly apostrophe, so both the name
    /// and the typed text have to be folded to a common form. The third pair differs in one variant
    /// character.
    /// </summary>
    [Theory]
    [InlineData("Cœur d’avant", "coeur d'a")]
    [InlineData("Coeur d'avant", "Cœur d’a")]
    [InlineData("前十字靱帯", "前十字靭帯")]
    public void A_name_is_found_however_it_is_typed(string name, string typed)
    {
        File.WriteAllText(Path.Combine(ShareableContent.GetFilePath(), "1_1"), Item("1_1", name));
        Assert.Single(Items.Search(typed));
    }

    [Fact]
    public void Older_entries_are_converted_once_in_their_order_and_only_they_are_deleted()
    {
        // The entry "new" points at this file with both its fileID and its thumbnail name.
        // Deleting the converted entry must not reach outside the library folder.
        string outside = Path.Combine(DataFolder.Location, "precious.png");
        File.WriteAllText(outside, "");
        File.WriteAllText(Path.Combine(ShareableContent.GetFilePath(), "1_1"), Item("1_1", "done before", oldID: "done"));
        File.WriteAllBytes(Path.Combine(LibraryEntry.Folder, "thumbs", "wide.png"), new Texture(600, 300).EncodePng());
        // An item with the old ID "done" exists already, so this entry is not converted a second
        // time, yet its file is removed like those of the converted ones.
        Old("done.view", "<name>again</name><timeline>x</timeline>");
        Old("a.view", "<name>old\n</name><creationOrder>5</creationOrder><timeline>{0||s|~001099}</timeline><infoText/>"
            + "<thumbFileName>wide.png</thumbFileName>");
        Old("b.view",
            "<name>new</name><creationOrder>9</creationOrder><timeline>{0||s|~001099}</timeline><appVersion>2</appVersion>"
            + "<fileID>../../precious</fileID><thumbFileName>../../precious.png</thumbFileName>");
        Old("c.tour",
            "<name>tour</name><creationOrder>2</creationOrder><timelineList><string>1</string><string/></timelineList>");
        Old("number.view", "<creationOrder>many</creationOrder><timeline>x</timeline>");
        Old("open.tour", "<timelineList>");
        // The document type would pull in an outside file through an entity. Such an entry is
        // refused and stays on disk.
        File.WriteAllText(Path.Combine(LibraryEntry.Folder, "entity.view"),
            $"""<!DOCTYPE a [<!ENTITY e SYSTEM "file://{outside}">]><a><timeline>x&e;</timeline></a>""");

        Start<FavoritesManager>();
        RunFrames(6);

        // The converted entries follow their creationOrder, 2, 5 and 9, not their file names, and
        // the line break after "old" is trimmed.
        Assert.Equal(["done before", "tour", "old", "new"], Names);
        // The entry without an appVersion comes back ending in 98 instead of 99; the one with
        // appVersion 2 keeps its timeline.
        Assert.Equal(["{0||s|~001098}", "{0||s|~001099}"],
            Items.GetAllContent().Skip(2).Select(item => item.View!.GetTimeline()));
        // An empty stop is kept, so the later stops of a tour do not move up.
        Assert.Equal(["1", ""], Items.GetElementNamed("tour")!.View!.GetSubviews()!.Select(stop => stop.GetTimeline()));
        Assert.Equal(ShareableContent.thumbWidth, Items.GetElementNamed("old")!.LoadThumbTex().Width);
        // Entries that could not be read remain, and the conversion still counts as done.
        Assert.Equal(["entity.view", "number.view", "open.tour"],
            Directory.GetFiles(LibraryEntry.Folder).Select(Path.GetFileName).Order());
        Assert.True(File.Exists(outside) && Items.HasConvertedSavedContent());
    }

    [Fact]
    public void An_older_entry_that_cannot_be_written_stays_for_the_next_start()
    {
        Old("a.view", "<timeline>x</timeline>");
        // A file in place of the folder makes the write fail. This Delete is not recursive, so it
        // relies on the folder still being empty.
        Directory.Delete(ShareableContent.GetFilePath());
        File.WriteAllText(ShareableContent.GetFilePath(), "");

        Start<FavoritesManager>();
        RunFrames(6);

        Assert.Single(Directory.GetFiles(LibraryEntry.Folder));
        Assert.False(Items.HasConvertedSavedContent() || Items.HasDeletedOldSavedContent());
    }

    /// <summary>Which of two threads is quicker is chance, so it is tried often.</summary>
    [Fact]
    public void A_write_in_the_background_undoes_neither_a_deletion_nor_a_newer_save()
    {
        for (int round = 0; round < 100; round++)
        {
            ShareableContent[] items =
                [.. Enumerable.Range(0, 2).Select(_ => new ShareableContent(QuickviewJSON.Create("x", "male", ""), "view", "old"))];
            // Both writes start before the deletion and the newer save, so either may reach the
            // disk late.
            Pending<bool>[] writes = [.. items.Select(item => item.SaveInBackground())];
            items[0].Delete();
            items[1].Rename("new");
            items[1].Save();
            // Checking earlier would miss a write that lands after the deletion or the save.
            RunUntil(() => Array.TrueForAll(writes, write => write.IsDone));
            Assert.False(File.Exists(items[0].GetSavePath()));
            Assert.Equal("new", ShareableContent.CreateFromFile(items[1].GetSavePath())!.GetName());
        }
    }

    [Fact]
    public void A_replacement_that_the_disk_refuses_leaves_the_saved_view_as_it_was()
    {
        var item = new ShareableContent(QuickviewJSON.Create("old", "male", ""), "view", "Knee");
        Items.AddContentFromUserInputOrConversion(item, shouldSort: true, triggerEvent: false);
        Directory.Delete(ShareableContent.GetFilePath(), recursive: true);
        File.WriteAllText(ShareableContent.GetFilePath(), "");

        Items.ResaveContent(item.GetId(), QuickviewJSON.Create("new", "male", ""), tourStop: -1);
        // The view in memory must not run ahead of the disk: after the failed write it still holds
        // the old timeline.
        Assert.Equal("old", item.View!.GetTimeline());
    }

    /// <summary>
    /// The fields are pasted in unescaped, which lets a test write malformed XML on purpose.
    /// </summary>
    private static void Old(string file, string fields) =>
        File.WriteAllText(Path.Combine(LibraryEntry.Folder, file), $"<Entry>{fields}</Entry>");

    /// <summary>
    /// Arguments go into the JSON as they are: created and content are raw JSON, so a date given as
    /// text brings its own quotes, and a name must not contain quotes or backslashes.
    /// </summary>
    private static string Item(string id, string name, string type = "view", string created = "\"10\"", string content = "{}",
        string oldID = "") =>
        $$"""
        {"content_id":"{{id}}","old_id":"{{oldID}}","creation_date":{{created}},"last_modified":10,
        "content_name":"{{name}}","content_type":"{{type}}","content":{{content}}}
        """;
}
