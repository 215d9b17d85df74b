/*
 * Ties a button of the tray to the index of systems and regions. UpdateState asks the index for
 * the system's status in the selected region and enters the matching state. A click goes to the
 * current state, which decides between on and off.
 */
using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>Shows whether a body system is on, partly on or off in the chosen region, and switches it there.</summary>
public class SystemButton : SystemIconButton
{
    /// <summary>The lit half of a system that is partly shown.</summary>
    public Image partialImage { get; private set; } = null!;

    private static string Region => RegionSelector.instance!.selectedRegion;

    public bool IsFullyOn() => currentState is SystemButtonOnNormalState;

    public void GoToOnState() => ChangeState(new SystemButtonOnNormalState(this));

    public void GoToOffState() => ChangeState(new SystemButtonOffNormalState(this));

    public virtual void UpdateState() => StartRoutine(WaitToUpdateState());

    public override void ButtonPressed()
    {
        KestruneAnalyticsWrapper.doEventHit("Systems tray", "Systems tray: " + system, "Region: " + Region);
        ((SystemButtonState)currentState).ButtonPressed(Region);
    }

    protected override void AddMarks(SceneObject picture)
    {
        float half = picture.Rect.Width / 2;
        SceneObject rightHalf = picture.Box("Right Half").Rect.Stretch(left: half).Owner.Add<Mask>().Owner;
        partialImage = rightHalf.Icon<Image>(BodySystems.IconOf(system), mainImage.Rect.Width);
        // The right half's centre lies a quarter of the picture's width beside the picture's own.
        // Moving the icon back by that much lays it over the main one: a picture 54 wide has a
        // half of 27 and a shift of -13.5.
        partialImage.Rect.AnchoredPosition = new Vector2(-half / 2, 0);
        partialImage.Color = ColorManager.instance.GetColor(onColorID);
    }

    protected override SystemIconState FirstState() => new SystemButtonOffNormalState(this);

    private IEnumerator WaitToUpdateState()
    {
        SystemAndRegionManager index = SystemAndRegionManager.instance;
        // Region is read after this wait, so a choice made meanwhile counts.
        yield return Wait.Until(index.Initialized);
        // Asked first, since a system the region lacks has no status worth showing. A status other
        // than On and Off counts as partly on.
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
