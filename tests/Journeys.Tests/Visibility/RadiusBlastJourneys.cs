using static Journeys.Tests.Views.Model;
using static Journeys.Tests.Visibility.Body;

namespace Journeys.Tests.Visibility;

public class RadiusBlastJourneys
{
    private const string HepaticDuct = "401482";

    [Fact]
    public void The_femur_brings_its_seven_partners_and_then_what_lies_close() => Journey.Run(user =>
    {
        string[] partners = ["000909", Tibia, "000922", "000917", "001004", "001005", "001003"];
        user.CloseEyes();
        user.OpenWith(MaleFemur);
        user.Choose(MaleFemur);
        Assert.True(RadiusBlaster.HasRadiusBlastAvailable(user.Structure(MaleFemur)));
        Assert.Equal(partners.SelectMany(user.MeshesOf), Blast(user));
        Assert.Equal(partners.Append(MaleFemur).SelectMany(user.MeshesOf).ToHashSet(), Drawn().ToHashSet());
        user.CheckUndoAndRedo();

        Vector3 centre = user.Structure(MaleFemur).Require<MeshRenderer>().Bounds.Center;
        List<SceneObject> ring = Blast(user);
        Assert.NotEmpty(ring);
        Assert.All(ring, mesh =>
            Assert.InRange(Vector3.Distance(centre, mesh.Require<MeshRenderer>().Bounds.NearestPoint(centre)), 0, 0.15f));
        Assert.Single(ring.Select(UtilityFunctions.findSystem).Distinct());
        user.CheckUndoAndRedo();
    });

    [Fact]
    public void Each_press_skips_empty_rings_reveals_one_and_an_empty_press_records_nothing() => Journey.Run(user =>
    {
        const string Diaphragm = "100097", ItsMuscle = "410138", Circulatory = "000001", Respiratory = "001363";
        user.CloseEyes();
        user.Open("{0||enableRender|component}" + Script("disableRender", Circulatory, Respiratory));
        user.Choose(ItsMuscle);
        Assert.Equal([Circulatory], Systems(Blast(user)));
        Assert.True(RadiusBlaster.HasRadiusBlastAvailable(user.Structure(Diaphragm)));
        Assert.Equal([Respiratory], Systems(Blast(user)));
        Assert.False(RadiusBlaster.HasRadiusBlastAvailable(user.Structure(Diaphragm)));
        Assert.Equal("hidden", user.LookOf("401175"));

        int steps = History.CurrentHistoryIndex;
        Assert.Empty(Blast(user));
        Assert.Equal(steps, History.CurrentHistoryIndex);

        static IEnumerable<string> Systems(List<SceneObject> shown) =>
            shown.Select(structure => UtilityFunctions.getID(UtilityFunctions.findSystem(structure))).Distinct();
    });

    [Fact]
    public void A_part_is_first_made_whole_and_what_is_offered_reveals_something() => Journey.Run(user =>
    {
        const string Hand = "000759", Skin = "401545";
        user.CloseEyes();
        string carpal = UtilityFunctions.getID(user.MeshesOf(Hand)[0]);
        user.OpenWith(carpal);
        user.Choose(carpal);
        Assert.Equal([user.Structure(Hand)], Blast(user));
        Assert.Equal(user.MeshesOf(Hand), Drawn());
        Assert.False(RadiusBlaster.HasRadiusBlastAvailable(user.Structure(Skin)));
        Assert.Equal((true, false), (RadiusBlaster.ParentSearchException(Skeleton), RadiusBlaster.ParentSearchException(Hand)));

        foreach (SceneObject mesh in Meshes().Where((_, index) => index % 7 == 0))
        {
            VisibilityFunctions.instance.HideAllObjects("");
            VisibilityFunctions.instance.showObjectByID(UtilityFunctions.getID(mesh), force: true);
            RadiusBlaster.ResetRadiusBlast();
            if (RadiusBlaster.HasRadiusBlastAvailable(mesh))
            {
                int before = Drawn().Count;
                RadiusBlaster.RadiusBlastOnObject(mesh, skipHistory: true);
                Assert.True(Drawn().Count > before, mesh.Name);
            }
        }
    });

    [Theory, InlineData(false), InlineData(true)]
    public void What_the_button_brings_before_the_selection_is_faded_in_the_same_step(bool onPhone) => Journey.Run(user =>
    {
        const string Liver = "301460";
        user.Launch(QuickviewJSON.CreateForStructureView(HepaticDuct, ""));
        user.Settle();
        int steps = History.CurrentHistoryIndex;
        for (int press = 1; press <= 3; press++)
        {
            user.Click(SelectedObjectInfoControl.instance!.radiusBlastButton.Owner);
            user.Settle();
            Assert.Empty(user.SolidBefore(HepaticDuct));
            Assert.Equal(steps + press, History.CurrentHistoryIndex);
            user.CheckUndoAndRedo();
        }

        Assert.Contains(user.MeshesOf(Liver), Looks.IsFaded);
        Assert.Contains(Drawn(), part => Looks.IsShown(part) && !Looks.IsSelected(part));

        // What somebody has made solid himself stays so.
        VisibilityFunctions.instance.showObjectByID(Liver);
        RadiusBlaster.RevealAroundSelection();
        Assert.All(user.MeshesOf(Liver), part => Assert.True(Looks.IsShown(part)));
    }, new StartOptions { Phone = onPhone });

    [Fact]
    public void While_the_camera_turns_round_it_counts_what_will_stand_before_the_selection() => Journey.Run(user =>
    {
        user.Launch(QuickviewJSON.CreateForStructureView(HepaticDuct, ""));
        user.Settle();
        SyntheticInput.Strike(Key.Digit2);
        user.Until(() => CameraFunctions.instance.animating);
        RadiusBlaster.RevealAroundSelection();
        Assert.NotNull(CameraFunctions.instance.Destination);
        user.Settle();
        Assert.Contains(Drawn(), Looks.IsFaded);
        Assert.Empty(user.SolidBefore(HepaticDuct));
    });

    private static List<SceneObject> Blast(User user)
    {
        string shown = RadiusBlaster.RadiusBlast(skipHistory: false);
        user.Settle();
        return [.. shown.Split('|', StringSplitOptions.RemoveEmptyEntries).Select(user.Structure).Where(IsOfCurrentBody)];
    }
}
