/*
 * Runs the open slideshow: it builds a slide and a dot for each entry, lays the slides side by
 * side on a strip and moves that strip to page. OpenWithTopic fills the screen and slides it in,
 * and Close slides it out and then removes the slides. Arrows, keys, dots and swipes meet in
 * GoToNextSlide and GoToSlide, which refuse while the screen is closing or waits for the sign-up
 * answer. Slide actions go to OnboardingManager, which calls back to page on, wait or close. The
 * two clip players keep the movement of the screen apart from that of the strip.
 */
using Orvalis.Menus;

namespace Orvalis.App;

/// <summary>Shows one slideshow over the whole window. It comes in from the right and leaves to the left.</summary>
public sealed partial class OnboardingScreenController : ComponentSingleton<OnboardingScreenController>
{
    private const float slideChangeAnimationTime = 0.5f;

    /// <summary>
    /// Runs parallel to dots: the same index is the same slide in both, and currentSlide points
    /// into them.
    /// </summary>
    private readonly List<OnboardingSlideController> slideObjects = [];
    private readonly List<AnimatedButton> dots = [];
    private Routine? passage;
    /// <summary>
    /// True from the start of the way out until the next opening; the slides still exist while the
    /// screen moves.
    /// </summary>
    private bool isClosing;

    public required CanvasRect slidesArea { get; init; }

    public required SceneObject bottomArea { get; init; }

    public required SceneObject dotSpace { get; init; }

    public required AnimatedButton leftArrowButton { get; init; }

    public required AnimatedButton rightArrowButton { get; init; }

    public required AnimatedButton exitButton { get; init; }

    /// <summary>Shown only while the help site is set.</summary>
    public required AnimatedButton supportButton { get; init; }

    public bool doneLoading { get; private set; }

    public int currentSlide { get; private set; }

    /// <summary>The dots can be pressed, and every slide has the exit button.</summary>
    public bool isSkippable { get; private set; } = true;

    public string topicName { get; private set; } = "";

    /// <summary>It waits for the answer to the sign-up popup.</summary>
    public bool waitingForCallback { get; private set; }

    /// <summary>Open and not on its way out.</summary>
    public bool IsCovering => IsOpen() && !isClosing;

    private static float Width => ScalingManager.ScaledScreenWidth;

    private bool IsOnLastSlide => currentSlide == slideObjects.Count - 1;

    private bool MayTurn => IsCovering && !waitingForCallback;

    private ClipPlayer ScreenClip => Owner.GetOrAdd<ClipPlayer>();

    private ClipPlayer StripClip => slidesArea.Owner.GetOrAdd<ClipPlayer>();

    /// <summary>
    /// Still true during the way out; IsCovering is the one that leaves that out.
    /// </summary>
    public bool IsOpen() => Owner.IsActive && slideObjects.Count > 0;

    public void OpenWithTopic(OnboardTopic newTopic, bool skippable)
    {
        // A show may still be open or on its way out, so its slides and dots go before the new
        // ones are added.
        RemoveSlides();
        (isSkippable, isClosing, topicName, currentSlide) = (skippable, false, newTopic.id, 0);
        Owner.SetActive(true);
        supportButton.Owner.SetActive(Settings.GetText(OrvalisContentDrivenListManager.HelpSiteKey) != "");
        Focus.Clear();
        AssetStoreAnalytics.changeScreen("Onboarding");
        foreach ((int index, OnboardSlide slide) in newTopic.slides.Index())
        {
            slideObjects.Add(OnboardingSlideController.AddTo(slidesArea.Owner, slide, index));
            ListenToDrags(slideObjects[^1].Owner);
            dots.Add(OnboardingTemplate.AddDot(dotSpace).OnClick(() => DotTapped(index)));
            // In a show that cannot be skipped the dots only tell the place.
            dots[^1].button.Interactable = skippable;
        }

        // Must follow the loop, since the strip's width depends on the number of slides and each
        // slide gets its place here.
        UpdateFromRotation();
        ShowPlace();

        // At the start it stands ready behind the loading screen.
        Pass(LoadingScreen.instance is null ? Width : 0, 0, UpdateModelRendering);
    }

    public void Close(bool animate)
    {
        // A second animated close is ignored, but one without animation may cut short a way out
        // that is already running.
        if (!IsOpen() || (isClosing && animate))
        {
            return;
        }

        // Set before the rendering is updated, so that IsCovering is false and the body is already
        // drawn while the screen slides away.
        isClosing = true;
        UpdateModelRendering();
        // A start that was sent straight to a view has no show due, so nothing is marked and its
        // show is left for later.
        if (OnboardingManager.IsOnboardingRequiredAtStartup())
        {
            OnboardingManager.OnCloseStartupOnboarding();
        }

        float x = Owner.Rect.AnchoredPosition.X;
        Pass(x, animate ? x - Width : x, () =>
        {
            RemoveSlides();
            Owner.SetActive(false);
        });
    }

    public void ExitButton()
    {
        OnboardingManager.Report("Exit");
        Close(animate: true);
    }

    public void NextSlideButton() => GoToNextSlide(ignoreCallback: false);

    /// <summary>
    /// On the first slide this asks for -1, which GoToSlide turns down.
    /// </summary>
    public void GoToPreviousSlide() => GoToSlide(currentSlide - 1);

    /// <summary>Past the last slide the show ends.</summary>
    public void GoToNextSlide(bool ignoreCallback)
    {
        if (!MayTurn)
        {
            return;
        }

        string action = ignoreCallback ? "" : slideObjects[currentSlide].GetContinueCallback();
        // A slide's own action comes before paging. Without one, the last slide yields "end" and
        // any other moves on by one.
        if (action != "" || IsOnLastSlide)
        {
            OnboardingManager.instance.PerformSlideAction(action == "" ? "end" : action);
        }
        else
        {
            GoToSlide(currentSlide + 1);
        }
    }

