/*
 * Keeps two buttons in step with the sex of the body. A click asks the list manager for the
 * change, then both buttons are set from GenderController, not from the click, so they show the
 * sex that holds at that moment.
 */
using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>The tray's choice between the male and the female body.</summary>
public sealed class GenderSwitch : Component
{
    public required AnimatedButton Male { get; init; }

    public required AnimatedButton Female { get; init; }

    public void UpdateState()
    {
        Owner.SetActive(ViewSettings.IsFeatureOn(ViewSettings.GENDER_TOGGLE));
        bool isMale = GenderController.instance.IsGenderMale();
        (isMale ? Male : Female).TurnOn();
        (isMale ? Female : Male).TurnOff();
    }

    protected override void OnCreate()
    {
        Male.OnClick(() => Choose(GenderController.Male));
        Female.OnClick(() => Choose(GenderController.Female));
    }

    private void Choose(string gender)
    {
        // While a view loads the choice is dropped.
        if (!ViewManager.instance.CurrentlyLoadingView())
        {
            OrvalisContentDrivenListManager.instance.SettingsChangeGender(gender);
        }

        UpdateState();
    }
}
