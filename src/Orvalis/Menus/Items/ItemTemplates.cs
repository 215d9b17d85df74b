/*
 * Builds in code the scene objects of a thumbnail cell and stores the parts it makes in the fields
 * of the cell's content element. Thumb lays root, body and picture frame, passes them to the
 * private helpers, and adds the element to the root last, when those fields are filled. The body
 * and the badges on the picture start switched off, so a new cell shows nothing until other code
 * turns its parts on. TourStopCell starts from Thumb and lays one more badge on the picture's
 * frame.
 */
namespace Orvalis.Menus;

/// <summary>Builds the cell of a thumbnail: a square picture with its badges, and a title below.</summary>
public static class ItemTemplates
{
    public const string Thumbnail = "ThumbContentElement";
    public const string TourStop = "TourCreationContentElement";

    private const float BadgeSize = 52;
    private const float BadgeIcon = 32;
    private const int LeastTitleSize = 20;

    private static readonly Tone Tile = new("white", "content_box_bg_special_2");
    private static readonly Tone BadgeTone = "info_box_dark_grey";

    /// <summary>The picture's frame, on which a subclass may lay more, is the parent of the cell's image.</summary>
    public static SceneObject Thumb<T>()
        where T : AssetContainerContentElement, new()
    {
        var cell = new T();
        Vector2 size = ThumbGridAssetContainer.CellSize;
        SceneObject root = LayoutBlocks.Box(null, Thumbnail).Rect.Place(Vector2.UnitY, Vector2.Zero, size).Owner;
        SceneObject body = root.Box("Button").Rect.Stretch().Owner;
        // The strip is as high as the cell is wide, which makes the picture square and leaves
        // size.Y - size.X below it for the title.
        SceneObject frame = body.Box("Picture").AlongTop(size.X);
        frame.Fill(Tile, Sizes.PanelRadius).CatchesPointer = false;
        AddPicture(cell, frame);
        AddTitle(cell, body, size);
        AddBadges(cell, frame);

        // It shows nothing, but its CatchesPointer is not turned off as it is on the frame and the
        // outline, so the whole body, title included, can be pressed.
        body.Add(new Image { Color = Color.Clear, Radii = Sizes.PanelRadius });
        cell.button = body.Add(new Button { Colors = ColorBlock.Untinted, SelectsOnPress = false });
        var outline = new Image { IsOutline = true, Radii = Sizes.PanelRadius, CatchesPointer = false };
        // ThumbnailOutline requires a Selectable on its own object as soon as it is attached, so
        // the button must be on the body before this line.
        body.Add(new ThumbnailOutline(frame.Box("Outline").Rect.Stretch().Owner.Add(outline)));
        body.SetActive(false);
        return root.Add(cell).Owner;
    }

    public static SceneObject TourStopCell()
    {
        SceneObject root = Thumb<TourCreationContentElement>();
        var cell = root.Require<TourCreationContentElement>();
        // The image's parent is the picture's frame. The number takes the top right corner, where
        // the edit button also sits; TourCreationContentElement keeps that button off by always
        // passing false to the base.
        SceneObject badge = Badge(cell.image.Owner.Parent!, "Stop", Vector2.One, "iphone_colored_button");
        // SetTourIndex shows and hides the badge as the parent of this text, so the text must stay
        // directly inside it.
        cell.tourIndex = badge.Words("Index", TextStyle.PanelTitle.Centred, "white");
        return root;
    }

    private static void AddPicture(AssetContainerContentElement cell, SceneObject frame)
    {
        var middle = new Vector2(0.5f);
        Image neutral = frame.Icon("tab_atlas", 96, Tone.Line, "Neutral");
        cell.neutralPicture = neutral.Rect.Place(middle, Vector2.Zero, neutral.Rect.Size).Owner;
        // The inset of one line's width leaves the frame's edge visible, and the radius shrinks by
        // as much to keep the corners parallel. The image comes after the neutral icon to lie over
        // it, and starts disabled, so that the icon shows until there is a picture.
        cell.image = frame.Box("Image").Rect.Stretch(Sizes.Line, Sizes.Line, Sizes.Line, Sizes.Line).Owner.Add(new Image
        {
            Radii = Sizes.PanelRadius - Sizes.Line,
            PreservesAspect = true,
            CatchesPointer = false,
            Enabled = false,
        });
    }

