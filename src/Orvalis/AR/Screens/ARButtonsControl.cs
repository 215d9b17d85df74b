/*
 * Offers the info box two cells for AR mode, one to leave it and one to reposition the model.
 * DetermineActiveState reads the state from ARModeController, shows or hides the row, and
 * refreshes the second cell.
 */
using Orvalis.InfoPanel;

namespace Orvalis.AR;

/// <summary>
/// The info box's row for AR mode. It opens only in the room, since elsewhere it would just repeat the AR button.
/// </summary>
public sealed class ARButtonsControl : InfoBoxSection<ARButtonsControl>
{
    public required AnimatedButton arModeButton { get; init; }

    public required AnimatedButton repositionButton { get; init; }

    public static SceneObject Template()
    {
        SceneObject section = SectionBlocks.Section(SectionBlocks.SlimHeight), row = section.CellRow(SectionBlocks.SlimHeight);
        return section.Add(new ARButtonsControl
        {
            arModeButton = row.Cell("Exit AR", "exit_ar_mode", "ar_button_android_white").OnClick(ARModeButton),
            repositionButton =
                row.Cell("Reposition", "reposition", "ar_reposition_button", ButtonLook.Special).OnClick(RepositionButton),
        }).Owner;
    }

    /// <summary>
    /// The toggle serves as an exit here because the row is on only while AR mode is.
    /// </summary>
    public static void ARModeButton() => ARButton.instance.ToggleARMode();

    public static void RepositionButton() => ARModeController.instance?.Reposition();

    public override void DetermineActiveState(bool force = false)
    {
        SetOn(ARModeController.instance is { arModeOn: true }, force);
        UpdateButtons(force);
    }

    /// <summary>
    /// Without a controller the pattern fails, so repositioning is not offered. This can be called
    /// alone when only that ability has changed.
    /// </summary>
    public void UpdateButtons(bool force = false) =>
        repositionButton.Offer(ARModeController.instance is { CanReposition: true }, force);
}
