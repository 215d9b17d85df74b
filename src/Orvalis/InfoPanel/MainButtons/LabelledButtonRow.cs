namespace Orvalis.InfoPanel;

/// <summary>
/// Shares a row's width among tool buttons: equally, as far as their labels allow. Labels are as near to the user's
/// text size as there is room for; where they do not all fit even at their own, the icons stand alone.
/// </summary>
public sealed class LabelledButtonRow : Component
{
    /// <summary>Of a button that does not have to fill the row.</summary>
    public required float LoneWidth { get; init; }

    public required bool MayShowLabels { get; init; }

    public required IReadOnlyList<AnimatedButton> Buttons { get; init; }

    private static float Width => InfoBox.SectionWidth - 2 * Space.Tight;

    /// <summary>To be called after buttons have been shown or hidden, or their labels have changed.</summary>
    public void Arrange(bool fillsRow)
    {
        List<AnimatedButton> shown = [.. Buttons.Where(button => button.Owner.IsActive)];
        float room = fillsRow ? Width - (shown.Count - 1) * Owner.Require<RowLayout>().Spacing : shown.Count * LoneWidth;
        float margin = 0;
        int ownSize = TextStyle.Caption.Size;
        for (int size = UniversalAppMaster.GetAppSettingScaledFontSize(ownSize); size >= ownSize && margin < Space.Hair; size--)
        {
            shown.ForEach(button => button.text!.FontSize = size);
            margin = Math.Min(Space.Tight, (room - shown.Sum(ContentWidth)) / (2 * shown.Count));
        }

        bool showsLabels = MayShowLabels && margin >= Space.Hair;
        shown = [.. shown.OrderByDescending(ContentWidth)];

        // The widest take what they need first, which leaves the others equal shares of the rest.
        foreach ((int index, AnimatedButton button) in shown.Index())
        {
            float width = Math.Max(room / (shown.Count - index), showsLabels ? ContentWidth(button) + 2 * margin : 0);
            button.Sized(width).text!.Owner.SetActive(showsLabels);
            room -= width;
        }
    }

    private static float ContentWidth(AnimatedButton button) => MathF.Ceiling(Math.Max(button.text!.PreferredWidth, Sizes.Icon));
}
