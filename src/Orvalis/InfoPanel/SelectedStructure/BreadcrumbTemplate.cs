namespace Orvalis.InfoPanel;

/// <summary>The look of one row of the breadcrumb.</summary>
public static class BreadcrumbTemplate
{
    private const float ArrowSize = 26;

    public static SceneObject Build()
    {
        SceneObject row = LayoutBlocks.Box(null, "Breadcrumb Row");
        Image arrow = row.Icon<Image>("caret_right", ArrowSize, "Arrow");
        arrow.Rect.Place(new Vector2(0, 0.5f), new Vector2(SelectedObjectInfoTemplate.TextLeft, 0), new Vector2(ArrowSize));
        Text name = row.Text<Text>("Text", new TextStyle(TextStyle.Body.Size), null);
        AnimatedButton button = row.MakeButton(icon: arrow, label: name).Rounded(0);

        BreadcrumbObject breadcrumb = row.Add(new BreadcrumbObject
        {
            arrow = arrow,
            breadcrumbButton = button,
            text = name,
            desiredHeightData = row.Add(new InfoBoxSectionData { desiredHeight = Sizes.Pressable }),
        });
        button.OnClick(breadcrumb.ButtonPress);
        return row;
    }
}
