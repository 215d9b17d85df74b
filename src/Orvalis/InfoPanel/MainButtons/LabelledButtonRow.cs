namespace Orvalis.InfoPanel;

/// <summary>
/// Shares a row's width among tool buttons: equally, as far as their labels allow. Where the labels do not all fit at
/// their full size, the icons stand alone.
/// </summary>
public sealed class LabelledButtonRow : Component
{
    /// <summary>Without the row's padding.</summary>
    public required float Width { get; init; }

    /// <summary>Of a button that does not have to fill the row.</summary>
    public required float LoneWidth { get; init; }

    public required bool MayShowLabels { get; init; }

    public required IReadOnlyList<AnimatedButton> Buttons { get; init; }

    /// <summary>To be called after buttons have been shown or hidden, or their labels have changed.</summary>
    public void Arrange(bool fillsRow)
    {
        List<AnimatedButton> shown = [.. Buttons.Where(button => button.Owner.IsActive).OrderByDescending(LabelledWidth)];
        float room = fillsRow ? Width - (shown.Count - 1) * Owner.Require<RowLayout>().Spacing : shown.Count * LoneWidth;
        bool showsLabels = MayShowLabels && shown.Sum(LabelledWidth) <= room;

        // The widest take what they need first, which leaves the others equal shares of the rest.
        foreach ((int index, AnimatedButton button) in shown.Index())
        {
            float width = Math.Max(room / (shown.Count - index), showsLabels ? LabelledWidth(button) : 0);
            button.Sized(width).text!.Owner.SetActive(showsLabels);
            room -= width;
        }
    }

    private static float LabelledWidth(AnimatedButton button) =>
        MathF.Ceiling(Math.Max(button.text!.PreferredWidth, Sizes.Icon)) + 2 * Space.Tight;
}
