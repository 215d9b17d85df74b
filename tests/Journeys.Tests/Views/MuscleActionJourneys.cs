namespace Journeys.Tests.Views;

/// <summary>Scenes that move, and their time bar.</summary>
public sealed class MuscleActionJourneys
{
    private const string ElbowFlexion = "qv_action_shoulder_elbow_flexion";
    private const string Brachialis = "400634", Brachioradialis = "400654", Radius = "000795", Humerus = "000796";

    private static AnimatedSceneController Scene => AnimatedSceneController.instance!;

    private static TimelineControl Bar => TimelineControl.instance!;

    [Fact]
    public void Elbow_flexion_stops_halfway_and_selection_labels_and_colour_follow_it() => Journey.RunUsualStart(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.GoTo("orvalis_muscle_actions");
        user.Pick(ElbowFlexion);
        Assert.Equal((true, false), (Scene.isPlaying(), Bar.playPauseButton.IsOn()));
        user.Click(Bar.playPauseButton.Owner);
        Scrub(user, 0.2f);
        Assert.Equal((false, true), (Scene.isPlaying(), Bar.playPauseButton.IsOn()));
        Assert.Equal(60, float.RadiansToDegrees(2 * MathF.Acos(user.Structure(Radius).LocalRotation.W)), 3f);

        Rect place = Bar.slider.Rect.ScreenRect;
        user.ClickOn(user.Structure(Radius));
        user.ClickOn(user.Structure(Brachioradialis));
        user.ClickOn(user.Structure(Brachialis));
        Assert.Equal(place, Bar.slider.Rect.ScreenRect);
        user.CheckInEveryLanguage("action");

        StructureTag[] labels = [user.Label(Humerus), user.Label(Radius), user.Label(Brachioradialis)];
        Vector2[] before = [.. labels.Select(label => label.leaderLine.Target)];
        float Colour() => user.Structure(Brachialis).Require<MeshRenderer>().GetFloat(AnatomyShaders.Saturation);
        Assert.Equal(1, Colour());
        Scrub(user, 0.55f);
        Assert.Equal([false, true, true], labels.Select((label, i) => Vector2.Distance(label.leaderLine.Target, before[i]) > 20));
        Assert.Equal(0.3f, Colour(), 0.001f);
    });

    [Fact]
    public void The_exploded_skull_loops_and_is_found_paused_where_it_was_left() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.OpenView("exploded_skull");
        Scene.seekAnimation(0);
        Vector3 closed = user.Structure("400185").Position;
        user.Seconds(2.3f * Scene.animationLength);
        Assert.Equal(0.3f, Bar.slider.Value, 0.01f);
        Assert.True(user.Structure("400185").Position.Y > closed.Y + 0.3f);

        user.Click(Bar.playPauseButton.Owner);
        Scrub(user, 0.4f);
        user.OpenView("skull");
        Assert.Equal((null, 0), (AnimatedSceneController.instance, Bar.Owner.Rect.Height));
        user.Click(SeriesUser.BackButton);
        user.Until(() => !ViewManager.instance.IsLaunching);
        user.Settle();
        Assert.Equal((false, true), (Scene.isPlaying(), Bar.playPauseButton.IsOn()));
        Assert.Equal(0.4f, Scene.GetNormalizedCurrentTime(), 0.01f);
        Assert.Equal(0.4f, Bar.slider.Value, 0.01f);

        // Dragged while it plays, it stays under the hand and goes on from there.
        user.Click(Bar.playPauseButton.Owner);
        SyntheticInput.MoveTo(PointAt(0.1f));
        SyntheticInput.Press();
        user.Seconds(1);
        Assert.Equal(0.1f, Scene.GetNormalizedCurrentTime(), 0.01f);
        SyntheticInput.Release();
        user.Seconds(0.1f * Scene.animationLength);
        Assert.Equal(0.2f, Scene.GetNormalizedCurrentTime(), 0.02f);

        // Left while it plays, it plays again on the way back.
        user.OpenView("skull");
        user.Click(SeriesUser.BackButton);
        user.Until(() => !ViewManager.instance.IsLaunching);
        user.Settle();
        float time = Scene.currentTime;
        user.Seconds(0.2f);
        Assert.Equal((true, false), (Scene.isPlaying(), Bar.playPauseButton.IsOn()));
        Assert.NotEqual(time, Scene.currentTime);

        // Played once, it rests at its end and starts over when asked.
        Scene.enableLoopMode(false);
        user.Seconds(1.1f * Scene.animationLength);
        Assert.Equal((false, 1f), (Scene.isPlaying(), Bar.slider.Value));
        Scene.playOrPauseAnimation();
        user.Seconds(0.1f * Scene.animationLength);
        Assert.Equal(0.1f, Bar.slider.Value, 0.02f);

        BarActions.Draw();
        user.Settle();
        Assert.Equal((false, true, 0), (Scene.isPlaying(), Bar.playPauseButton.IsOn(), Bar.Owner.Rect.Height));
    });

    [Fact]
    public void A_muscle_leads_to_its_action_which_is_whole_whichever_body_is_chosen() => Journey.Run(
        user =>
        {
            const string GluteusMedius = "400748";
            SceneRenderer.Quality = PictureQuality.Draft;
            user.Choose(StructureManager.GetAllStructureIDs().Single(id =>
                StructureManager.GetStructureName(id) == "Gluteus medius, right"
                && Model.IsOfCurrentBody(user.Structure(id))));
            user.Settle();
            user.Click(RelatedContentControl.instance!.relatedContentThumbs[0].Owner);
            user.Until(() => AnimatedSceneController.instance is not null && !ViewManager.instance.IsLaunching);
            user.Settle();
            Assert.Equal("qv_action_hip_abduction", ViewManager.instance.GetCurrentRootView()!.GetViewID());
            user.Click(Bar.playPauseButton.Owner);
            user.Keep("action-female");
            user.ClickOn(user.Structure(Model.MaleFemur));
            user.ClickOn(user.Structure(GluteusMedius));
            Assert.True(user.Label(Model.MaleFemur).Owner.IsActiveInHierarchy);

            user.OpenView("skeleton");
            Assert.Equal("female", GenderController.instance.getGender());
            Assert.DoesNotContain(user.Structure(Model.MaleFemur), Model.Drawn());
        },
        new StartOptions { Gender = "female" });

    private static Vector2 PointAt(float time) =>
        Bar.slider.Handle!.ParentRect!.ScreenRect is var track ? track.Center with { X = track.X + time * track.Width } : default;

    private static void Scrub(User user, float time)
    {
        user.Drag(Bar.slider.Handle!.ScreenRect.Center, PointAt(time));
        user.Settle();
    }
}
