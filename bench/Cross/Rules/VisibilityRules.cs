namespace Orvalis.Bench.Cross;

/// <summary>Buttons and switches show the state of the model.</summary>
internal sealed class VisibilityRules : IRules
{
    public IEnumerable<string> Breaches() => [.. RowBreaches(), .. TrayBreaches()];

    private static IEnumerable<string> RowBreaches()
    {
        List<SceneObject> selected = SelectionFunctions.instance.SelectedObjects;
        int[] states =
        [
            .. selected.Select(structure => UtilityFunctions.findSystemObjectVisibility(structure, reset: true))
                .Where(state => state != UtilityFunctions.NothingRenders).Distinct(),
        ];
        if (states.Length == 0 || VisibilityButtonsControl.instance is not { } row || !row.IsOn())
        {
            yield break;
        }

        (string Name, List<AnimatedButton> Buttons, int State)[] kinds =
            [("Fade", row.fadeButtons, UtilityFunctions.Faded), ("Hide", row.hideButtons, UtilityFunctions.Hidden)];
        foreach ((string name, List<AnimatedButton> buttons, int state) in kinds)
        {
            bool isSo = states is [var only] && only == state;
            if (buttons.Exists(button => button.Owner.IsActiveInHierarchy && button.IsOn() != isSo))
            {
                yield return $"{name} is {(isSo ? "not " : "")}lit, which the selection contradicts";
            }
        }
    }

    private static IEnumerable<string> TrayBreaches()
    {
        SystemsTray tray = SystemsTray.instance;
        if (!tray.IsOpen())
        {
            yield break;
        }

        string region = RegionSelector.instance!.selectedRegion;
        foreach (SystemButton button in tray.buttons.Where(button => button.currentState is not SystemButtonDisabledState))
        {
            bool isOn = SystemAndRegionManager.instance.GetSystemStatus(button.system, region) == SystemAndRegionManager.On;
            if (button.IsFullyOn() != isOn)
            {
                yield return $"the tray shows \"{button.system}\" {(isOn ? "not " : "")}as on, which the model contradicts";
            }
        }

        if (tray.genderSwitch.Male.IsOn() != GenderController.instance.IsGenderMale())
        {
            yield return "the tray shows the other body as chosen";
        }

        AnimatedButton pins = MuscleAttachmentsButtons.instance!.pinsButton;
        if (pins.IsOn() != MusclePinsControl.instance.ArePinsOn())
        {
            yield return $"Pins is {(pins.IsOn() ? "" : "not ")}lit, which the model contradicts";
        }
    }
}
