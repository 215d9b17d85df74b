namespace Orvalis.Overlays;

/// <summary>The look of labels and their lines, and the layer that holds them.</summary>
public static class StructureTagTemplate
{
    public const string LayerPath = "universal_assets/prefabs/CanvasPrefabs/Shared/StructureTags";

    public const float LeastWidth = 240;

    /// <summary>Longer names take a second line, unless the user has made the label wider.</summary>
    public const float GreatestWidth = 760;

    /// <summary>Half of an upright phone, so that it can lie beside its structure.</summary>
    public const float GreatestWidthOnPhone = 420;

    public const float Margin = Space.Medium;

    private const float CloseIconSize = 26;
    private const float LineWidth = 3, HaloWidth = 2, DotSize = 13;

    public static SceneObject Layer()
    {
        SceneObject layer = LayoutBlocks.Box(null, "Structure Tags").Rect.Stretch().Owner;

        // The lines glide with the body, so they get a canvas that does not snap. The cards stand still and stay crisp.
        CanvasRoot lines = new SceneObject("Leader Lines", layer).Add(new CanvasRoot { SortOrder = -1, SnapsToPixels = false });
        return layer.Add(new StructureTagManager { tagParent = layer.Box("Tags").Rect.Stretch().Owner, TagCanvas = lines }).Owner;
    }

    public static SceneObject Tag()
    {
        SceneObject card = LayoutBlocks.Box(null, "Structure Tag").Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero).Owner;
        SceneObject close = card.Row("Close Button", alignment: Alignment.MiddleCenter);
        close.Rect.Size = new Vector2(Sizes.Pressable);
        close.Add(new Image { Color = Color.Clear });
        StructureTag tag = card.Add(new StructureTag
        {
            backgroundImage = card.Add(new Image { Radii = Sizes.ButtonRadius }),
            Outline = card.Add(new Image
            {
                Radii = Sizes.ButtonRadius,
                IsOutline = true,
                BorderWidth = Sizes.Line,
                Tint = Color.White.WithAlpha(0.4f),
            }),
            title = Line(card, "Title", new TextStyle(TextStyle.Body.Size, TextStyle.SemiBold)),
            subtitle = Line(card, "Subtitle", TextStyle.Latin with { Size = 24 }),
            closeButton = close.Rect,
            closeButtonImage = close.Icon<Image>("close", CloseIconSize),
        });
        close.Add(new Button { Colors = ColorBlock.Untinted, SelectsOnPress = false }).Clicked += tag.CloseButton;
        return card;
    }

    public static SceneObject LeaderLine()
    {
        SceneObject line = LayoutBlocks.Box(null, "Leader Line").Rect.Stretch().Owner;
        CanvasRect[] parts =
        [
            Part(line, "Angled Line", 0, LineWidth), Part(line, "Horizontal Line", 0, LineWidth),
            Part(line, "Target Point", 0.5f, DotSize),
        ];
        return line.Add(new TagLeaderLine
        {
            angledLine = parts[0],
            horizontalLine = parts[1],
            targetPoint = parts[2],
            WhiteLayers = [.. parts.Select(part => Layer(part, "White", part == parts[2] ? HaloWidth : 0, HaloWidth))],
            BlackLayers = [.. parts.Select(part => Layer(part, "Black", 0, 0))],
        }).Owner;

        Image Layer(CanvasRect part, string name, float along, float across) =>
            part.Owner.Box(name).Rect.Stretch(-along, -across, -along, -across).Owner
                .Add(new Image { Radii = part == parts[2] ? CornerRadii.Full : 0, CatchesPointer = false });
    }

    private static Text Line(SceneObject card, string name, TextStyle style)
    {
        Text text = card.Text<Text>(name, style with { FollowsFontSize = true }, null);
        text.RichText = false;
        return text;
    }

    private static CanvasRect Part(SceneObject line, string name, float pivotX, float size)
    {
        CanvasRect part = line.Box(name).Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(size));
        part.Pivot = new Vector2(pivotX, 0.5f);
        return part;
    }
}
