/*
 * Lays out the empty screen once in Build and hands its parts to a new OnboardingScreenController,
 * which later fills the strip and calls AddDot for each slide. Positions that depend on the
 * window's insets are left to the controller's UpdateFromRotation.
 */
namespace Orvalis.App;

/// <summary>Builds the slideshow's screen: a strip for the slides, a dark bar with arrows and dots, and a way out.</summary>
public static class OnboardingTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/Shared/OnboardHelpBaseED";

    private const string BarID = "onboarding_bottom_bar_bg";
    private const float DotSize = 18;

    public static readonly ButtonLook Arrow = new(BarID, "iphone_colored_button", "white");

    /// <summary>The last slide's arrow, which ends the show.</summary>
    public static readonly ButtonLook Finish = ButtonLook.Coloured with { Fill = "button_active" };

    /// <summary>
    /// The height without the bottom inset, which the controller adds.
    /// </summary>
    public static float BarHeight => UniversalAppMaster.IsIPad() ? 144 : 104;

    public static SceneObject Build()
    {
        SceneObject screen = LayoutBlocks.Box(null, "Onboarding").Rect.Stretch().Owner;
        screen.Fill(Tone.Panel);
        // The strip is wider than the screen, so without the mask the neighbouring slides would
        // show beside it while it slides in or out.
        screen.Add<Mask>();
        SceneObject strip = screen.Box("Slides");

        SceneObject bar = screen.Row("Bottom Area", Space.Large, alignment: Alignment.MiddleCenter).AlongBottom(BarHeight);
        bar.Fill(BarID);
        AnimatedButton ArrowButton(string name, string icon) => bar.IconButton(name, icon, look: Arrow)
            .Sized(UniversalAppMaster.IsIPad() ? 200 : 128, BarHeight - 2 * (UniversalAppMaster.IsIPad() ? Space.Large : Space.Small));

        AnimatedButton exit = screen.IconButton("Exit", "close");
        // The initializers run in the order written, which puts the back arrow, the dots and the
        // forward arrow into the bar from first to last.
        return screen.Add(new OnboardingScreenController
        {
            slidesArea = strip.Rect,
            bottomArea = bar,
            leftArrowButton = ArrowButton("Previous Slide", "back"),
            dotSpace = bar.Row("Dots", alignment: Alignment.MiddleCenter),
            rightArrowButton = ArrowButton("Next Slide", "forward"),
            exitButton = exit,
            supportButton = screen.IconButton("Support", "help"),
        }).Owner;
    }

    public static AnimatedButton AddDot(SceneObject dotSpace) => SceneObject.Build(() =>
    {
        SceneObject cell = dotSpace.Row("Dot", alignment: Alignment.MiddleCenter).Sized(Sizes.Pressable, Sizes.Pressable);
        // The disc lets presses through to its larger cell, which is the actual button.
        Image disc = cell.Box("Disc").Sized(DotSize, DotSize).Add(new Image { Radii = CornerRadii.Full, CatchesPointer = false });
        AnimatedButton dot = cell.MakeButton(new ButtonLook(BarID, BarID, "popup_icons") { OnFill = BarID }, disc).AsSwitch();
        // A press must not light the dot by itself: ShowPlace does that, and only if GoToSlide
        // accepts the move.
        dot.dontAutomaticallyChangeStateWhenPressed = true;
        return dot;
    });
}
