using static Journeys.Tests.Views.Model;
using static Journeys.Tests.Visibility.Body;

namespace Journeys.Tests.Visibility;

public class RadiusBlastJourneys
{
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

    private static List<SceneObject> Blast(User user)
    {
        string shown = RadiusBlaster.RadiusBlast(skipHistory: false);
        user.Settle();
        return [.. shown.Split('|', StringSplitOptions.RemoveEmptyEntries).Select(user.Structure).Where(IsOfCurrentBody)];
    }
}
