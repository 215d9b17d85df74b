using static Journeys.Tests.Library.Shelf;
using static Journeys.Tests.Views.SeriesUser;

namespace Journeys.Tests.Library;

/// <summary>Somebody saves what he has opened from his library, and loses nothing that he has saved before.</summary>
public sealed class ReplacingJourneys
{
    private const string Views = "orvalis_tab_favorites", Tours = "orvalis_tab_tours";

    private static string[] Notes => [.. Items.GetAllContent().Where(item => !item.IsSample).Select(item =>
        $"{item.m_contentName}: {string.Join(" / ", (item.IsTour ? item.View!.GetSubviews()! : [item.View!]).Select(NoteOn))}").Order()];

    [Fact]
    public void An_older_copy_behind_the_back_arrow_is_saved_beside_the_newer_one_also_after_a_restart()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunUsualStart(user =>
        {
            user.CloseEyes();
            user.Visit("skeleton");
            user.Write("one");
            user.PressSave();
            user.NameAndSave("V");
            user.OpenItem(Views, "V");
            user.Visit("skull");
            user.OpenItem(Views, "V");
            user.Write("two");
            user.Replace("replace_view_message", "V");
            user.Write("three");
            user.Replace("replace_view_message", "V");
            Assert.Equal(["V: onetwothree"], Notes);

            user.Click(BackButton);
            user.Click(BackButton);
            user.Write("four");
            user.Replace("saved_view_has_changed", "V 1");
            Assert.Equal(["V 1: onefour", "V: onetwothree"], Notes);
        }, options);
        Journey.RunUsualStart(user =>
        {
            user.CloseEyes();
            user.Write("five");
            user.Replace("replace_view_message", "V 1");
            Items.DeleteElement(Items.GetElementNamed("V 1")!);
            user.Write("six");
            user.Replace("saved_view_has_changed", "V 1");
            Assert.Equal(["V 1: onefourfivesix", "V: onetwothree"], Notes);
        }, options);
    }

    [Fact]
    public void Each_changed_stop_of_a_tour_is_saved_and_no_other() => Journey.Run(user =>
    {
        user.CloseEyes();
        foreach (string view in new[] { "skeleton", "skull", "knee_joint" })
        {
            user.Visit(view);
            user.PressSave();
            user.NameAndSave(view);
        }

        void Go(int way)
        {
            ViewManager views = ViewManager.instance;
            (way > 0 ? (Action<QuickviewJSON?, bool>)views.LaunchNextSubview : views.LaunchPreviousSubview)(views.GetActiveSubviewParent(), false);
            user.Until(() => !views.IsLaunching);
            user.Settle();
        }

        Items.SaveTourContentFromTourList("Tour", [.. Items.GetAllContent().Where(item => !item.IsSample)]);
        user.WaitForSaving();
        user.OpenItem(Tours, "Tour");
        string? untouched = Items.GetElementNamed("Tour")!.View!.GetSubviewAtIndex(1)!.GetTimeline();
        user.Write("first");
        Go(1);
        user.Drag(new(200, 250), new(300, 250));
        Go(1);
        user.Write("third");
        user.Replace("replace_views_in_tour_message", "Tour");
        Assert.Contains("Tour: first / - / third", Notes);
        Assert.Equal(untouched, Items.GetElementNamed("Tour")!.View!.GetSubviewAtIndex(1)!.GetTimeline());

        // What was saved once is not in the way of the next change, and a stop that was opened earlier not in that of another.
        Go(-1);
        Go(-1);
        user.Write("again");
        user.Replace("replace_views_in_tour_message", "Tour");
        Assert.Contains("Tour: firstagain / - / third", Notes);
    });

    private static string NoteOn(QuickviewJSON view) => string.IsNullOrEmpty(view.fields.notepadData) ? "-"
        : CustomDisplayCharacterList.CreateFromJSON(NotepadBoxData.CreateFromJSON(view.fields.notepadData)!.inputTextJSON)!.PlainText;
}

file static class Writer
{
    public static void Write(this User user, string words)
    {
        if (World.FindAll<NotepadBox>().Any())
        {
            user.Click(Pen.Note.textInputDisplay!.Owner);
            user.Press(Key.End);
        }
        else
        {
            user.Press("Add Note");
        }

        user.Type(words);
        user.Settle();
    }

    /// <summary>The question says what becomes of the saved view, and names what is written.</summary>
    public static void Replace(this User user, string textID, string name)
    {
        user.PressSave();
        user.Answer("replace_view");
        string[] said = [.. OrvalisPopupManager.instance.FrontWindow!.displayElements.Select(one => one.Require<PopupText>().GetText())];
        Assert.Equal([LocalizationManager.Text(textID), name], said);
        user.Keep("replace-" + textID);
        user.Answer("save");
        user.WaitForSaving();
    }
}
