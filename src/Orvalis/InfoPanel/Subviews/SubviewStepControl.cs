/*
 * Builds a row of two arrows with a progress text between them, to which a subclass may add cells.
 * An arrow launches the neighbouring subview of the tracked view, wrapping at the ends, and then
 * refreshes the text. The base class also has the text refreshed once it has chosen the view to
 * track, and switches the buttons off while a cross section is animating.
 */
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>A section that steps through subviews in their order, round and round, and says where it stands.</summary>
public abstract class SubviewStepControl<T> : SubviewControl<T>
    where T : SubviewStepControl<T>
{
    private const float ArrowWidth = 120;

    public AnimatedButton previousButton { get; private set; } = null!;

    public AnimatedButton nextButton { get; private set; } = null!;

    public Text progressText { get; private set; } = null!;

    public void UI_PreviousStep()
    {
        ViewManager.instance.LaunchPreviousSubview(activeQuickview, wrap: true);
        UpdateText();
    }

    public void UI_NextStep()
    {
        ViewManager.instance.LaunchNextSubview(activeQuickview, wrap: true);
        UpdateText();
    }

    public void UpdateText()
    {
        // With no tracked view or no subviews the previous text stays.
        if (activeQuickview is { } view && view.GetSubviews() is { Count: > 0 } steps)
        {
            // The index starts at zero, so index 2 of 8 reads 3/8.
            progressText.Value = $"{Numbers.Format(view.currentSubviewIndex + 1)}/{Numbers.Format(steps.Count)}";
        }
    }

    public override void DisableButtons() => SetButtonsUsable(false);

    public override void EnableButtons() => SetButtonsUsable(true);

    protected override void UpdateFromStateChange() => UpdateText();

    /// <returns>The row, for further cells.</returns>
    protected SceneObject BuildRow()
    {
        // The row's height is fixed, so it is set once here and not on each update.
        desiredHeightData.desiredHeight = Sizes.RowHeight;
        SceneObject row = Owner.CellRow(Sizes.RowHeight);
        previousButton = Arrow("Previous", "back").OnClick(UI_PreviousStep);
        progressText = row.Words("Progress", TextStyle.PanelTitle.Centred, Tone.Ink).Sized(width: Sizes.RowHeight).Grow();
        nextButton = Arrow("Next", "forward").OnClick(UI_NextStep);
        return row;

        AnimatedButton Arrow(string name, string icon) => row.IconButton(name, icon, Sizes.Icon, ButtonLook.Special)
            .Rounded(0).Sized(UniversalAppMaster.IsIPhone() ? Sizes.RowHeight : ArrowWidth, Sizes.RowHeight - Sizes.Line);
    }

    /// <summary>
    /// Searching the children also reaches cells that a subclass has added, such as the flip
    /// button.
    /// </summary>
    private void SetButtonsUsable(bool isUsable) =>
        Owner.GetAllInChildren<AnimatedButton>().ForEach(button => button.Offer(isUsable));
}
