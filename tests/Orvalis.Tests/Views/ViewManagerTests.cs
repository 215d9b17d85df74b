/*
 * Exercises ViewManager from registration through launching to stepping between subviews. Begin
 * ships the listed views as a file, starts the managers and adds a handler that notes the active
 * view at the end of each launch; it has to come before anything else that uses the manager.
 * Launches run over several frames, so tests run frames before they compare the shared list of
 * opened views with the expected order. Some tests add their own entries to that list to show when
 * handlers ran.
 */
using System.Collections;

namespace Orvalis.Tests.Views;

public sealed class ViewManagerTests : LogicTest
{
    private readonly List<string> opened = [];

    private static ViewManager Views => ViewManager.instance;

    [Fact]
    public void Views_are_found_by_either_ID_and_the_first_of_two_stays()
    {
        // Its view ID equals the entry ID of the next view, so "entry_heart" fits both.
        QuickviewJSON tricky = View("entry_heart");
        Begin(tricky, View("heart"), new QuickviewJSON { EntryID = "other", fields = { id = "heart" } }, new QuickviewJSON());

        // The entry ID wins over an equal view ID. The third view repeats "heart" and is refused
        // altogether, not even found by its own entry ID; with the empty one that makes two
        // errors.
        Assert.Equal("heart", Views.GetViewByID("entry_heart")!.GetViewID());
        Assert.Equal("entry_heart", Views.GetViewByID("heart")!.EntryID);
        Assert.Null(Views.GetViewByID("other"));
        Assert.Equal(2, Errors.Count(error => error.StartsWith("Cannot Register QV: ")));
    }

    [Fact]
    public void A_searchable_subview_opens_its_whole_view_on_it()
    {
        QuickviewJSON layers = View("layers", View("skin"), View("muscles"), View("bones"));
        // Has to be set before Begin, which writes the views out as text.
        layers.AddCustomDataKeyVal(ViewSettings.MAKE_SUBVIEWS_SEARCHABLE, true);
        Begin(layers);

        Assert.Equal(
            ["layers", "layers_subview0", "layers_subview1", "layers_subview2"], Views.AllViews.Select(view => view.GetViewID()));
        Launch(Views.GetViewByID("entry_layers_subview2"));
        Assert.Equal(["bones"], opened);
        // The root takes the name of the subview asked for but still holds all three.
        Assert.Equal(("name_bones", 3), (Views.GetCurrentRootView()!.fields.nameLink, Views.GetSubviewCount()));
    }

    [Fact]
    public void The_current_path_is_known_layer_by_layer()
    {
        QuickviewJSON leaf = View("leaf"), stop = View("stop", leaf, View("next")), tour = View("tour", stop);
        (tour.fields.subviewSelectionInterface, stop.fields.subviewSelectionInterface) = ("tour", "cross_section");
        Begin();
        Assert.Equal((0, -1), (Views.GetSubviewCount(), Views.GetCurrentSubviewIndex()));
        Assert.Contains("Null quickview", Errors);

        Launch(tour);
        // Launching goes down to the first subview on each layer: tour is 0, stop 1 and leaf 2, so
        // there is no layer 3.
        Assert.Equal(
            (leaf, stop, stop), (Views.GetCurrentActiveView(), Views.GetActiveSubviewParent(), Views.GetSubviewAtLayer(1)));
        Assert.Null(Views.GetSubviewAtLayer(3));
        Assert.Equal(["tour", "cross_section"], Views.GetActiveSubviewSelectionInterfaces());
        Assert.Equal(
            (1, -1), (Views.GetSubviewSelectionQuickviewLayer("cross_section"), Views.GetSubviewSelectionQuickviewLayer("x")));
        // Layers are found by the view object itself: a second view with the same IDs gives -1 and
        // an error.
        Assert.Equal((2, -1), (Views.GetLayerOfView(leaf), Views.GetLayerOfView(View("leaf"))));
        Assert.Contains("Quickview not found", Errors);
    }

    [Theory]
    [InlineData(1, true, "b", "a")]
    [InlineData(1, false, "b")]
    [InlineData(-1, true, "b", "a")]
    [InlineData(-1, false)]
    public void Stepping_past_the_end_wraps_only_when_asked(int step, bool wrap, params string[] expected)
    {
        QuickviewJSON parent = View("parent", View("a"), View("b"));
        Begin();
        Launch(parent);
        Action<QuickviewJSON, bool> stepOn = step > 0 ? Views.LaunchNextSubview : Views.LaunchPreviousSubview;
        for (int i = 0; i < 2; i++)
        {
            // Both calls come before a frame runs and together make one step: from "a" the first
            // round opens "b", and the second wraps to "a". Were each call counted, the first
            // round would already be back at "a".
            stepOn(parent, wrap);
            stepOn(parent, wrap);
            RunFrames(3);
        }

        Assert.Equal(["a", .. expected], opened);
        Assert.Equal(!wrap, Errors.Contains("Subview index out of bounds"));
    }