    public void GoToSlide(int val)
    {
        if (MayTurn && val >= 0 && val < slideObjects.Count)
        {
            // The index changes at once and the strip follows, so a quick second press counts from
            // the new slide.
            currentSlide = val;
            ShowPlace();
            SettleStrip();
        }
    }

    public void DotTapped(int val) => GoToSlide(val);

    public void StartWaitingForRegistrationCallback() => waitingForCallback = true;

    /// <summary>The show goes on.</summary>
    public void StopWaitingForRegistrationCallback()
    {
        if (waitingForCallback)
        {
            // Cleared first, because MayTurn is false while it is set and the step below would be
            // refused.
            waitingForCallback = false;
            GoToNextSlide(ignoreCallback: true);
        }
    }

    public void UpdateFromRotation(bool newValue = false)
    {
        SetCanvasBounds insets = SetCanvasBounds.instance;
        // The bar grows by the bottom inset and its padding takes up the same amount, which keeps
        // the buttons above the inset.
        bottomArea.Rect.Height = OnboardingTemplate.BarHeight + insets.Bottom();
        bottomArea.Require<RowLayout>().Padding = new Edges(insets.Left(), 0, insets.Right(), insets.Bottom());
        exitButton.Owner.Rect.Place(
            Vector2.One, -new Vector2(Space.Medium + insets.Right(), Space.Medium + insets.Top()), exitButton.Owner.Rect.Size);
        supportButton.Owner.Rect.Place(
            Vector2.UnitY, new Vector2(Space.Medium + insets.Left(), -Space.Medium - insets.Top()), supportButton.Owner.Rect.Size);

        float height = ScalingManager.ScaledScreenHeight - bottomArea.Rect.Height;
        // A page turn still running would go on writing positions worked out for the old width.
        StripClip.Stop();
        // With a width of 1000, slide 2 of 5 gives a strip 5000 wide that stands at -2000.
        slidesArea.Place(Vector2.UnitY, new Vector2(-Width * currentSlide, 0), new Vector2(Width * slideObjects.Count, height));
        slideObjects.ForEach(slide => slide.UpdateDimensions(Width, height));
    }

    protected override void OnFirstFrame()
    {
        leftArrowButton.OnClick(GoToPreviousSlide);
        rightArrowButton.OnClick(NextSlideButton);
        exitButton.OnClick(ExitButton);
        supportButton.OnClick(OnboardingManager.linkToHelpSite);
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        Theme.Changed += theme => Themed.Apply(Owner, theme);
        // Hides the screen until a topic opens, but leaves it be if one already has.
        Owner.SetActive(IsOpen());
        // Comes last, as the manager waits for it before it opens the startup show.
        doneLoading = true;
    }

    /// <summary>
    /// Otherwise a screen hidden during the wait would refuse to page when it is next opened.
    /// </summary>
    protected override void OnDisable() => waitingForCallback = false;

    /// <summary>The start decides for itself when the body first shows.</summary>
    private static void UpdateModelRendering()
    {
        if (SystemLoader.instance.finishedLoading)
        {
            OnboardingManager.instance.checkModelRendering();
        }
    }

    private static void Ease(ClipPlayer clip, CanvasRect rect, float from, float to)
    {
        clip.Clear();
        clip.SetCurve(rect, CanvasProperties.AnchoredX, Curve.Ease(from, to, from == to ? 0 : slideChangeAnimationTime));
        // Puts the rect at its starting point at once, before the clip's first step.
        clip.Sample(0);
        clip.Play();
    }

    /// <summary>
    /// Starts from where the strip stands, be it mid-drag or mid-turn, so that it does not jump.
    /// </summary>
    private void SettleStrip() => Ease(StripClip, slidesArea, slidesArea.AnchoredPosition.X, -Width * currentSlide);

    /// <summary>Moves the whole screen; with no way to go it is there at once.</summary>
    private void Pass(float from, float to, Action arrive)
    {
        IEnumerator Watch()
        {
            yield return Wait.While(() => from != to && ScreenClip.IsPlaying);
            arrive();
        }

        // The former watcher must not arrive any more: after a close it would remove the slides of
        // a show opened in the meantime.
        passage?.Stop();
        Ease(ScreenClip, Owner.Rect, from, to);
        // The routine runs on the manager, not on this screen, which arrive may switch off.
        passage = OnboardingManager.instance.StartRoutine(Watch());
    }

    private void ShowPlace()
    {
        foreach ((int index, AnimatedButton dot) in dots.Index())
        {
            (index == currentSlide ? (Action<bool, bool>)dot.TurnOn : dot.TurnOff)(false, false);
        }

        leftArrowButton.Offer(currentSlide > 0);
        rightArrowButton.Looks(IsOnLastSlide ? OnboardingTemplate.Finish : OnboardingTemplate.Arrow);
        rightArrowButton.image!.Sprite = Icons.Get(IsOnLastSlide ? "check" : "forward");
        // Even a show that cannot be skipped gets its exit button on the last slide.
        exitButton.Owner.SetActive(isSkippable || IsOnLastSlide);
    }

    private void RemoveSlides()
    {
        slideObjects.ForEach(slide => slide.Owner.Destroy());
        dots.ForEach(dot => dot.Owner.Destroy());
        // Emptying this list is what makes IsOpen false.
        slideObjects.Clear();
        dots.Clear();
    }
}
