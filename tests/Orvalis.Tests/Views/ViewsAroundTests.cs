/*
 * Checks which neighbouring views survive being stored as text and read back by ViewsAround. A
 * very large view is left out unless the user has written into it, while a small one is kept
 * either way.
 */
namespace Orvalis.Tests.Views;

public sealed class ViewsAroundTests : LogicTest
{
    [Fact]
    public void The_next_start_need_not_read_what_a_stranger_has_filled_a_view_with_but_has_all_of_the_users_own_work()
    {
        static ViewSeriesData Opened(string id, int letters, bool isWrittenInto)
        {
            QuickviewJSON view = QuickviewJSON.Create("{0||enableRender|~1}", "male", "");
            (view.fields.id, view.fields.notepadData) = (id, new string('W', letters));

            // As a stranger's record may claim.
            view.AddCustomDataKeyVal(ViewSettings.IS_TAKEN_APART, ViewSettings.YES);
            // Comes after the claim and must cancel it: "usual" is read back as holding no work.
            // Only NoteAnnotation, called later, makes a view count as the user's own.
            view.BeginWithoutWork();
            if (isWrittenInto)
            {
                view.NoteAnnotation();
            }

            return new ViewSeriesData(view);
        }

        ViewSeriesData[] visited =
            [Opened("stranger", 3_000_000, false), Opened("own", 3_000_000, true), Opened("usual", 1000, false)];
        string stored = new ViewsAround(visited[..1], visited[1..]).ToText();
        ViewsAround read = ViewsAround.Read(stored, text => new ViewSeriesData(text));
        Assert.Empty(read.Before);
        Assert.Equal([("own", true), ("usual", false)], read.After.Select(entry => (entry.quickview.GetViewID(), entry.HoldsWork)));
    }
}