    [Fact]
    public void A_launch_outlives_handlers_that_fail()
    {
        // Fails only after a frame, inside the running routine, unlike the handler that throws
        // when called.
        static IEnumerator FailLater()
        {
            yield return null;
            throw new InvalidOperationException("later");
        }

        Begin();
        Views.onPrepareForNewView += () => throw new InvalidOperationException("prepare");
        Views.onPrepareForNewView += () => opened.Add("prepared");
        Views.onLaunchQuickview += (_, _) => throw new InvalidOperationException("at once");
        Views.onLaunchQuickview += (_, _) => FailLater();
        Launch(View("a"));

        Assert.Equal(["prepared", "a"], opened);
        Assert.False(Views.CurrentlyLoadingView());
        // One for each failing handler. None of them keeps the handlers after it or the launch
        // itself from finishing.
        Assert.Equal(3, Logged.Count(entry => entry.Exception is not null));
    }

    [Fact]
    public void Launches_take_turns_and_only_the_newest_and_the_awaited_are_kept()
    {
        Begin();
        Views.onHandleLeavingView += () => opened.Add("leave");
        // This one starts at once and is already leaving the old view when the call returns. The
        // others wait, and a later launch replaces a waiting one unless a routine awaits it.
        Views.LaunchQuickview(View("first"));
        Views.LaunchQuickview(View("dropped"));
        Routine waiter = Start<Main>().StartRoutine(Views.LaunchQuickviewAsync(View("awaited")));
        Views.LaunchQuickview(View("dropped too"));
        Views.LaunchQuickview(View("newest"));
        Assert.Equal(["leave"], opened);

        while (waiter.IsRunning)
        {
            RunFrames();
        }

        Assert.Contains("awaited", opened);
        RunFrames(5);
        // A dropped launch leaves no trace, not even a "leave".
        Assert.Equal(["leave", "first", "leave", "awaited", "leave", "newest"], opened);
    }

    [Fact]
    public void A_launch_goes_on_when_the_routine_that_awaits_it_is_stopped()
    {
        Begin();
        // Stopped before any frame has run, so the manager itself has to carry the launch on.
        Start<Main>().StartRoutine(Views.LaunchQuickviewAsync(View("a"))).Stop();
        RunFrames(3);

        Assert.Equal(["a"], opened);
        Assert.False(Views.CurrentlyLoadingView());
    }

    [Fact]
    public void A_missing_explore_view_is_looked_for_again()
    {
        Begin();
        Assert.Null(Views.GetExploreViewForStructure("entry_femur"));
        Assert.Equal(["Missing Explore View for Structure: entry_femur"], Errors);

        // The file appears only after the first search, so a remembered miss would make the second
        // one fail. The view found this way is not registered under its ID.
        Ship(ContentPaths.ExploreView("entry_femur"), View("femur"));
        Assert.Equal("femur", Views.GetExploreViewForStructure("entry_femur")!.GetViewID());
        Assert.Null(Views.GetViewByID("femur"));
    }

    private static QuickviewJSON View(string id, params QuickviewJSON[] subviews) =>
        new() { EntryID = "entry_" + id, fields = { id = id, nameLink = "name_" + id, subviews = [.. subviews] } };

    /// <summary>
    /// Five frames are enough here for a launch to finish, so callers can check the result
    /// directly.
    /// </summary>
    private static void Launch(QuickviewJSON? view)
    {
        Views.LaunchQuickview(view);
        RunFrames(5);
    }

    private void Begin(params QuickviewJSON[] listed)
    {
        IEnumerator Note(bool isSubview, bool isFirstViewLoaded)
        {
            opened.Add(Views.GetCurrentActiveView()!.GetViewID()!);
            yield break;
        }

        // The file has to be in place before ViewManager starts and reads it. The manager
        // therefore holds copies, not the objects a test passed in.
        Ship(ContentPaths.Quickviews, $"[{string.Join(',', listed.Select(view => view.ToFileText()))}]");
        Start<KestruneSceneManager>();
        Start<ViewManager>().onFinishLaunchQuickview += Note;
    }

    /// <summary>
    /// Only there to own the routines that await a launch.
    /// </summary>
    private sealed class Main : Component;
}
