/*
 * Warns through the popup manager that too many structures are chosen, offering the Ok answer
 * without its colour.
 */
namespace Orvalis.Overlays;

/// <summary>The popups of the muscle pins.</summary>
public static class PinPopups
{
    public static void OpenStructureLimitPopupForPins(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.TooManyStructuresWarning, "popup_muscles_ios_too_many_muscles",
            "popup_muscles_ios_too_many_muscles_description", PopupAnswer.Ok with { IsColoured = false });
}
