using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>Lets one body system through the filter of the index.</summary>
public class FilterSystemButton : SystemIconButton
{
    /// <summary>What it shows when filtering is switched on.</summary>
    private SystemIconState? savedState;

    public AnatomyFilter? parentAnatomyFilter { get; set; }

    public bool IsFullyOn() => currentState is FilterSystemButtonOnNormalState;

    public bool IsAvailable() => currentState is not FilterSystemButtonUnavailableState;

    public void GoToOnState() => ChangeState(new FilterSystemButtonOnNormalState(this));

    public void GoToOffState() => ChangeState(new FilterSystemButtonOffNormalState(this));

    public override void ButtonPressed()
    {
        bool turnsOn = ((SystemIconState)currentState).Released() is FilterSystemButtonOffNormalState;
        parentAnatomyFilter?.UpdateFilter(system, turnsOn);
        (turnsOn ? (Action)GoToOnState : GoToOffState)();
    }

    /// <summary>After a search, by whether it found anything of the system. The filter's own entry stays as it is.</summary>
    public void EnableFilterSystemButton(bool shouldEnable)
    {
        savedState = shouldEnable ? new FilterSystemButtonOffNormalState(this) : new FilterSystemButtonDisabledState(this);
        if (IsAvailable())
        {
            ChangeState(savedState);
        }
    }

    public void MakeAvailableFilterSystemButton(bool shouldEnable)
    {
        if (!shouldEnable && IsAvailable())
        {
            savedState = ((SystemIconState)currentState).Released();
        }

        ChangeState(shouldEnable
            ? savedState ?? new FilterSystemButtonOffNormalState(this)
            : new FilterSystemButtonUnavailableState(this));
    }

    protected override SystemIconState FirstState() => new FilterSystemButtonUnavailableState(this);
}

/// <summary>A filter button whose icon shows the sex of the body.</summary>
public sealed class GenderedFilterSystemButton : FilterSystemButton
{
    protected override void OnCreate() => GenderController.instance.genderChangeEvent += _ => ShowSex();

    protected override void OnEnable() => ShowSex();

    private void ShowSex() => mainImage.Sprite = Icons.Get(BodySystems.IconOf(system));
}
