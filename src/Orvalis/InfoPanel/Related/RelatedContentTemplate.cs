/*
 * Lays out the header row, the strip below it and the single thumbnail cell, and hands the parts
 * that change later to the components as required properties. RelatedContentControl has Thumbnail
 * instantiated when its pool has no spare. The heights of strip, cell and title all come from the
 * constants here, so they change together.
 */
namespace Orvalis.InfoPanel;

/// <summary>Builds the two sections of the related content, and their pictures.</summary>
public static class RelatedContentTemplate
{
    /// <summary>
    /// The picture's fixed height and the cell's least width, from which SetTitle widens it.
    /// </summary>
    internal const float PictureSize = 122;

    private const float TitleHeight = 78;
    /// <summary>
    /// Picture and title take 122 + 78 = 200, with a Hair between them; the Large is left free
    /// below the cell.
    /// </summary>
    private const float StripHeight = PictureSize + Space.Hair + TitleHeight + Space.Large;

    public static SceneObject Header()
    {
        SceneObject section = SectionBlocks.Section(Sizes.Pressable + Sizes.Line);
        SceneObject content = section.SectionContent();
        content.Divider();
        AnimatedButton button = content.TextButton(
            "Related Button", "label_related_content", "related_content",
            style: TextStyle.PanelTitle, alignment: Alignment.MiddleLeft);
        button.Rounded(0).Sized(height: Sizes.Pressable).text!.Grow();
        SceneObject caret = button.Owner.Icon("caret_down", Space.Wide, name: "Caret").Owner;
        return section.Add(new RelatedContentButton { button = button, caret = caret }).Owner;
    }

    public static SceneObject Strip()
    {
        SceneObject section = SectionBlocks.Section(StripHeight);
        ScrollView list = section.SectionContent().ScrollList("Thumbnails", axis: Axis.Horizontal).Sized(0, StripHeight).Grow();
        // LoadThumbnails places the cells and sets the content's width itself; an active layout
        // would compete with it.
        list.Content.Owner.Require<RowLayout>().Enabled = list.Content.Owner.Require<ContentFitter>().Enabled = false;
        return section.Add(new RelatedContentControl { scrollRect = list }).Owner;
    }

    public static SceneObject Thumbnail()
    {
        SceneObject cell = LayoutBlocks.Box(null, "Related View");
        cell.Rect.Place(Vector2.UnitY, Vector2.Zero, new Vector2(PictureSize, StripHeight - Space.Large));
        cell.Add(new Image { Color = Color.Clear, Radii = Sizes.ButtonRadius });
        SceneObject frame = cell.Box("Picture").AlongTop(PictureSize);
        frame.Fill(Tone.Header, Sizes.ButtonRadius);
        // SetTitle makes the picture a square as wide as the cell. At a width of 160 this mask
        // cuts off 38, half above and half below.
        frame.Add(new Mask { Radii = Sizes.ButtonRadius });
        Image picture = frame.Box("Thumbnail").Add<Image>();
        Button button = cell.MakePressable(new Button { SelectsOnPress = false }, Sizes.ButtonRadius);

        Text title = cell.Words("Title", new TextStyle(22) { Alignment = Alignment.UpperLeft, LineSpacing = 0.85f });
        title.Rect.Stretch(top: PictureSize + Space.Hair);
        // Takes effect when a name is still too tall at its own size in the width that SetTitle
        // chose.
        title.Overflow = TextOverflow.Shrink;

        // Both badges lie in the same corner, as UpdateStyle shows at most one of them.
        SceneObject toFetch = Badge(frame, "Downloadable"), fetching = Badge(frame, "Downloading");
        toFetch.Icon("download", Space.Wide, "white");
        Image pie = fetching.Box("Pie").Sized(Space.Wide, Space.Wide).Fill("white", CornerRadii.Full);
        pie.FillMethod = FillMethod.RadialCounterClockwise;
        var element = new RelatedContentElement
        {
            thumbnail = picture,
            title = title,
            downloadableImageObj = toFetch,
            downloadingIconObj = fetching,
            downloadingIconPie = pie,
        };
        button.Clicked += element.UI_ButtonPress;
        return cell.Add(element).Owner;
    }

    private static SceneObject Badge(SceneObject frame, string name)
    {
        SceneObject badge = frame.Row(name, alignment: Alignment.MiddleCenter);
        badge.Rect.Place(Vector2.UnitX, new Vector2(-Space.Hair, Space.Hair), new Vector2(Sizes.Icon));
        badge.Fill("info_box_dark_grey", CornerRadii.Full);
        return badge;
    }
}
