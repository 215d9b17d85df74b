using static Journeys.Tests.Library.Shelf;

namespace Journeys.Tests.Library;

public sealed class LibraryJourneys
{
    private const string Views = "orvalis_tab_favorites";

    [Fact]
    public void The_first_start_brings_two_tours_and_a_notecard_and_the_second_no_more()
    {
        using var home = new ScratchFolder();
        for (int start = 0; start < 2; start++)
        {
            Journey.Run(user =>
            {
                Assert.Equal([6, 5, null], Items.GetAllContent().Select(item => item.View?.GetSubviews()!.Count));
                Assert.Empty(Directory.GetFiles(LibraryEntry.Folder, "*", SearchOption.AllDirectories));
                Assert.True(Items.HasConvertedSavedContent() && Items.HasDeletedOldSavedContent());
                user.OpenShelf("orvalis_tab_all_content");
                Assert.Equal(3, Cells.Count(cell => cell.image.Sprite is not null));
                Assert.Contains("Nothing in “Favorites” yet", user.Read());
                user.Keep("library-all");

                user.OpenItem("orvalis_tab_notecards", LocalizationManager.Text("sample_notecard"));
                Assert.NotNull(NotecardDisplayUIScreen.instance!.img.Sprite);
                user.Keep("library-notecard");
                user.Press(Key.Escape);
                Assert.False(NotecardDisplayUIScreen.instance.IsOpen() || OrvalisPopupManager.instance.HasActivePopups());

                Settings.SetText(AndroidPhotoExporter.FolderKey, DataFolder.Location);
                string pictures = Directory.CreateDirectory(Path.Combine(DataFolder.Location, "Orvalis")).FullName;
                int before = Directory.GetFiles(pictures).Length;
                user.Click(Cells[0].editButtonParentObj!);
                user.PressRow("notecards_export_to_photos");
                Assert.Equal(before + 1, Directory.GetFiles(pictures).Length);
                Assert.Contains(LocalizationManager.Text("notecards_export_to_photos_alert"), user.Read());
            }, new StartOptions { DataFolder = home.Path });
        }
    }

    [Fact]
    public void Samples_follow_the_language_until_they_are_renamed_and_an_adapted_view_warns_once()
    {
        using var home = new ScratchFolder();
        string older = Directory.CreateDirectory(Path.Combine(home.Path, "ViewsAndNotecards")).FullName;
        File.WriteAllText(Path.Combine(older, "5_5.view"), "<a><name>Old</name><timeline>{0||enableRender|~000796}</timeline></a>");
        Journey.Run(user =>
        {
            Items.ModifyContentName(Items.GetElementNamed("A tour of the brain")!, "Mine");
            LocalizationManager.instance.ChangeLanguage(Languages.German);
            user.Settle();
            Assert.Equal(["Becken: männlich und weiblich", "Der Schädel von der Seite", "Mine", "Old"],
                Items.GetAllContent().Select(item => item.GetName()).Order());
        }, new StartOptions { DataFolder = home.Path, Language = Languages.English });

        Journey.Run(user =>
        {
            Assert.NotNull(Items.GetElementNamed("Becken: männlich und weiblich"));
            user.OpenItem("orvalis_tab_favorites", "Old");
            Assert.Contains(LocalizationManager.Text("popup_muscles_ios_old_favorites"), user.Read());
            user.Answer("ok");
            user.OpenItem("orvalis_tab_favorites", "Old");
            Assert.False(OrvalisPopupManager.instance.HasActivePopups());
        }, new StartOptions { DataFolder = home.Path, Language = Languages.German });
    }

