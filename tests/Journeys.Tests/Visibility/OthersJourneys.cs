using static Journeys.Tests.Views.Model;
using static Journeys.Tests.Visibility.Body;

namespace Journeys.Tests.Visibility;

public class OthersJourneys
{
    private static SelectionFunctions Selection => SelectionFunctions.instance;

    [Fact]
    public void O_hides_the_others_and_brings_back_just_those() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Choose("000982");
        user.Press(Key.V);
        user.Choose(MaleFemur);
        ModelState before = ModelState.Now();
        user.Press(Key.O);
        Assert.Equal([user.Structure(MaleFemur)], Drawn());
        user.CheckUndoAndRedo();
        user.Press(Key.O);
        Assert.Empty(before.Differences(before.Again()));
        user.CheckUndoAndRedo();

        // Another step with the same index, here in another view, is not the one that hid them.
        user.Press(Key.O);
        int index = History.CurrentHistoryIndex;
        user.OpenWith(MaleFemur, Tibia, Humerus);
        string[] bones = [Tibia, Humerus, MaleFemur, Tibia, Humerus, Tibia];
        Array.ForEach(bones, user.Choose);
        Assert.Equal(index, History.CurrentHistoryIndex);
        user.Press(Key.O);
        Assert.Equal([user.Structure(Tibia)], Drawn());
    });

    [Fact]
    public void The_others_are_offered_as_neighbours_only_while_they_are_hidden() => Journey.Run(user =>
    {
        AnimatedButton neighbours = SelectedObjectInfoControl.instance!.radiusBlastButton;
        user.CloseEyes();
        GUIFunctions.instance.showAll("initTimeline");
        user.Choose(Humerus);
        user.Settle();
        Assert.False(neighbours.IsActive());

        user.Press(Key.O);
        Assert.True(neighbours.IsActive());
        user.Press(Key.O);
        Assert.False(neighbours.IsActive());

        user.Press(Key.O);
        user.Click(neighbours.Owner);
        Assert.Equal("shown", user.LookOf("000982"));
    });

    [Fact]
    public void The_others_never_include_what_belongs_to_the_selection() => Journey.Run(user =>
    {
        user.CloseEyes();
        string gyrus = UtilityFunctions.getID(user.MeshesOf(OccipitalLobe).First(mesh => !mesh.Name.StartsWith('^')));
        (string Shown, string Tapped, string Kept)[] cases =
        [
            (OccipitalLobe, gyrus, gyrus),
            (Cricothyroid, StraightPart, ObliquePart),
            (HeadDura, HeadDura, NeckDura),
            (DigestiveOropharynx, DigestiveOropharynx, DigestiveOropharynx),
        ];
        foreach ((string shown, string tapped, string kept) in cases)
        {
            user.OpenWith(shown, Tibia);
            user.Choose(tapped);
            ModelState before = ModelState.Now();
            user.Press(Key.O);
            Assert.Equal((kept, "shown hidden hidden"), (kept, user.LookOf(kept, Tibia, RestOfOccipitalLobe)));
            user.CheckUndoAndRedo();
            user.Press(Key.O);
            Assert.Empty(before.Differences(before.Again()));

            Selection.SelectOthers();
            Assert.Contains(Tibia, SelectedIDs());
            Assert.DoesNotContain(kept, SelectedIDs());
            Assert.DoesNotContain(RespiratoryOropharynx, SelectedIDs());
            user.CheckUndoAndRedo();
        }

        user.OpenWith(Tibia);
        user.Choose(Tibia);
        Selection.SelectOthers();
        Assert.Empty(SelectedIDs());
        Assert.Contains("No new objects are being selected!", user.Logged);
        user.CheckUndoAndRedo();
    });

    [Theory]
    [InlineData(true, false, Tibia, Humerus)]
    [InlineData(false, true, Tibia, LegMembrane)]
    [InlineData(true, true, Tibia)]
    public void Within_a_system_or_region_the_others_are_added(bool sameSystem, bool sameRegion, params string[] added) =>
        Journey.Run(user =>
        {
            user.CloseEyes();
            user.OpenWith(MaleFemur, Tibia, Humerus, LegMembrane, StraightPart);
            user.Choose(MaleFemur);

            Selection.SelectOthers(sameSystem, sameRegion);
            Assert.Equal(added.Append(MaleFemur).Order(), SelectedIDs().Order());
            user.CheckUndoAndRedo();

            // With none left the selection stays, and no step is added.
            int step = History.CurrentHistoryIndex;
            Selection.SelectOthers(sameSystem, sameRegion);
            Assert.Equal((step, added.Length + 1), (History.CurrentHistoryIndex, SelectedIDs().Length));
            Assert.Contains("No new objects are being selected!", user.Logged);
        });

    [Fact]
    public void Bulk_commands_keep_the_selection_and_what_the_view_took_out() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Open("{0|0|cameraMove|0|0|0|0|0|50}" + Script("enableRender", Skeleton, HeadDura)
            + Script("transparent", Tibia) + Script("disableRender", Humerus));
        GUIFunctions commands = GUIFunctions.instance;
        string Looks() => user.LookOf(NeckDura, Tibia, Humerus, StraightPart);

        commands.hideOthers();
        Assert.Equal("shown faded hidden hidden", Looks());
        user.Choose(HeadDura);
        commands.hideOthers();
        Assert.Equal("shown hidden hidden hidden", Looks());
        commands.showAllActive();
        user.Settle();
        Assert.Equal("shown shown hidden hidden", Looks());
        Assert.Equal([HeadDura], SelectedIDs());
        commands.transparentOthers();
        Assert.Equal("shown faded faded faded", Looks());
        commands.ShowAllHandler();
        Assert.Equal("shown shown hidden shown", Looks());
        user.Settle();
        user.CheckUndoAndRedo();

        foreach (string copy in new[] { DigestiveOropharynx, RespiratoryOropharynx })
        {
            user.OpenWith(copy, Tibia);
            user.Choose(copy);
            commands.hideOthers();
            Assert.Equal("shown hidden", user.LookOf(copy, Tibia));
        }
    });
}
