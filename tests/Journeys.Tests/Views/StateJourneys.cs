using static Journeys.Tests.Views.Model;
using static Journeys.Tests.Views.SeriesUser;

namespace Journeys.Tests.Views;

/// <summary>Whichever way leads into a state, it is the state that was left.</summary>
public sealed class StateJourneys
{
    private const string Biceps = "400631";

    private static readonly string[] Doors = ["undo", "undone reset", "back", "back from the lab", "resume", "save"];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_kind_of_view_comes_back_as_it_was_left(bool phone) => Journey.Run(user =>
    {
        user.CloseEyes();
        (string Kind, Action Open)[] kinds =
        [
            ("plain", () => user.OpenView("skeleton")),
            ("layers", () => user.OpenView("arm_layers")),
            ("step of layers", () => { user.OpenView("layers"); Step(user, 2); }),
            ("layers in a tour", () =>
            {
                user.Launch(QuickviewJSON.CreateForShareableContentTour(
                    "Own", [ViewManager.instance.GetViewByID("heart")!, ViewManager.instance.GetViewByID("arm_layers")!]));
                Step(user, 1);
                user.Click(SubviewFunctionToggleControl.instance!.functionAnimatedButton.Owner);
            }),
            ("tour", () => { user.OpenView("knee_tour"); Step(user, 1); }),
            ("action", () => user.Launch(ViewManager.instance.AllViews
                .First(view => ViewManager.SearchKindOf(view) == AssetKind.MuscleAction))),
            ("organ", () => user.OpenView("exploded_skull")),
            ("section", () => { user.Launch(ViewManager.instance.AllViews.First(view => view.IsCrossSection())); user.Seconds(4); }),
            ("explored", () => user.Explore(Biceps)),
            ("landmarks", () => user.Explore(MaleFemur, subview: 1)),
            ("lab", () => user.OpenView("lab_thigh")),
            ("explored in the lab", () => { user.OpenView("lab_axilla"); user.Explore(Biceps); }),
            ("detail in the lab", () => { user.OpenView("lab_back"); user.Explore(Biceps); Step(user, 1); }),
            ("isolated in the lab", () =>
            {
                user.OpenView("lab_thigh");
                user.Choose(MaleFemur);
                user.Settle();
                MainButtonsControl.instance!.IsolateButton();
            }),
        ];
        List<string> faults = [];
        foreach ((string kind, Action open) in kinds)
        {
            foreach (string door in Doors)
            {
                open();
                user.Settle();
                user.Drag(new Vector2(20, 300), new Vector2(120, 340));
                if (Drawn().Count > 2)
                {
                    user.Choose(UtilityFunctions.getID(Drawn()[0]));
                    user.Settle();
                    VisibilityButtonsControl.instance!.HideButton();
                }

                user.Choose(UtilityFunctions.getID(Drawn()[^1]));
                user.Seconds(1);
                AnimatedSceneController.instance?.pauseAnimation();
                AnimatedSceneController.instance?.seekAnimation(0.4f);
                string[] before = Describe();
                ComeBackBy(user, door);
                string[] after = Describe();
                faults.AddRange(before.Except(after).Take(4).Select(line => $"{kind}, {door}: was {line}"));
                faults.AddRange(after.Except(before).Take(4).Select(line => $"{kind}, {door}: is {line}"));
            }
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }, new StartOptions { Phone = phone });

    [Fact]
    public void On_a_phone_the_lying_body_keeps_its_size_when_a_muscle_is_explored_and_left() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(420, 790);
        user.OpenView("lab_axilla");
        user.Drag(new Vector2(20, 300), new Vector2(60, 320));
        user.Choose(Biceps);
        user.Seconds(2);
        float distance = Orbit.DistanceFromPivot;
        string[] lab = Describe();
        MainButtonsControl.instance!.DetailsButton();
        user.Until(() => ViewManager.instance.IsExploreView() && !ViewManager.instance.IsLaunching);
        user.Settle();
        Assert.Equal(distance, Orbit.DistanceFromPivot, 0.01f);
        Step(user, 1);
        Step(user, 2);
        Assert.Equal(distance, Orbit.DistanceFromPivot, 0.01f);
        ComeBackBy(user, "step back");
        Assert.Equal(lab, Describe());
    }, new StartOptions { Phone = true });

    [Fact]
    public void In_the_room_undo_reset_and_the_other_body_leave_the_body_where_it_was_put() => Journey.Run(user =>
    {
        user.OpenView("skeleton");
        user.EnterAndPlace();
        List<string> faults = [];
        foreach (string kind in (string[])["skeleton", "heart", "lab_axilla", "explored in the lab", "femur", "action"])
        {
            if (kind == "explored in the lab")
            {
                user.Explore(Biceps);
            }
            else if (kind == "femur")
            {
                user.Explore(MaleFemur, subview: 1);
            }
            else
            {
                user.Launch(ViewManager.instance.GetViewByID(kind) ?? ViewManager.instance.AllViews
                    .First(view => ViewManager.SearchKindOf(view) == AssetKind.MuscleAction));
            }

            user.Seconds(2);
            user.TurnWheel(user.Middle, 2);
            user.Drag(user.Middle, user.Middle + new Vector2(90, 0));
            string part = UtilityFunctions.getID(Drawn()[^1]);
            foreach ((string act, Action redo) in new (string, Action)[]
            {
                ("undo", History.Undo), ("reset", guiMenu.instance.refreshButton),
                ("other body", () => { guiMenu.instance.genderButton(); user.Settle(); guiMenu.instance.genderButton(); }),
            })
            {
                user.Choose(part);
                user.Settle();
                Matrix4x4 before = user.Structure(part).LocalToWorld;
                VisibilityButtonsControl.instance!.HideButton();
                user.Settle();
                redo();
                user.Seconds(2);
                Matrix4x4 after = user.Structure(part).LocalToWorld;

                // A centimetre in the room. The lying body hops by less, depending on whether it was turned or scaled first.
                if (Vector3.Distance(before.Translation, after.Translation) > 0.1f
                    || Vector3.Distance(before.Y.AsVector3(), after.Y.AsVector3()) > 0.01f)
                {
                    faults.Add($"{kind}, {act}: {before} became {after}");
                }
            }
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }, Visitor.InRoom);

    private static void Step(User user, int index)
    {
        ViewManager.instance.LaunchSubview(ViewManager.instance.GetActiveSubviewParent(), index);
        user.Settle();
    }

    private static void ComeBackBy(User user, string door)
    {
        switch (door)
        {
            case "undo":
                SelectionFunctions.instance.SelectEvent(null);
                user.Settle();
                History.Undo();
                break;
            case "undone reset":
                guiMenu.instance.refreshButton();
                user.Settle();
                History.Undo();
                break;
            case "back":
                user.Visit("heart");
                Navigation.GoToPreviousView();
                break;
            case "back from the lab":
                user.Visit("lab_thigh");
                Navigation.GoToPreviousView();
                break;
            case "step back":
                Navigation.GoToPreviousView();
                break;
            case "resume":
                ViewNavigationController.UpdateViewNavigatorData();
                string stored = Series.GetCurrentViewAsJSONObject()!.ToJsonString();
                user.Visit("heart");
                Navigation.LoadViewSeriesData(stored);
                break;
            default:
                ViewNavigationController.UpdateViewNavigatorData();
                var item = new ShareableContent(
                    Navigation.GetCurrentViewSeriesTourStopOrQuickview()!, ShareableContent.SHAREABLE_CONTENT_VIEW, "Kept");
                user.Visit("heart");
                item.Open();
                break;
        }

        user.Frames(2);
        user.Until(() => !ViewManager.instance.IsLaunching);
        user.Settle();
        user.Seconds(4);
    }

    private static string[] Describe() =>
    [
        $"scene {KestruneSceneManager.instance.GetLatestScene()} {GenderController.instance.getGender()}",
        $"camera {Orbit.GetCameraString()} {Orbit.LensSpread:0.000} {Vector3.Round(Orbit.GetParentRotation())}",
        $"lab {GrossAnatomyLabManager.instance!.inGrossAnatomyLabMode} {TableObject.instance!.table.IsActive} "
            + $"{GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true, isFlippedUp: true }}",
        $"named {SelectionFunctions.instance.LastSelectedObject?.Name}",
        $"box {InfoBoxPositioner.instance!.currentState}",
        $"switch {SubviewFunctionToggleControl.instance is { IsRunning: true } row && row.IsFunctionToggleOn()}",
        $"subview {ViewManager.instance.GetCurrentSubviewIndex()}",
        $"pins {string.Join(',', MusclePinsControl.instance.GetObjectIDsForCurrentPins())} "
            + string.Join(',', MusclePinsControl.instance.GetObjectIdsForCurrentPaint()),
        $"landmark {GenericLandmarkManager.instance.currentLandmarkID}",
        $"section {CrossSectionController.instance?.m_currFlippedBottom} {CrossSectionController.instance?.m_currSlice} "
            + $"{CrossSectionSliceViewer.instance?.viewerOpen}",
        $"moment {AnimatedSceneController.instance?.isPlaying()} {AnimatedSceneController.instance?.GetNormalizedCurrentTime():0.00}",
        .. Drawn().Select(mesh => $"{mesh.Name} {Looks.IsFaded(mesh)} {Looks.IsSelected(mesh)}"),
    ];
}