    private static void AddTitle(AssetContainerContentElement cell, SceneObject body, Vector2 size)
    {
        // This is the largest size; a long title shrinks from here down to LeastTitleSize.
        var style = new TextStyle(UniversalAppMaster.IsIPad() ? 26 : 24, TextStyle.SemiBold)
        {
            Alignment = Alignment.UpperLeft,
            LineSpacing = 0.9f,
        };
        Text title = cell.title = body.Words("Title", style);

        // In a row the next thumbnail is so near that two titles as wide as their pictures would read as one.
        title.Rect.Stretch(0, size.X + Space.Small, Space.Small, Space.Hair);
        (title.Overflow, title.MinFontSize, title.RichText) = (TextOverflow.Shrink, LeastTitleSize, false);
    }

    private static void AddBadges(AssetContainerContentElement cell, SceneObject frame)
    {
        // The tour, downloadable and downloading badges share the bottom right corner, so two
        // shown at once would cover each other.
        cell.tourIcon = IconBadge(frame, "Tour", "tour", Vector2.UnitX);
        cell.downloadableIconObj = IconBadge(frame, "Downloadable", "download", Vector2.UnitX);
        cell.loadingSpinner = IconBadge(frame, "Loading", "history", new Vector2(0.5f));

        SceneObject downloading = Badge(frame, "Downloading", Vector2.UnitX, BadgeTone);
        cell.downloadingIcon = downloading.Require<Image>();
        Image pie = cell.downloadingIconPie = downloading.Box("Pie").Sized(BadgeIcon, BadgeIcon).Fill("white", CornerRadii.Full);
        (pie.FillMethod, pie.CatchesPointer) = (FillMethod.RadialCounterClockwise, false);

        SceneObject length = Badge(frame, "Length", Vector2.Zero, BadgeTone);
        // The padding and the fitter let this badge grow with its text, in place of the fixed
        // width that Badge gives.
        length.Require<RowLayout>().Padding = new Edges(Space.Medium, 0);
        length.Add(new ContentFitter { Horizontal = Fit.Preferred });
        cell.animationVideoLength = length.Words("Text", TextStyle.Caption, "white");

        // The button is larger than its chip, for a finger.
        SceneObject edit = cell.editButtonParentObj = frame.Box("Edit");
        // The chip within is inset by Space.Small, so it lands as far from the picture's corner as
        // the other badges and has that much pressable room on each side.
        edit.Rect.Place(Vector2.One, Vector2.Zero, new Vector2(BadgeSize + 2 * Space.Small));
        edit.Add(new Image { Color = Color.Clear, Radii = CornerRadii.Full });
        edit.Add(new Button { Colors = ColorBlock.Untinted, SelectsOnPress = false }).Clicked += cell.UI_EditButton;
        edit.Add<FocusRing>();
        edit.Add<HoverTint>();
        // Badges come switched off; the chip is turned on here so that the edit object alone
        // decides whether both show.
        IconBadge(edit, "Chip", "options", Vector2.One).SetActive(true);
        edit.SetActive(false);
    }

    /// <summary>
    /// Climbs from the icon back to its badge, so that callers switch the whole badge and not just
    /// the icon.
    /// </summary>
    private static SceneObject IconBadge(SceneObject frame, string name, string icon, Vector2 corner) =>
        Badge(frame, name, corner, BadgeTone).Icon(icon, BadgeIcon, "white").Owner.Parent!;

    private static SceneObject Badge(SceneObject frame, string name, Vector2 corner, Tone tone)
    {
        SceneObject badge = frame.Row(name, alignment: Alignment.MiddleCenter);
        // The offset points inwards from whichever corner is given: (1, 0) yields (-1, 1) times
        // Space.Small, while the middle, (0.5, 0.5), yields no offset.
        badge.Rect.Place(corner, (Vector2.One - 2 * corner) * Space.Small, new Vector2(BadgeSize));
        badge.Fill(tone, CornerRadii.Full).CatchesPointer = false;
        badge.SetActive(false);
        return badge;
    }
}