    [Fact]
    public void A_view_is_saved_with_a_clean_picture_opened_replaced_renamed_and_deleted() => Journey.Run(user =>
    {
        string[] samples = Files;
        user.Open(TimelineScript.Item(TimelineScript.EnableRender, "~" + Model.MaleFemur) + "{0||zoom|~" + Model.MaleFemur + "}");
        user.Choose(Model.MaleFemur);
        user.Seconds(3);
        Assert.NotEqual(Vector2.Zero, user.Camera.LensShift);
        user.Press("Add Note");
        user.PressSave();
        user.NameAndSave("  ");
        Assert.Contains("Saved view has been saved", user.Read());

        ShareableContent item = Items.GetElementNamed("Saved view")!;
        Assert.Equal([item.m_contentID, item.m_contentID + "_thumb.png"], Files.Except(samples));
        Assert.Equal(["content_id", "old_id", "creation_date", "last_modified", "content_name", "content_type", "app",
            "version", "fingerprint", "content"],
            Json.ParseObject(File.ReadAllText(item.GetSavePath()))!.Select(member => member.Key));

        // The bone stands in the middle, and beside it there is nothing: no bar, no note, no box.
        Texture picture = item.LoadThumbTex();
        int[] columns =
            [.. Enumerable.Range(0, 256).Where(x => Enumerable.Range(0, 256).Any(y => picture.GetPixel(x, y) != Color.White))];
        Assert.Equal((256, 256), (picture.Width, picture.Height));
        Assert.InRange(columns[0], 90, 128);
        Assert.InRange(columns[^1], 128, 166);
        Assert.True(picture.GetPixel(128, 128).B > 0.5f, "the spinner is in the picture");

        user.PressSave();
        user.NameAndSave("");
        user.Click(SlidingAlertManager.instance.currentAlert!.Owner);
        user.Settle();
        Assert.Equal(["1. Saved view", "2. Saved view 1"], Cells.Select(cell => cell.title.Value).Order());
        user.Keep("library-views");

        user.OpenItem(Views, "Saved view");
        user.Drag(new(200, 250), new(300, 250));
        string camera = ObjectInspectionCamera.instance.GetCameraString();
        user.PressSave();
        user.Keep("library-replace");
        user.Answer("replace_view");
        user.Keep("library-replace-which");
        Assert.Equal("Saved view", OrvalisPopupManager.instance.FrontWindow!.displayElements[^1].Require<PopupText>().GetText());
        user.Answer("save");
        user.WaitForSaving();
        user.Drag(new(200, 250), new(300, 250));
        user.OpenItem(Views, "Saved view");
        Assert.Equal(camera, ObjectInspectionCamera.instance.GetCameraString());

        user.OpenShelf(Views);
        byte[] written = Sprite.FromTexture(Texture.TryDecode(File.ReadAllBytes(item.GetThumbPath()))!).ReadPixels();
        Assert.Equal(written, Cell("Saved view").image.Sprite!.ReadPixels());
        user.Click(Cell("Saved view").editButtonParentObj!);
        user.Keep("library-options");
        user.PressRow("file_system_rename_view");
        user.Type(new string('x', 45));
        Assert.Equal(40, OrvalisPopupManager.instance.activePopupWindows[^1].activeInputField!.Text.Length);
        user.Answer("save");
        user.Settle();
        Assert.Equal("1. " + new string('x', 40), Cell(new string('x', 40)).title.Value);
        user.OpenItem(Views, new string('x', 40));
        Assert.Equal(new string('x', 40), TopHeaderControl.instance!.textObject.Value);
        Items.ModifyContentName(item, new string('y', 60));
        OrvalisPopupManager.instance.OpenRenameFavoritePopupWindow(item, item.m_contentName, callback: null);
        user.Settle();
        user.Answer("save");
        Assert.Equal(60, item.m_contentName.Length);
        OrvalisPopupManager.instance.OpenRenameFavoritePopupWindow(item, "", callback: null);
        user.Settle();
        user.Answer("save");
        Assert.Equal(60, item.m_contentName.Length);

        user.OpenShelf(Views);
        user.Click(World.FindAll<FavoriteContainerElement>().Single(grid => grid.IsRunning).editButton!);
        user.PressRow("file_system_sorting");
        user.PressRow("name_ascending");
        Assert.StartsWith("2. ", Cell(item.m_contentName).title.Value);
        OrvalisContentDrivenListManager.instance.FrontScreen!.CloseRoot();
        user.Settle();
        Items.ModifyContentName(item, "A");
        user.Settle();
        Assert.Equal("1. A", Cell("A").title.Value);

        // The order changes while the question is open, and the answer still concerns the same item.
        user.Click(Cell(item.m_contentName).editButtonParentObj!);
        user.PressRow("delete");
        Settings.SetText(ShareableContentManager.USER_CONTENT_SORT_KEY,
            ShareableContentManager.USER_CONTENT_SORT_NAME_DESCENDING);
        Items.Sort();
        user.Answer("yes");
        Assert.Equal("1. Saved view 1", Assert.Single(Cells).title.Value);
        Assert.DoesNotContain(Files, file => file.StartsWith(item.m_contentID));
    });

    [Fact]
    public void A_disk_that_refuses_is_reported_and_nothing_is_called_saved() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Expect("Error Saving Shareable Content Data");
        Directory.Delete(ShareableContent.GetFilePath(), recursive: true);
        File.WriteAllText(ShareableContent.GetFilePath(), "A file where the folder should be refuses even the administrator.");
        user.PressSave();
        user.NameAndSave("Knee");

