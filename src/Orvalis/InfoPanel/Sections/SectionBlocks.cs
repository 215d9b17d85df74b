namespace Orvalis.InfoPanel;

/// <summary>The building blocks of a section's template.</summary>
public static class SectionBlocks
{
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
}
