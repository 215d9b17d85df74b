using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests.InfoPanel;

/// <summary>Presses controls at random, without waiting for anything, then looks whether all has come to rest.</summary>
public sealed class ImpatienceJourneys
{
    private static readonly string[] Structures = [LeftFemur, RightFemur, "400502", "000705", Skeleton];
    private static readonly Vector2[] Windows = [new(1280, 800), new(480, 854), new(854, 480)];
    private static readonly Key[] Keys = [Key.Escape, Key.Return, Key.Tab, Key.Space, Key.Z];

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 2)]
    public void No_control_is_left_stuck_and_switches_agree_with_what_is_open(bool phone, int seed) => Journey.Run(user =>
    {
        user.CloseEyes();
        var dice = new Random(seed);
        for (int round = 0; round < 60; round++)
        {
            List<string> steps = [];
            for (int step = dice.Next(2, 8); step > 0; step--)
            {
                steps.Add(Fidget(dice));
                SyntheticInput.RunUntilTaken();
                user.Frames(dice.Next(14));
            }

            user.Settle();
            user.Until(() => !ViewManager.instance.IsLaunching && StructureManager.doneLoading
                && !ShareableContentManager.instance.IsTakingScreenshot);
            user.Settle();
            AssertAtRest($"round {round}: {string.Join(", ", steps)}");
        }
    }, new StartOptions { Phone = phone });

    private static string Fidget(Random dice)
    {
        T Any<T>(IReadOnlyList<T> choices) => choices[dice.Next(choices.Count)];
        List<Button> inReach = [.. World.FindAll<Button>().Where(IsInReach)];
        switch (inReach.Count == 0 ? 0 : dice.Next(14))
        {
            case < 3:
                Choose(Any(Structures));
                return "choose";
            case 3:
                Key key = Any(Keys);
                SyntheticInput.Strike(key);
                return key.ToString();
            case 4:
                Vector2 size = Any(Windows);
                Screen.Resize((int)size.X, (int)size.Y);
                return size.ToString();
            case var kind:
                SceneObject control = Any(inReach).Owner;
                Press(control.Rect.ScreenRect.Center, kind, new Vector2(dice.Next(-150, 150), dice.Next(-150, 150)));
                return $"{control.Name} ({kind})";
        }
    }

    private static bool IsInReach(Button button) =>
        button.IsUsable && HitTest.TopmostAt(button.Owner.Rect.ScreenRect.Center)?.Owner.IsWithin(button.Owner) == true;

    private static void Press(Vector2 point, int kind, Vector2 stray)
    {
        switch (kind)
        {
            case 5:
                SyntheticInput.Drag(point, point + stray);
                break;
            case 6:
                SyntheticInput.Click(point);
                SyntheticInput.Click(point);
                break;
            case < 10:
                SyntheticInput.Tap(point);
                break;
            default:
                SyntheticInput.Click(point);
                break;
        }
    }

    private static void AssertAtRest(string story)
    {
        MainButtonsControl row = MainButtonsControl.instance!;
        State text = DefinitionsAndDiseasesControl.instance!.currentState;
        bool isSelected = SelectionFunctions.instance.LastSelectedObject is not null;
        Check(!World.FindAll<AnimatedButton>().Any(button => button.IsRunning && button.IsPressed()), "a button stays pressed");
        Check(!Box.dragControl.IsDragging(), "the box stays dragged");
        bool isHidden = UIBarManager.instance is { fullScreenMode: true } || BottomBarIPhone.instance is { inFullScreenMode: true };
        Check(isHidden || Box.IsOnScreen == (isSelected || InfoBox.IsAlwaysAvailable), "the box is in the wrong place");
        Check(Naming.IsOpen() == Naming.HasBreadCrumbs(), "the breadcrumb's rows are out of step");
        if (isSelected && row.IsOpen())
        {
            Check(Naming.IsOpen() == Naming.breadcrumbButton.IsOn(), "the caret is out of step");
            Check(row.definitionsButton.IsOn() == text is DefinitionsAndDiseasesExpandedForDefinitionsState, "definition");
            Check(row.diseasesButton.IsOn() == text is DefinitionsAndDiseasesExpandedForDiseasesState, "diseases");
            bool wantsInfo = row.infoButton.IsOn() && row.infoButton.IsRunning;
            Check(wantsInfo == text is DefinitionsAndDiseasesExpandedForInfoState, "info");
            Check(PanelOnScreen.Y >= InfoBoxMargins.Bottom * ScalingManager.ScaleFactor - 1, "the box covers the bar");
        }

        void Check(bool holds, string fault) => Assert.True(holds, $"{fault}; {story}");
    }
}
