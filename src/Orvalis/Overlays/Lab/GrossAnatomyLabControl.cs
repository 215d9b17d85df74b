/*
 * Offers two buttons, supine and prone, that mirror the lab manager's isFlippedUp. A press goes
 * through Lay, which asks the manager to flip and then sets both buttons from the manager's state
 * and not from the press.
 */
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;

namespace Orvalis.Overlays;

/// <summary>The section of the info box that turns the body on the table.</summary>
public sealed class GrossAnatomyLabControl : InfoBoxSection<GrossAnatomyLabControl>
{
    public AnimatedButton supineButton { get; private set; } = null!;

    public AnimatedButton proneButton { get; private set; } = null!;

    private static GrossAnatomyLabManager? Lab => GrossAnatomyLabManager.instance;

    public static SceneObject Template() => SectionBlocks.Section(Sizes.RowHeight).Add<GrossAnatomyLabControl>(control =>
    {
        SceneObject row = control.Owner.CellRow(Sizes.RowHeight);
        control.supineButton = row.Cell("Supine", "label_supine", "lab_supine").AsSwitch().OnClick(control.SupineButton);
        control.proneButton = row.Cell("Prone", "label_prone", "lab_prone").AsSwitch().OnClick(control.ProneButton);
    }).Owner;

    public override void DetermineActiveState(bool force = false)
    {
        SetOn(Lab is { inGrossAnatomyLabMode: true } && DrawManager.Instance.IsOff(), force);
        UpdateButtons(force);
    }

    public void SupineButton() => Lay(faceUp: true, "Supine");

    public void ProneButton() => Lay(faceUp: false, "Prone");

    /// <summary>
    /// Without a lab, prone counts as on.
    /// </summary>
    public void UpdateButtons(bool force = false)
    {
        (AnimatedButton on, AnimatedButton off) =
            Lab is { isFlippedUp: true } ? (supineButton, proneButton) : (proneButton, supineButton);
        on.TurnOn(force);
        off.TurnOff(force);
    }

    public IEnumerator UpdateOnceCameraRests()
    {
        // The section's visibility is decided only after the camera has stopped and that frame has
        // ended.
        yield return Wait.While(() => CameraFunctions.instance.animating);
        yield return Wait.EndOfFrame;
        DetermineActiveState();
    }

    private void Lay(bool faceUp, string action)
    {
        // A press for the side already up, or during a turn, flips nothing. Flip changes
        // isFlippedUp before the animation runs, so UpdateButtons below already shows the new
        // side.
        if (Lab is { inGrossAnatomyLabMode: true } lab && lab.isFlippedUp != faceUp
            && TableObject.instance is not { isFlipping: true })
        {
            KestruneAnalyticsWrapper.doEventHit("Gross Anatomy Lab Controls", action);
            lab.Flip(skipAnimation: false);
        }

        UpdateButtons();
    }
}
