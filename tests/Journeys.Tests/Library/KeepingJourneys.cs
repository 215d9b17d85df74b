using static Journeys.Tests.Library.Shelf;

namespace Journeys.Tests.Library;

/// <summary>What the user has made is there, unchanged, after the program has ended in whatever way.</summary>
public sealed class KeepingJourneys
{
    private const string Views = "orvalis_tab_favorites", Tours = "orvalis_tab_tours";
    private const string Humerus = "000796", Radius = "000795";

    private static string ViewName => MainMenuScreen.instance.bottomBar.ViewName!.Value;

    [Fact]
    public void A_plain_view_a_view_with_subviews_and_a_tour_look_the_same_after_a_restart()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.Run(user =>
        {
            user.Launch(ViewManager.instance.GetViewByID("skeleton"));
            MarkUpAndSave(user, "Plain", "骨格");
            user.Launch(ViewManager.instance.GetViewByID("arm_layers"));
            Step(user);
            MarkUpAndSave(user, "Layers", "上腕");

            Items.SaveTourContentFromTourList("Both", [Items.GetElementNamed("Plain")!, Items.GetElementNamed("Layers")!]);
            user.WaitForSaving();
        }, options);

        Journey.Run(user =>
        {
            user.OpenItem(Views, "Plain");
            AssertAsSaved(user, "Plain", "骨格");
            Assert.Equal("Plain", ViewName);
            user.Press("Draw");
            Pen.Drawings.ReturnToLastDrawing();
            Assert.False(Pen.Drawings.CanUndoDraw());

            // Another subview has the same note and no drawing.
            user.OpenItem(Views, "Layers");
            AssertAsSaved(user, "Layers", "上腕");
            Step(user);
            Assert.Equal(("[]Layers [b36]上腕", false), (Pen.StyledNote, Pen.Drawings.IsThereAnyDrawData()));

            user.OpenItem(Tours, "Both");
            AssertAsSaved(user, "Plain", "骨格");
            Assert.Equal("Both · Plain", ViewName);
            ViewManager.instance.LaunchNextSubview(ViewManager.instance.GetCurrentRootView(), wrap: false);
            AssertAsSaved(user, "Layers", "上腕");
            ViewManager.instance.LaunchPreviousSubview(ViewManager.instance.GetCurrentRootView(), wrap: false);
            AssertAsSaved(user, "Plain", "骨格");
        }, options);
    }

    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void Every_item_is_whole_after_a_kill_while_saving_replacing_renaming_and_deleting()
    {
        int kills = Numbers.ParseIntOr(Environment.GetEnvironmentVariable("ORVALIS_KILLS"), 4);
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        for (int kill = 0; kill < kills; kill++)
        {
            Journey.RunUntilKilled(user =>
            {
                user.WaitForStart();
                user.CloseEyes();
                AssertAllWhole();
                Journey.InviteKill();
                ChangeForEver();
            }, options, TimeSpan.FromSeconds(0.1 + Random.Shared.NextDouble()));
        }

        Journey.Run(_ =>
        {
            AssertAllWhole();
            Assert.Equal(2, Items.GetShareableContentCountByType(ShareableContent.SHAREABLE_CONTENT_TOUR));
        }, options);
    }

    [Fact]
    public void A_view_is_kept_from_the_moment_that_its_user_presses_Save_and_as_it_was_then() => Journey.Run(user =>
    {
        user.Visit("skeleton");
        user.PressSave();
        user.Type("Mine");
        string[] before = Files;
        user.Look();
        OrvalisPopupManager.instance.FrontWindow!.bottomBarButtons[^1].button.Click();
        int files = Files.Length;
        string thumbnail = Path.Combine(ShareableContent.GetFilePath(), Assert.Single(Files.Except(before), file => file.EndsWith(".png")));
        byte[] picture = File.ReadAllBytes(thumbnail);
        SecondStart.Take(new StartOptions { View = "skull" });
        user.WaitForSaving();
        Assert.Equal("skeleton", Items.GetElementNamed("Mine")!.View!.GetViewID());
        Assert.Equal(files, Files.Length);
        Assert.Equal(picture, File.ReadAllBytes(thumbnail));
    });

    [Fact]
    public void Every_stop_of_the_sample_tours_shows_something_of_the_right_body() => Journey.Run(user =>
    {
        foreach (ShareableContent tour in Items.GetAllContent().Where(item => item.IsTour))
        {
            tour.Open();
            foreach ((int index, QuickviewJSON stop) in tour.View!.GetSubviews()!.Index())
            {
                user.Until(() => !ViewManager.instance.IsLaunching);
                user.Settle();
                Assert.Equal((index, stop.GetGender()),
                    (ViewManager.instance.GetCurrentSubviewIndex(), GenderController.instance.getGender()));
                Assert.NotEmpty(Model.Drawn());
                Assert.Contains(tour.m_contentName, user.Read());
                user.Keep($"sample-{tour.m_contentName[0]}{index}");
                ViewManager.instance.LaunchNextSubview(ViewManager.instance.GetActiveSubviewParent(), wrap: true);
            }

            user.Until(() => !ViewManager.instance.IsLaunching);
        }
    });

    private static void Step(User user)
    {
        user.Settle();
        ViewManager.instance.LaunchNextSubview(ViewManager.instance.GetActiveSubviewParent(), wrap: false);
        user.Settle();
    }

    private static void MarkUpAndSave(User user, string name, string words)
    {
        user.Settle();
        user.Label(Humerus);
        SyntheticInput.MoveTo(user.Middle);
        user.Settle();
        user.Choose(Radius);
        user.Press(Key.H);
        Assert.DoesNotContain(user.Structure(Radius), Model.Drawn());
        user.BeginDrawing();
        user.Drag(new(350, 300), new(600, 500));
        user.Press("Eraser Tool");
        user.Drag(new(400, 450), new(550, 350));
        user.Press("Draw", "Add Note");
        user.Type(name + " ");
        user.Press("Bold", "Size Picker", "Large");
        user.Type(words);
        user.PressSave();
        user.NameAndSave(name);
        File.WriteAllText(DataFolder.Resolve(name + ".txt")!, Described());
        File.WriteAllBytes(DataFolder.Resolve(name + ".png")!, Picture(user).EncodePng());
    }

    private static string Described() =>
        $"{Pen.Note.Owner.Rect.ScreenRect} {StructureTagManager.instance!.GetConvertedStructureTagDataListJSON()?.Contains(Humerus)}";

    private static Texture Picture(User user) => user.Camera.Render(480, 300);

    private static void AssertAsSaved(User user, string name, string words)
    {
        user.Settle();
        user.Until(() => !ViewManager.instance.IsLaunching);
        user.Settle();
        user.Keep("kept-" + name);
        Assert.Equal($"[]{name} [b36]{words}", Pen.StyledNote);
        Assert.Equal(File.ReadAllText(DataFolder.Resolve(name + ".txt")!), Described());
        Assert.Equal(2, Assert.Single(Pen.Drawings.GetCurrentDrawingSeries()!.drawingDataList).pieces.Count);

        // The camera is stored to three decimals, which moves a few edges.
        Texture before = Texture.TryDecode(File.ReadAllBytes(DataFolder.Resolve(name + ".png")!))!;
        Assert.InRange(before.Pixels.ToArray().Zip(Picture(user).Pixels.ToArray()).Count(pair =>
            Math.Abs(pair.First - pair.Second) > 80), 0, 30);
    }

    private static void AssertAllWhole()
    {
        Assert.Equal(Files.Count(ShareableContent.IsValidID), Items.NumContent());
        Assert.All(Items.GetAllContent(), item =>
        {
            Assert.NotNull(item.m_content);
            Assert.Equal(item.m_contentName, item.View?.fields.name ?? item.m_contentName);

            // A view is written before its picture is taken, so the kill may have come in between. There is never half a picture.
            bool hasPicture = item.IsTour || File.Exists(item.GetThumbPath());
            Assert.Equal(hasPicture ? ShareableContent.thumbWidth : 1, item.LoadThumbTex().Width);
        });
    }

    private static void ChangeForEver()
    {
        QuickviewJSON view = ViewManager.instance.GetCurrentRootView()!;
        for (int round = 0; ; round++)
        {
            Items.SaveAsNewView(view, null);
            Frame.Run(0.01);
            while (Items.IsTakingScreenshot)
            {
                Frame.Run(1);
            }

            ShareableContent[] saved =
                [.. Items.GetAllContent().Where(item => item.m_contentType == ShareableContent.SHAREABLE_CONTENT_VIEW)];
            Items.ResaveContent(saved[0].m_contentID, view, 0);
            Array.ForEach(saved, item => Items.ModifyContentName(item, "Renamed " + round));
            Array.ForEach([.. saved.Skip(1).SkipLast(4)], Items.DeleteElement);
            while (Items.IsTakingScreenshot)
            {
                Frame.Run(1);
            }
        }
    }
}
