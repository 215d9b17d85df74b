using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>Lets one body system through the filter of the index. The filter knows whether it is chosen.</summary>
public class FilterSystemButton : SystemIconButton
{
    private bool isFiltering;

    public AnatomyFilter? parentAnatomyFilter { get; set; }

    /// <summary>Whether the last search has found anything of the system.</summary>
    public bool HasResults { get; private set; } = true;

    public bool IsFullyOn() => currentState is FilterSystemButtonOnNormalState;

    public bool IsAvailable() => currentState is not FilterSystemButtonUnavailableState;

    public void GoToOnState() => ChangeState(new FilterSystemButtonOnNormalState(this));

    public void GoToOffState() => ChangeState(new FilterSystemButtonOffNormalState(this));

    public override void ButtonPressed()
    {
        parentAnatomyFilter?.UpdateFilter(system, !parentAnatomyFilter.IsChosen(system));
        ShowChoice();
    }

    public void EnableFilterSystemButton(bool shouldEnable)
    {
        HasResults = shouldEnable;
        ShowChoice();
    }

    public void MakeAvailableFilterSystemButton(bool shouldEnable)
    {
        isFiltering = shouldEnable;
        ShowChoice();
    }

    protected override SystemIconState FirstState() => new FilterSystemButtonUnavailableState(this);

    private void ShowChoice()
    {
        if (!isFiltering)
        {
            ChangeState(new FilterSystemButtonUnavailableState(this));
        }
        else if (!HasResults)
        {
            ChangeState(new FilterSystemButtonDisabledState(this));
        }
        else
        {
            (parentAnatomyFilter?.IsChosen(system) == true ? (Action)GoToOnState : GoToOffState)();
        }
    }
}

/// <summary>A filter button whose icon shows the sex of the body.</summary>
public sealed class GenderedFilterSystemButton : FilterSystemButton
{
    protected override void OnCreate() => GenderController.instance.genderChangeEvent += _ => ShowSex();

    protected override void OnEnable() => ShowSex();

    private void ShowSex() => mainImage.Sprite = Icons.Get(BodySystems.IconOf(system));
}
