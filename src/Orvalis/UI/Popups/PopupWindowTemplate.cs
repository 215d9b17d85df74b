/*
 * Builds the object tree of one popup window and hands its parts to a PopupWindow component on the
 * root. Under the root come backdrop, sheet and shield, in that order, and the sheet stacks title
 * bar, scrolling list, footnote and bottom bar. The component is added last because its required
 * members are those finished parts.
 */
namespace Orvalis.UI;

/// <summary>Builds an empty popup window. Its sheet is white in every theme.</summary>
public static class PopupWindowTemplate
{
    /// <summary>
    /// Shared by list and footnote, so the small text lines up with the elements above it.
    /// </summary>
    private const float SideMargin = Space.Wide + Space.Tight;

    public static SceneObject Build()
    {
        SceneObject root = new SceneObject("PopupWindow").Rect.Stretch().Owner;
        SceneObject backdrop = root.Box("Background").Rect.Stretch().Owner;

        SceneObject sheet = root.Column("Window").Sized(width: Sizes.PopupWidth);
        sheet.Sheet();
        sheet.Add<PopupSheetFitter>();
        sheet.Add<FormGround>();

        SceneObject topBar = sheet.Box("Top Bar");
        Text title = topBar.PopupLabel("Title", TextStyle.Heading.Centred);
        topBar.Add(new TextStrip(title, new Edges(Space.Wide, Space.Medium), Sizes.RowHeight, mostLines: 3));
        EdgeLine(topBar, "Line", Vector2.Zero, Vector2.UnitX);

        // The margins scroll with the elements, which leaves the bar at the sheet's edge and focus rings uncut.
        ScrollView list = sheet.ScrollList("Scroll View", padding: new Edges(SideMargin, Space.Large));
        Scrollbar bar = list.Owner.GetInChildren<Scrollbar>(includeInactive: true)!;
        bar.Handle.Owner.Require<KestruneImageCS>().Toned("popup_inputfield_border");

        SceneObject footnote = sheet.Box("Bottom Text");
        KestruneTextCS footnoteText = footnote.PopupLabel("Text", PopupTexts.Small, PopupTexts.QuietColorID);
        footnote.Add(new TextStrip(footnoteText, new Edges(SideMargin, Space.Small), 0, mostLines: 2));
        // PopupWindow finds this line by its name and shows it while the list overflows; under
        // another name it would no longer be switched, and no error would tell.
        EdgeLine(footnote, "UpperLine", Vector2.UnitY, Vector2.One);
        footnote.SetActive(false);

        SceneObject bottomBar = sheet.Column("Bottom Bar");
        SceneObject row = bottomBar.FilledRow("Bottom Row");
        row.Add(new ColumnLayout { ExpandsWidth = true, Enabled = false });

        // Comes after the sheet to lie over it and the backdrop. Its image is clear but still
        // takes the pointer while PopupWindow has it switched on.
        SceneObject shield = root.Box("Shield").Rect.Stretch().Owner;
        shield.Add(new Image { Color = Color.Clear });

        root.Add(new PopupWindow
        {
            shield = shield,
            backgroundImage = backdrop.Add(new KestruneImageCS { colorID = "white_zero" }),
            backgroundButton = backdrop.Add(new PopupBackdrop { Interactable = false }),
            veil = backdrop.Add<CanvasGroup>(),
            windowObj = sheet,
            topBar = topBar,
            topBarUITitleText = title.Owner.Require<UITextCS>(),
            scrollViewScrollRect = list,
            scrollBar = bar,
            displayBox = list.Content.Owner.Column("Display Box"),
            midBottomText = footnoteText,
            bottomBar = bottomBar,
            bottomBarBottomRow = row,
        });
        return root;
    }

    /// <summary>A line just inside one edge of an object, between two of its corners. It takes no room.</summary>
    internal static KestruneImageCS EdgeLine(SceneObject parent, string name, Vector2 from, Vector2 to, float width = Sizes.Line)
    {
        // From (0, 0) to (1, 0) the size is (0, 1) * width: nothing added along the edge, which
        // the anchors span, and the line's thickness across it.
        CanvasRect line = parent.Box(name).Free().Place(from, Vector2.Zero, (Vector2.One - (to - from)) * width);
        line.AnchorMax = to;
        KestruneImageCS image = line.Owner.Fill("popup_top");
        image.CatchesPointer = false;
        return image;
    }
}