        Assert.Contains(LocalizationManager.Text("message_content_not_saved"), user.Read());
        Assert.Null(Items.GetElementNamed("Knee"));
        Assert.True(UIBarManager.instance!.IsRunning && !Spinner.instance!.IsRunning);
    });

    [Fact]
    public void A_tour_whose_views_a_sync_removes_while_it_is_named_is_not_called_saved() => Journey.Run(user =>
    {
        user.CloseEyes();
        Items.DeleteAllLocalContent();
        Array.ForEach(["A", "B"], name =>
        {
            user.PressSave();
            user.NameAndSave(name);
        });
        user.OpenShelf("orvalis_tab_tours");
        user.Click(World.FindAll<Text>().Last(text => text.IsRunning && text.Value == "Create tour").Owner);
        user.Click(Cell("A").image.Owner);
        user.Click(Cell("B").image.Owner);
        MainMenuScreen.instance.TourDoneButton();
        user.Settle();
        Items.GetAllContent().ToList().ForEach(Items.DeleteContentFromSyncDownload);
        user.NameAndSave("Round");
        Assert.Empty(Items.GetAllContent());
        Assert.True(OrvalisPopupManager.instance.IsOpen(PopupID.CreateTourError));
    });

    [Fact]
    public void Saved_views_become_a_tour_in_the_order_in_which_they_are_picked() => Journey.Run(user =>
    {
        user.CloseEyes();
        Items.DeleteAllLocalContent();
        void Save(string name)
        {
            user.PressSave();
            user.NameAndSave(name);
        }

        void PressCreate() => user.Click(World.FindAll<Text>().Last(text => text.IsRunning && text.Value == "Create tour").Owner);
        Save("A");
        user.OpenShelf("orvalis_tab_tours");
        user.Keep("library-no-tours");
        PressCreate();
        Assert.True(OrvalisPopupManager.instance.IsOpen(PopupID.CreateTourError));
        user.Answer("ok");
        MainMenuScreen.instance.AnimateOut();
        user.Settle();
        Save("B");
        Save("C");

        user.OpenShelf("orvalis_tab_tours");
        PressCreate();
        user.Settle();
        int[] Pick(params string[] names)
        {
            Array.ForEach(names, name => user.Click(Cell(name).image.Owner));
            return [.. "ABC".Select(name => ((TourCreationContentElement)Cell(name.ToString())).tourVal + 1)];
        }

        Assert.Equal([1, 2, 3], Pick("A", "B", "C"));
        Assert.Equal([1, 0, 2], Pick("B"));
        Assert.Equal([1, 3, 2], Pick("B"));
        user.Keep("library-create-tour");
        MainMenuScreen.instance.TourDoneButton();
        user.Settle();

        // A second start of the program takes the window for its view; what was picked is still there afterwards.
        SecondStart.Take(new StartOptions { View = "heart" });
        user.Until(() => ViewManager.instance.GetCurrentRootView()!.GetViewID() == "heart" && !ViewManager.instance.IsLaunching);
        user.Settle();
        Assert.False(OrvalisPopupManager.instance.HasActivePopups() || MainMenuScreen.instance.IsOpen());
        user.OpenShelf("orvalis_tab_tours");
        PressCreate();
        user.Settle();
        Assert.Equal([1, 3, 2], Pick());
        MainMenuScreen.instance.TourDoneButton();
        user.Settle();
        user.NameAndSave("Round");
        user.Settle();
        Assert.NotNull(Cell("Round").image.Sprite);

        // All three come from one prepared view; replacing the second stop must touch no other.
        user.OpenItem("orvalis_tab_tours", "Round");
        ViewManager.instance.LaunchNextSubview(ViewManager.instance.GetActiveSubviewParent(), wrap: false);
        user.Settle();
        user.Press("Add Note");
        user.PressSave();
        user.Answer("replace_view");
        user.Answer("save");
        user.WaitForSaving();
        QuickviewJSON tour = Items.GetElementNamed("Round")!.View!;
        Assert.Equal([("A", false), ("C", true), ("B", false)],
            tour.GetSubviews()!.Select(stop => (stop.fields.name, stop.fields.notepadData is not null)));

        // Nor does what the user goes on to do change the stop that he has saved.
        string? saved = tour.GetSubviewAtIndex(1)!.GetTimeline();
        user.Drag(new(500, 400), new(500, 600));
        user.Settle();
        Assert.Equal(saved, tour.GetSubviewAtIndex(1)!.GetTimeline());
    });
}
