using System.Diagnostics;
using static Journeys.Tests.Views.Model;
using static Journeys.Tests.Visibility.Body;

namespace Journeys.Tests.Visibility;

public class StructureRuleJourneys
{
    private static VisibilityFunctions Functions => VisibilityFunctions.instance;

    [Fact]
    public void A_command_by_ID_reaches_groups_counterparts_and_the_drawn_copy() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.OpenWith(Tibia);
        Functions.showObjectByID("search|" + MaleFemur);
        Functions.transparentObjectByID("kelto|" + StraightPart);
        Functions.showObjectByID("system|" + HeadDura);
        Assert.Equal("shown shown faded shown", user.LookOf(MaleFemur, FemaleFemur, ObliquePart, NeckDura));
        Assert.Equal([Tibia, MaleFemur, FemaleFemur, HeadDura], Functions.addedObjects.Keys);
        Functions.hideObjectByID("reverseKelto|" + MaleFemur, fromOtherGender: true);
        Assert.Equal("hidden shown", user.LookOf(MaleFemur, FemaleFemur));

        Functions.showObjectByID(DigestiveOropharynx, force: true);
        Functions.showObjectByID("001363", force: true);
        Assert.Equal("shown hidden", user.LookOf(DigestiveOropharynx, RespiratoryOropharynx));
        Functions.hideObjectByID(RespiratoryOropharynx, force: true);
        Assert.Equal("hidden hidden", user.LookOf(DigestiveOropharynx, RespiratoryOropharynx));

        user.Expect("no longer exists: system|" + Tibia);
        Functions.hideObjectByID("system|" + Tibia);
        Assert.Equal("shown", user.LookOf(Tibia));

        // The keys take the whole list along, although only one member is selected.
        user.Choose(HeadDura);
        user.Press(Key.H);
        Assert.Equal("hidden hidden", user.LookOf(HeadDura, NeckDura));
    });

    [Fact]
    public void The_heart_stays_until_both_arteries_and_veins_are_off() => Journey.Run(user =>
    {
        const string Aorta = "000347", VenaCava = "000405", RightAtrium = "000705";
        user.CloseEyes();
        user.OpenWith("000001");
        SystemAndRegionManager.instance.TurnSystemOff("arteries", "full_body");
        Assert.Equal("hidden shown shown", user.LookOf(Aorta, VenaCava, RightAtrium));
        SystemAndRegionManager.instance.TurnSystemOff("veins", "full_body");
        Assert.Equal("hidden hidden hidden", user.LookOf(Aorta, VenaCava, RightAtrium));
        user.Settle();
        user.CheckUndoAndRedo();
    });

    [Fact]
    public void The_camera_frames_a_structure_from_its_best_side() => Journey.Run(user =>
    {
        user.CloseEyes();
        const string Humerus = "000796", Masseter = "400388", ExtensorDigitorum = "400657", BrachialPlexus = "401040";
        const string GlutealVein = "420712";
        (string ID, float Yaw)[] cases =
        [
            ("000917", 0), ("000982", 180), ("000855", 270), ("000931", 90),
            (Humerus, 0), (Masseter, 270), (ExtensorDigitorum, 180), (BrachialPlexus, 0), (GlutealVein, 180),
        ];
        foreach ((string id, float yaw) in cases)
        {
            Functions.zoomObjectByID(id);
            user.Settle();
            Bounds box = user.MeshesOf(id).Select(mesh => mesh.Require<MeshRenderer>().Bounds)
                .Aggregate((a, b) => a.Including(b));
            Assert.Equal((id, yaw), (id, (MathF.Round(Orbit.X) + 360) % 360));
            Assert.InRange(Vector3.Distance(box.Center, Orbit.PivotPosition), 0, 0.01f);
            Assert.InRange(Orbit.DistanceFromPivot, 0.3f, 5);
        }
    });

    [Trait(Slow.Name, Slow.Value)]
    [Fact]
    public void A_command_on_the_whole_body_costs_per_structure_what_one_on_a_system_does() => Journey.Run(user =>
    {
        user.CloseEyes();
        double few = SecondsPerStructure("ligaments"), many = SecondsPerStructure(SystemAndRegionManager.AllSystems);

        // The body has ten times as many structures, so any work that grows with their square would show.
        Assert.InRange(many / few, 0, 4);

        // The quickest of several rounds, since others use the machine too.
        double SecondsPerStructure(string system) => Enumerable.Range(0, 8).Min(_ =>
        {
            SystemAndRegionManager systems = SystemAndRegionManager.instance;
            user.OpenWith(Tibia);
            var watch = Stopwatch.StartNew();
            TimeSpan usedBefore = Environment.CpuUsage.TotalTime;
            systems.TurnSystemOn(system, SystemAndRegionManager.FullBody);
            SelectionFunctions.instance.SelectOthers();
            VisibilityButtonsControl.instance!.FadeButton();
            systems.TurnSystemOff(system, SystemAndRegionManager.FullBody);

            // On a busy machine a long round never runs undisturbed. Windows counts the processor's time too coarsely.
            TimeSpan taken = OperatingSystem.IsWindows() ? watch.Elapsed : Environment.CpuUsage.TotalTime - usedBefore;
            return Math.Min(taken.TotalSeconds, watch.Elapsed.TotalSeconds)
                / systems.GetObjects(system, SystemAndRegionManager.FullBody).Count;
        });
    });
}
