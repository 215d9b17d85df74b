/*
 * Runs the program through views with subviews and checks the tour, the layer buttons, the
 * function switch and the options panel by what they show and what the model draws. Most views are
 * copies of known ones, changed before the launch, so that a journey can have twelve stops or a
 * thousand layers. Controls are read through their singletons once the view has settled. Where a
 * journey goes back to an earlier view, it compares the state with what it noted before leaving.
 */
using static Journeys.Tests.Study.Student;

namespace Journeys.Tests.Study;

/// <summary>Stepping through tours and layers, and the smaller sections of the info box.</summary>
public sealed class SubviewJourneys
{
    private const string Humerus = "000796", Radius = "000795";

    private static SubviewTourControl Tour => SubviewTourControl.instance!;

    private static SubviewFunctionToggleControl Switch => SubviewFunctionToggleControl.instance!;

    [Fact]
    public void A_tour_of_twelve_stops_goes_round_and_a_stop_may_have_layers_of_its_own() => Journey.Run(user =>
    {
        QuickviewJSON tour = CopyOf("blood_tour");
        // Stops 0 to 10 are skulls and stop 11 has layers; the next line gives the copies ids of
        // their own, stop_0 to stop_11.
        tour.fields.subviews = [.. Enumerable.Range(0, 12).Select(stop => CopyOf(stop == 11 ? "layers" : "skull"))];
        tour.fields.subviews.Index().ToList().ForEach(stop => stop.Item.fields.id = $"stop_{stop.Index}");
        user.Launch(tour);
        user.Settle();
        user.Click(Tour.nextButton.Owner);
        user.Click(Tour.nextButton.Owner);
        Assert.Equal("3/12", Tour.progressText.Value);
        // Three steps back from stop 3 pass 2 and 1 and come round to 12, the stop with layers.
        for (int step = 0; step < 3; step++)
        {
            user.Click(Tour.previousButton.Owner);
        }

        Assert.Equal("12/12", Tour.progressText.Value);
        SubviewBigIconControl layers = SubviewBigIconControl.instance!;
        // The tour works on layer 0 of the subviews and the big icons on layer 1, so both can be
        // in use together.
        Assert.Equal((0, 1), (Tour.m_trackedSubviewLayer, layers.m_trackedSubviewLayer));
        user.Click(layers.m_buttons[3].Owner);
        Assert.Equal("layers_bones", ViewManager.instance.GetCurrentActiveView()!.GetViewID());
        Assert.Equal([false, false, false, true], layers.m_buttons.Select(button => button.animatedButton.IsOn()));
        user.CheckInEveryLanguage("tour-with-layers");

        // Going on from the last stop leads to the first, a skull, where the icons of the inner
        // layers must fold to no height.
        user.Click(Tour.nextButton.Owner);
        Assert.Equal(("1/12", 0), (Tour.progressText.Value, layers.Owner.Rect.Height));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Buttons_for_a_thousand_layers_come_as_one_scrolls_to_them_and_a_name_without_end_is_cut(bool phone) => Journey.Run(user =>
    {
        QuickviewJSON view = CopyOf("layers");
        // Serves as the pattern for all thousand layers, with its name link cleared and a name of
        // 30,000 letters in place of its own.
        QuickviewJSON layer = view.GetSubviewAtIndex(0)!;
        (layer.fields.nameLink, layer.fields.name) = (null, new string('W', 30_000));
        view.fields.subviews = [.. Enumerable.Range(0, 1000).Select(_ => QuickviewJSON.CreateFromQuickviewJSON(layer))];
        view.fields.subviews.Index().ToList().ForEach(each => each.Item.fields.id = $"layer_{each.Index}");
        user.Launch(view);
        user.Settle();
        SubviewBigIconControl layers = SubviewBigIconControl.instance!;
        // Counts the buttons made at the launch. As indices start at 0, this number is also the
        // index of the first button that scrolling has yet to bring: with 40 buttons,
        // m_buttons[40] belongs to layer_40.
        int first = layers.m_buttons.Count;
        Assert.InRange(first, 12, 100);
        Assert.All(layers.m_buttons, button => Assert.InRange(button.text.Value.Length, 100, 1000));
        user.Keep("thousand-layers");

        ScrollView list = layers.buttonParent.GetInParents<ScrollView>()!;
        // Position 0 is the lower end of the list; arriving there must bring more buttons, though
        // still far fewer than a thousand.
        list.VerticalNormalizedPosition = 0;
        user.Settle();
        Assert.InRange(layers.m_buttons.Count, first + 1, 200);
        list.Reveal(layers.m_buttons[first].Owner.Rect);
        user.Settle();
        user.Click(layers.m_buttons[first].Owner);
        Assert.Equal($"layer_{first}", ViewManager.instance.GetCurrentActiveView()!.GetViewID());
        // The cut concerns the button's text alone; the view keeps its whole name.
        Assert.Equal(30_000, ViewManager.instance.GetCurrentActiveView()!.fields.name!.Length);
    }, new StartOptions { Phone = phone });

    [Fact]
    public void The_switch_holds_from_layer_to_layer_follows_undo_and_obeys_no_other_call() => Journey.Run(user =>
    {
        // Reads the state of humerus and radius afresh at each call, in that order.
        bool[] Hidden() => [Model.Looks.IsHidden(user.Structure(Humerus)), Model.Looks.IsHidden(user.Structure(Radius))];

        // The first list holds a duplicate, an unknown name, an empty entry and a path; none of
        // them may keep the two bones from being hidden.
        user.Launch(WithSwitch($"ToggleStructureVisibility({Humerus}|{Radius}|{Radius}|nothing||../x)(000797)"));
        user.Settle();
        Assert.Equal([true, true], Hidden());
        user.Click(Switch.functionAnimatedButton.Owner);
        Assert.Equal([false, false], Hidden());
        // Another layer is chosen while the switch is on, and the bones must stay in sight.
        user.Click(Switch.m_buttons[0].Owner);
        Assert.Equal([false, false], Hidden());
        // This click turns the switch off, and the undo after it turns it on again, together with
        // the bones.
        user.Click(Switch.functionAnimatedButton.Owner);
        user.Press(Key.Z);
        Assert.True(Switch.IsFunctionToggleOn());
        Assert.Equal([false, false], Hidden());

        // The handler is called directly while another view is open. After the way back the switch
        // must still be on, so the call has left no trace in the layers.
        user.Visit("skull");
        Switch.UI_FunctionToggleButtonPressed();
        Assert.Equal([true, true], Hidden());
        SeriesUser.Navigation.GoToPreviousView();
        user.Settle();
        Assert.True(Switch.IsFunctionToggleOn());
        Assert.Equal([false, false], Hidden());

        // A call that the switch does not know is logged and leaves it off, while the four layer
        // buttons are made as usual.
        user.Expect("Unknown function toggle call: ReleaseButtons");
        user.Launch(WithSwitch("ReleaseButtons"));
        user.Settle();
        Assert.False(Switch.IsFunctionToggleOn());
        Assert.Equal(4, Switch.m_buttons.Count);
    });

    [Fact]
    public void A_nerve_that_was_looked_up_in_a_layer_stays_the_only_one_until_the_switch_is_pressed() => Journey.Run(user =>
    {
        // Gives the ids in drawing order, so the comparisons below cover the order as well as the
        // contents.
        static string[] Drawn() => [.. Model.Drawn().Select(UtilityFunctions.getID)];

        user.OpenView("arm_layers");
        user.Click(Switch.m_buttons[2].Owner);
        string[] deep = Drawn();
        // The nerve is looked up with the last layer open, and that state has to survive the visit
        // to the skull.
        user.Click(Switch.m_buttons[3].Owner);
        user.OpenIndex();
        user.Retype("median nerve");
        user.Press(Key.Return);
        string[] withNerve = Drawn();
        user.Visit("skull");
        SeriesUser.Navigation.GoToPreviousView();
        user.Settle();
        Assert.Equal((false, withNerve.Length), (Switch.IsFunctionToggleOn(), Drawn().Length));
        Assert.Equal(withNerve, Drawn());

        // Choosing a layer ends the nerve's time alone: layer 2 draws exactly what it drew before
        // the search.
        user.Click(Switch.m_buttons[2].Owner);
        Assert.Equal(deep, Drawn());
        user.Click(Switch.functionAnimatedButton.Owner);
        user.Click(Switch.m_buttons[3].Owner);
        Assert.True(Switch.IsFunctionToggleOn());
        // With the switch on, layer 3 has to draw at least 50 structures more than were left
        // beside the nerve.
        Assert.InRange(Drawn().Length, withNerve.Length + 50, 1000);
    });

    [Fact]
    public void The_options_narrow_select_others_and_close_with_the_selection() => Journey.Run(user =>
    {
        (OptionsDropdownTab tab, OptionsDropdownControl options) =
            (OptionsDropdownTab.instance!, OptionsDropdownControl.instance!);
        BoxUser.Choose(Humerus);
        user.Settle();
        user.Click(tab.button.Owner);
        user.Click(options.sameRegionToggle.Owner);
        user.CheckInEveryLanguage("options");
        // With the region as the limit, selecting the others takes in the radius but not the
        // femur.
        user.Click(VisibilityButtonsControl.instance!.selectOthersButtons[0].Owner);
        Assert.Contains(Radius, Model.SelectedIDs());
        Assert.DoesNotContain(BoxUser.LeftFemur, Model.SelectedIDs());

        // Dropping the selection folds the panel and releases its tab, but the choice of region
        // outlives it and is still named on the screen.
        SelectionFunctions.instance.deselectAll();
        BoxUser.Choose(Humerus);
        user.Settle();
        Assert.Equal((false, false, 0), (tab.isPressed, tab.button.IsOn(), options.Owner.Rect.Height));
        Assert.True(options.IsSameRegionOnly());
        Assert.Contains("Same region", user.Read());
        options.sameSystemToggle.TurnOn();
        user.CheckInEveryLanguage("options-folded");
    }, BoxUser.OnSkeleton());

    /// <summary>
    /// Makes a copy of the layers view that has the switch, gives the switch its call and opens on
    /// index 3, the fourth layer. All of it is set before the launch that the caller makes.
    /// </summary>
    private static QuickviewJSON WithSwitch(string call)
    {
        QuickviewJSON view = CopyOf("layers");
        view.fields.subviewSelectionInterface = "toggle_buttons_with_function_toggle";
        view.AddCustomDataKeyVal(ViewSettings.FUNCTION_TOGGLE_CALL, call);
        view.SetFirstSubviewIndex(3);
        return view;
    }
}
