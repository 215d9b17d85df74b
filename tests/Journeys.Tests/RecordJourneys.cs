namespace Journeys.Tests;

public sealed class RecordJourneys
{
    private const string MaleFemur = "000854", FemaleFemur = "301849";

    [Fact]
    public void Links_between_records_lead_to_structures_and_a_dead_one_to_nothing() => Journey.Run(user =>
    {
        StructureJSON femur = StructureManager.GetStructureJSONByObjectID(MaleFemur, true)!;
        Assert.Equal([FemaleFemur], femur.GetRelatedGenderObjectIDs());

        var view = new QuickviewJSON { fields = { trackedStructure = new(femur.EntryID) } };
        Assert.Equal(MaleFemur, view.GetTrackedStructureObjectID());

        user.Expect("nobody");
        view.fields.trackedStructure = new("nobody");
        Assert.Null(view.GetTrackedStructureObjectID());
        var lonely = new StructureJSON { fields = { relatedGenderObjects = [new("nobody"), new(), new(femur.EntryID)] } };
        Assert.Equal([MaleFemur], lonely.GetRelatedGenderObjectIDs());
    });

    [Fact]
    public void A_hostile_view_opens_with_sound_defaults_and_the_body_comes_back_after_it() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.ExpectAnyComplaints();
        string[] names = ["../scenes/eye", "/etc/passwd", "..", "a\\u0000b", "<size=900>", new string('x', 5000)];
        foreach (string name in names)
        {
            var view = QuickviewJSON.CreateFromJSON("""
                {"sys":7,"fields":{"scene":"?","gender":"?","nameLink":"?","infoLink":"?","timeline":"?","customData":"?",
                "viewSettings":{"sys":{"id":"?"}},"trackedStructure":{"sys":{"id":"?"}},"thumbnails":["?"],
                "rainbowMaps":["?"],"genericLandmarkNodes":[{"sys":{"id":"?"}},null],"subviews":[3]}}
                """.Replace("?", name));
            user.Launch(view);
            user.Settle();
            Assert.True(KestruneSceneManager.instance.OnlyDefaultScenesLoaded() && ViewSettings.IsFeatureOn(ViewSettings.DRAW));
            Assert.Null(view.GetRainbowMap());
            Assert.Empty(view.GetLandmarks()!);
            user.Press(Key.Return);
        }

        user.Launch(ViewManager.instance.GetViewByID(SystemLoader.DefaultViewID));
        user.Settle();
        Assert.NotEmpty(Model.Drawn());
        Assert.True(Main_ZQ.instance.SafeToHandleInput());
    });
}
