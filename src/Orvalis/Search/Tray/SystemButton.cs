using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>Shows whether a body system is on, partly on or off in the chosen region, and switches it there.</summary>
public class SystemButton : StateMachine, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler
{
    public const string onColorID = "button_active";

    private bool fingerDown;

    public string system { get; set; } = "";

    public Image mainImage { get; set; } = null!;

    /// <summary>The lit half of a system that is partly shown.</summary>
    public Image partialImage { get; set; } = null!;

    /// <summary>The plate behind the icon.</summary>
    public Image overlayImage { get; set; } = null!;

    public string offColorID { get; private set; } = Tone.Quiet.For(Theme.Current);

    public Button button => Owner.Require<Button>();

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    private static string Region => RegionSelector.instance!.selectedRegion;

    private SystemButtonState Current => (SystemButtonState)currentState;

    public bool IsFullyOn() => currentState is SystemButtonOnNormalState;

    public void GoToOnState() => ChangeState(new SystemButtonOnNormalState(this));

    public void GoToOffState() => ChangeState(new SystemButtonOffNormalState(this));

    public virtual void UpdateState() => StartRoutine(WaitToUpdateState());

    public void ButtonPressed()
    {
        KestruneAnalyticsWrapper.doEventHit("Systems tray", "Systems tray: " + system, "Region: " + Region);
        Current.ButtonPressed(Region);
    }

    public void UpdateColors(string newBGColor)
    {
        offColorID = Tone.Quiet.For(newBGColor);
        overlayImage.Color = ColorManager.instance.GetColor("systems_plate_" + Theme.Digit(newBGColor));
        currentState.ForceEnter();
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            fingerDown = true;
            ChangeState(Current.Pressed());
        }
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            fingerDown = false;
            StartRoutine(ReleaseUnlessClicked());
        }
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        if (fingerDown)
        {
            ChangeState(Current.Pressed());
        }
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        if (fingerDown)
        {
            ChangeState(Current.Released());
        }
    }

    protected override void OnCreate()
    {
        currentState = new SystemButtonOffNormalState(this);
        UpdateColors(Theme.Current);
        button.Clicked += ButtonPressed;
    }

    protected override void OnDisable() => fingerDown = false;

    // A press that turns into a scroll, or that the window loses, ends without a click.
    private IEnumerator ReleaseUnlessClicked()
    {
        yield return Wait.EndOfFrame;
        if (!fingerDown)
        {
            ChangeState(Current.Released());
        }
    }

    private IEnumerator WaitToUpdateState()
    {
        SystemAndRegionManager index = SystemAndRegionManager.instance;
        yield return Wait.Until(index.Initialized);
        SystemButtonState target = index.DoesRegionIgnoreSystem(Region, system)
            ? new SystemButtonDisabledState(this)
            : index.GetSystemStatus(system, Region) switch
            {
                SystemAndRegionManager.On => new SystemButtonOnNormalState(this),
                SystemAndRegionManager.Off => new SystemButtonOffNormalState(this),
                _ => new SystemButtonPartiallyOnNormalState(this),
            };
        ChangeState(target, simultaneous: true);
    }
}
