/*
 * Measures how large the body is drawn on a phone screen of 480 by 854 in both positions. Each
 * journey sizes the screen, opens a view, lets two seconds pass and compares the rectangle from
 * DrawnOnScreen with the screen or with an earlier rectangle. The order matters: a resize before
 * Open tests the opening, one after it tests the turn.
 */
namespace Journeys.Tests.Phone;

public sealed class FigureJourneys
{
    [Fact]
    public void On_a_phone_on_its_side_a_whole_body_fills_the_height_from_head_to_feet_also_after_turning() => Journey.Run(user =>
    {
        user.CloseEyes();
        foreach (string viewID in new[] { "human_body", "muscles_front", "nervous_system", "layers" })
        {
            user.Resize(854, 480);
            AssertFillsHeight(Open(user, viewID), viewID);

            user.Resize(480, 854);
            // Kept for the comparison after two turns: the Max corner may then be off by less than
            // 8.
            Rect upright = Open(user, viewID);
            user.Resize(854, 480);
            user.Seconds(2);
            AssertFillsHeight(user.DrawnOnScreen(), viewID + ", turned");

            // Also below an info box that is taller again.
            user.Resize(480, 854);
            user.Seconds(2);
            Rect turnedBack = user.DrawnOnScreen();
            Assert.True(Vector2.Distance(upright.Max, turnedBack.Max) < 8, $"{viewID}: {upright} {turnedBack}");
        }

        // A view of a part is no view of the whole body, whatever hangs on the part.
        user.Resize(854, 480);
        user.OpenView("back_layers");
        user.Seconds(2);
        Assert.Equal(1, Model.Orbit.LensSpread);
    }, PhoneUser.OnPhone);

    [Fact]
    public void On_a_phone_on_its_side_a_body_with_a_note_comes_back_as_large_as_it_was() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(854, 480);
        Rect before = Open(user, "human_body");
        // Created while the body is on screen, so that going back from the skull returns to a view
        // that has a note.
        NotepadManager.instance!.CreateNotepadBox("");
        user.Visit("skull");
        user.Seconds(2);
        SeriesUser.Navigation.GoToPreviousView();
        user.Seconds(4);
        Assert.Equal(before.Height, user.DrawnOnScreen().Height, 1f);
        Assert.Equal(before.Center.Y, user.DrawnOnScreen().Center.Y, 1f);
    }, PhoneUser.OnPhone);

    [Fact]
    public void On_an_upright_phone_the_body_lies_on_its_table_from_head_to_feet() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(480, 854);
        AssertFillsWidth(Open(user, "lab_body"));

        // Both turns come before the wait, so the two seconds count from the second one.
        user.Resize(854, 480);
        user.Resize(480, 854);
        user.Seconds(2);
        AssertFillsWidth(user.DrawnOnScreen());

        static void AssertFillsWidth(Rect body) =>
            Assert.True(body.X > 0 && body.Max.X < Screen.Width && body.Width > 0.8f * Screen.Width, $"{body}");
    }, PhoneUser.OnPhone);

    private static Rect Open(User user, string viewID)
    {
        user.OpenView(viewID);
        user.Seconds(2);
        return user.DrawnOnScreen();
    }

    /// <summary>
    /// With a height of 480 the body must be taller than 384 and touch neither edge.
    /// </summary>
    private static void AssertFillsHeight(Rect body, string what) =>
        Assert.True(body.Y > 0 && body.Max.Y < Screen.Height && body.Height > 0.8f * Screen.Height, $"{what}: {body}");
}
