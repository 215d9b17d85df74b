namespace Orvalis.Menus;

/// <summary>A titled block of items as plain arithmetic: how many cells fit in a line, how many show, how high it is.</summary>
/// <param name="title">A text key.</param>
public class AssetContainer(List<AssetContainerContent> contents, string title)
{
    public string title { get; set; } = title;

    public List<AssetContainerContent> contents { get; set; } = contents;

    public AssetContainerElement? element { get; set; }

    /// <summary>Of the collapsed block.</summary>
    public float minHeight { get; set; } = UniversalAppMaster.IsIPad() ? 380 : 316;

    public float topPadding { get; set; }

    public float verticalSpacing { get; set; }

    /// <summary>0 for rows that take the whole width.</summary>
    public float contentWidth { get; set; }

    public float contentHeight { get; set; }

    public float minimumSpacing { get; set; } = 20;

    /// <summary>The name of the template from which its cells are made; see <see cref="ContainerTemplates.Register"/>.</summary>
    public virtual string ItemTemplate => ItemTemplates.Thumbnail;

    public virtual float GetIndividualWidth(bool withSpacing = true) => contentWidth + (withSpacing ? minimumSpacing : 0);

    public virtual float GetIndividualHeight(bool withSpacing = true) => contentHeight + (withSpacing ? verticalSpacing : 0);

    public virtual float GetTotalHeight(bool expanded, float drawWidth)
    {
        if (!expanded || contents.Count == 0)
        {
            return minHeight;
        }

        float lines = MathF.Ceiling((float)contents.Count / GetMaxPerRow(drawWidth));
        return lines * GetIndividualHeight() + topPadding - verticalSpacing;
    }

    /// <summary>At least one, however narrow the window.</summary>
    public virtual int GetMaxPerRow(float drawWidth) =>
        contentWidth == 0 ? 1 : Math.Max(1, (int)(drawWidth / GetIndividualWidth()));

    /// <summary>Cells spread to both edges.</summary>
    public virtual float GetHorizontalSpacing(float drawWidth) =>
        GetMaxPerRow(drawWidth) is > 1 and var perLine ? (drawWidth - contentWidth * perLine) / (perLine - 1) : 0;

    public virtual int GetMaxToShowFloored(bool expanded, float drawWidth) => GetMaxToShow(expanded, drawWidth);

    public virtual int GetMaxToShow(bool expanded, float drawWidth) =>
        expanded ? contents.Count : Math.Min(contents.Count, GetMaxPerRow(drawWidth));

    /// <summary>Takes the heights that the chosen text size asks for, before a layout.</summary>
    public virtual void FollowTextSize()
    {
    }

    public virtual void UpdateLayout(LayoutGroup? layoutGroup, float drawWidth)
    {
        if (layoutGroup is GridLayout grid)
        {
            grid.Spacing = new Vector2(GetHorizontalSpacing(drawWidth), verticalSpacing);
            grid.Padding = grid.Padding with { Top = MathF.Floor(topPadding) };
            grid.CellSize = new Vector2(contentWidth, contentHeight);
            (grid.Constraint, grid.ConstraintCount) = (GridConstraint.FixedColumnCount, GetMaxPerRow(drawWidth));
        }
    }

    /// <summary>All positions count downwards from the top of the host's list.</summary>
    public virtual bool WithinBounds(float topPos, float bottomPos, float currPos, float elementHeight) =>
        topPos <= currPos + elementHeight && bottomPos >= currPos;
}
