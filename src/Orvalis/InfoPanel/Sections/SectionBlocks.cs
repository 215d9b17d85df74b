namespace Orvalis.InfoPanel;

/// <summary>The building blocks of a section's template.</summary>
public static class SectionBlocks
{
    /// <summary>Of a row of lesser buttons, with its upper line.</summary>
    public const float SlimHeight = 74;

    /// <summary>The top of a section's template; add the section's component to it last.</summary>
    /// <param name="desiredHeight">Its height when it is open.</param>
    public static SceneObject Section(float desiredHeight = 0) =>
        LayoutBlocks.Box(null, "Section").Add(new InfoBoxSectionData { desiredHeight = desiredHeight }).Owner;

    /// <summary>
    /// A column that hangs from the section's top at its own height, so that opening uncovers it rather than squeezes it.
    /// </summary>
    public static SceneObject SectionContent(this SceneObject section, string name = "Content")
    {
        SceneObject content = section.Column(name).FitHeight();
        content.Rect.Place(Vector2.UnitY, Vector2.Zero, Vector2.Zero);
        content.Rect.AnchorMax = Vector2.One;
        content.Rect.SizeOffset = Vector2.Zero;
        return content;
    }

    /// <summary>A section's upper line and, below it, a row for cells.</summary>
    public static SceneObject CellRow(this SceneObject section, float height)
    {
        SceneObject content = section.SectionContent();
        content.Divider();
        return content.FilledRow("Cells").Sized(height: height - Sizes.Line);
    }

    /// <summary>A section's upper line and, below it, a list that fills the rest.</summary>
    public static ScrollView SectionList(this SceneObject section)
    {
        section.SectionContent("Top Line").Divider();
        ScrollView list = section.ScrollList<SectionScrollView>("Scroll View");
        list.Rect.Stretch(top: Sizes.Line);
        return list;
    }

    /// <summary>A list that may not scroll does not give under a drag either.</summary>
    public static void AllowScrolling(this ScrollView list, bool isAllowed) =>
        (list.Vertical, list.Movement) = (isAllowed, isAllowed ? ScrollMovement.Elastic : ScrollMovement.Clamped);

    /// <summary>A button that fills its share of a row. On the phone its label is smaller and may take two lines.</summary>
    public static AnimatedButton Cell(this SceneObject row, string name, string? textID, string icon, ButtonLook? look = null)
    {
        bool isPhone = UniversalAppMaster.IsIPhone();
        if (row.Children.Count > 0)
        {
            row.Divider();
        }

        TextStyle style = isPhone ? TextStyle.Caption with { Wraps = true } : new TextStyle(TextStyle.Body.Size).OneLine;
        AnimatedButton button = row.TextButton(name, textID, icon, look, style).Rounded(0).Grow();
        button.text!.Overflow = TextOverflow.Shrink;
        RowLayout layout = button.Owner.Require<RowLayout>();
        (layout.Padding, layout.Spacing) = (new Edges(Space.Tight, 0), Space.Tight);
        return button;
    }
}
