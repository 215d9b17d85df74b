/*
 * Drives the application through situations in which input, data or the disk gets in the way, and
 * checks what the user then sees. Some journeys work on the two femurs: they hide or select one
 * and read its look or the state of the explore button. Others prepare a folder first, with a
 * damaged copy of the content or with settings shared by two runs, and start the application on
 * it.
 */
using Journeys.Tests.Visibility;
using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests;

/// <summary>What must not happen: one press doing two things, a button that leads nowhere, a failure that nobody is told of.</summary>
public sealed class GuardJourneys
{
    [Fact]
    public void An_Escape_that_ends_the_editing_of_a_text_undoes_nothing() => Journey.Run(user =>
    {
        user.OpenWith(LeftFemur, RightFemur);
        user.Choose(LeftFemur);
        user.Press(Key.H);
        InputField field = CanvasInitializer.instance!.parentObject.Field<InputField>("Field");
        field.Rect.Place(new Vector2(0.5f), Vector2.Zero, new Vector2(400, 80));
        user.Settle();
        user.Click(field.Owner);
        Assert.True(field.IsEditing);

        // The first press ends only the editing, so the femur stays hidden; the second one, with
        // no text being edited, takes the hiding back.
        user.Press(Key.Escape);
        Assert.Equal((false, "hidden"), (field.IsEditing, user.LookOf(LeftFemur)));
        user.Press(Key.Escape);
        Assert.Equal("shown", user.LookOf(LeftFemur));
    });

    [Fact]
    public void Undo_does_nothing_while_another_view_is_being_launched() => Journey.Run(user =>
    {
        user.OpenWith(LeftFemur, RightFemur);
        user.Choose(LeftFemur);
        user.Press(Key.H);

        // Nothing is awaited between the launch and the undo, so that the undo falls into the
        // loading. The assertion below makes sure that it did.
        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID("eye"));
        ModelState before = ModelState.Now();
        Assert.True(ViewManager.instance.CurrentlyLoadingView());
        HistoryManager.instance.Undo();

        Assert.Empty(before.Differences(ModelState.Now()));
        Assert.Equal("hidden", user.LookOf(LeftFemur));
        // Lets the launched view finish loading before the journey ends.
        user.Settle();
    });

    [Fact]
    public void Explore_is_offered_only_where_it_leads_somewhere_and_only_what_is_offered_answers_the_pointer() => Journey.Run(user =>
    {
        AnimatedButton explore = MainButtonsControl.instance!.detailsButton;
        // Chooses the structure afresh, so that the button is judged again after each change of
        // the data, then rests the pointer on it: a button not offered must be inactive and show
        // no hover tint either.
        void AssertOffered(string id, bool expected)
        {
            SelectionFunctions.instance.deselectAll();
            user.Choose(id);
            user.Settle();
            SyntheticInput.MoveTo(explore.Owner.Rect.ScreenRect.Center);
            user.Frames(3);
            Assert.Equal((expected, expected), (explore.IsActive(), explore.Owner.Require<HoverTint>().IsShown));
        }

        user.OpenWith(LeftFemur, RightFemur);
        AssertOffered(LeftFemur, true);
        StructureManager.GetStructureJSONByObjectID(RightFemur, true)!.fields.exploreView = null;
        AssertOffered(RightFemur, false);
        // The left femur was offered a moment ago and its own data is unchanged, so this setting
        // of the view alone must withdraw the button.
        ViewManager.instance.GetCurrentActiveView()!.AddCustomDataKeyVal(ViewSettings.EXPLORE_VIEW_BUTTON, false);
        AssertOffered(LeftFemur, false);
    });

    [Fact]
    public void A_missing_model_and_settings_that_cannot_be_saved_are_told_in_the_window()
    {
        using ScratchFolder pack = new(), home = new();
        // The journey deletes a scene, so it works on a copy of the content.
        PackCopy.To(pack.Path);
        File.Delete(pack["scenes/eye.glb"]);
        Journey.Run(user =>
        {
            user.ExpectAnyComplaints();
            Assert.Contains("scenes/eye", user.Read());
            user.Press(Key.Return);

            File.Delete(DataFolder.Resolve("settings.json")!);
            // A folder under the name of the settings file makes it impossible to write a file
            // there.
            Directory.CreateDirectory(DataFolder.Resolve("settings.json")!);
            Settings.SetText(Theme.SettingKey, Theme.Black);
            Settings.Save();
            user.Settle();
            Assert.Contains(DataFolder.Location, user.Read());
        }, new StartOptions { ContentFolder = pack.Path, DataFolder = home.Path, View = "eye" });
    }

    [Fact]
    public void A_body_with_a_stretch_of_its_data_wiped_is_not_shown_as_if_whole()
    {
        using var pack = new ScratchFolder();
        PackCopy.To(pack.Path);
        byte[] body = File.ReadAllBytes(pack["scenes/default.glb"]);
        // Zeroes 4096 bytes from the middle on and leaves the length as it was, so the size of the
        // file gives nothing away.
        Array.Clear(body, body.Length / 2, 4096);
        // Deleted first, so that the damaged bytes go into a new file and not into the existing
        // one.
        File.Delete(pack["scenes/default.glb"]);
        File.WriteAllBytes(pack["scenes/default.glb"], body);
        Journey.RunFromLaunch(user =>
        {
            user.ExpectAnyComplaints();
            user.Until(() => StartTrouble.Shown is { Problem: StartProblem.Unreadable });
        }, new StartOptions { ContentFolder = pack.Path });
    }

    [Fact]
    public void A_second_start_on_one_folder_hands_its_view_to_the_first_and_a_later_one_gets_the_folder() => Journey.Run(user =>
    {
        string folder = DataFolder.Location;
        // The claim lasts until the end of this block; only then can a later start get the folder.
        using (SoleInstance first = SoleInstance.Claim(folder, [])!)
        {
            first.Listen(arguments => SecondStart.Take(Orvalis.Desktop.CommandLine.Parse(arguments).Start));
            // Null means that the folder is taken and the arguments went to the first instance.
            // The slash at the end must not make it another folder.
            Assert.Null(SoleInstance.Claim(folder + "/", ["--view", "skull"]));
            user.Until(() => ViewManager.instance.GetCurrentActiveView()?.GetViewID() == "skull");

            user.Settle();
            user.Click(MainMenuScreen.instance.bottomBar.helpToggle.Owner);
            Assert.True(OrvalisContentDrivenListManager.instance!.IsScreenOpen());
            Assert.Null(SoleInstance.Claim(folder, ["--view", "layers_bones"]));
            user.Until(() => ViewManager.instance.GetCurrentActiveView()?.GetViewID() == "layers_bones");
            user.Settle();
            // The view handed over must also close the list that was open in front of it.
            Assert.False(OrvalisContentDrivenListManager.instance.IsScreenOpen());
        }

        using SoleInstance? later = SoleInstance.Claim(folder, []);
        Assert.NotNull(later);
        user.Settle();
    });

    [Fact]
    public void A_language_from_the_command_line_brings_its_subtitles()
    {
        using var home = new ScratchFolder();
        // Both runs share one folder, so the second starts with the 0 that the first one left and
        // has to turn it into 1 itself.
        Journey.Run(_ => Assert.Equal(0, Settings.GetInt("closedCaptions")), new() { DataFolder = home.Path, Language = "en" });
        Journey.Run(
            _ => Assert.Equal((1, "de"), (Settings.GetInt("closedCaptions"), Settings.GetText("_saved_lang"))),
            new() { DataFolder = home.Path, Language = "de" });
    }
}
