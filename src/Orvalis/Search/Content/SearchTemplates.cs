/*
 * Assembles in code what the content search shows, and registers each builder under the name by
 * which it is asked for. Both screens start from Frame, which lays a bar above an area for
 * results, and get their list from AddList. Groups and rows are built empty here; their element
 * classes and the contents fill, size and place them later. A component joins its root last, when
 * the objects that it refers to exist.
 */
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>Builds the two screens of the content search, and the groups and rows of their results.</summary>
public static class SearchTemplates
{
    public const string ScreenPath = "universal_assets/prefabs/CanvasPrefabs/Shared/SearchScreen";
    public const string StructureScreenPath = "universal_assets/prefabs/CanvasPrefabs/Shared/StructureSearchScreen";
    public const string StructureGroup = "StructureContainerElement";
    public const string StructureRow = "StructureContentElement";
    public const string PictureRow = "SearchRowContainerElement";

    /// <summary>
    /// SearchScreenBase.AddElement picks StructureGroup or PictureRow, and
    /// StructureAssetContainer.ItemTemplate returns StructureRow, so these names must be registered
    /// before results are shown.
    /// </summary>
    public static void Register()
    {
        CanvasScreens.Add(ScreenSlot.ContentSearch, ScreenPath, Screen);
        CanvasScreens.Add(ScreenSlot.ContentSearch, StructureScreenPath, StructureScreen);
        ContainerTemplates.Register(StructureGroup, Group);
        ContainerTemplates.Register(StructureRow, Row);
        ContainerTemplates.Register(PictureRow, ContainerTemplates.Row<SearchRowContainerElement>);
    }

    private static SceneObject Screen()
    {
        (SceneObject root, SceneObject bar, SceneObject results) = Frame("Content Search");
        SearchField field = SearchField.AddTo(bar, UniversalAppMaster.IsIPad() ? "label_search_all_hint" : "label_search");
        AnimatedButton cancel = SearchField.AddCancelButton(bar);
        var screen = new SearchScreen
        {
            searchArea = bar,
            input = field,
            menuLinks = MenuSelector.AddTo(results),
            nothingFound = SearchField.AddNothingFound(results),
        };
        screen.menuLinks.Owner.Rect.Stretch();
        // The list can only be built once the screen exists, and the screen requires the links and
        // the notice, so the list comes after both. Moving it to the front of the children puts it
        // behind them again.
        AddList(screen, results).MoveToFirst();
        cancel.OnClick(screen.CancelButton);
        // OnAttached publishes the screen as its instance, so it is added when list and buttons
        // are complete.
        return root.Add(screen).Owner;
    }

    private static SceneObject StructureScreen()
    {
        (SceneObject root, SceneObject bar, SceneObject results) = Frame("Structure Search");
        AnimatedButton back = bar.IconButton("Back", "back").Sized(SearchField.Height, SearchField.Height);
        Text query = bar.Words("Query", TextStyle.Heading.OneLine).Grow();
        // The query is the user's own typing, so anything in it that looks like markup has to
        // appear as typed.
        query.RichText = false;
        var screen = new StructureSearchScreen { searchArea = bar, searchText = query };
        AddList(screen, results);
        back.OnClick(screen.BackButton);
        return root.Add(screen).Owner;
    }

    private static (SceneObject Root, SceneObject Bar, SceneObject Results) Frame(string name)
    {
        SceneObject root = LayoutBlocks.Column(null, name).Rect.Stretch().Owner;
        root.Fill(Tone.Bar);
        root.Add<FormGround>();
        SceneObject bar = root.Row("Search Area", Space.Medium);
        bar.Fill(ListTones.Row);
        root.Divider();
        return (root, bar, root.Box("Results Area").Grow(1, 1));
    }

    private static SceneObject AddList(AssetViewScreen screen, SceneObject results)
    {
        SceneObject list = screen.BuildList(results).Rect.Stretch().Owner;
        screen.scrollContent.Require<ColumnLayout>().Padding = new Edges(0, 0, 0, Space.Wide);
        return list;
    }

    private static SceneObject Group()
    {
        // Frame and FootButton both take the element, so it is made first, but it joins the block
        // only when contentParent and expandButton are set.
        var element = new StructureContainerElement();
        SceneObject block = ContainerTemplates.Frame(element, StructureGroup);
        SceneObject card = element.contentParent = block.Box("Rows");
        Image paper = card.Fill(ListTones.Row, Sizes.PanelRadius);
        // The outline is a shadow without drop or blur that spreads by the width of a line. Its
        // colour is worked out for one theme, so it must be set again when the theme changes.
        Themed.Follow(card.Add(new Mask { Radii = Sizes.PanelRadius }), theme =>
            paper.Shadow = new Shadow(Tone.Line.ColorFor(theme), Drop: 0, Blur: 0, Spread: Sizes.Line));
        element.expandButton = ContainerTemplates.FootButton(card, "Show More", "show_more_structures", element);
        return block.Add(element).Owner;
    }

    private static SceneObject Row()
    {
        bool isTablet = UniversalAppMaster.IsIPad();
        // This height is only the first one: StructureContainerElement.UpdateContents sets it
        // again from the container's contentHeight when it places the row.
        SceneObject root = LayoutBlocks.Box(null, StructureRow).AlongTop(StructureAssetContainer.RowHeight);
        SceneObject body =
            root.Row("Button", isTablet ? Space.Large : Space.Small, new Edges(isTablet ? Space.Wide : Space.Small, 0));
        body.Rect.Stretch();
        KestruneImageCS shade = body.Layer("Shade", ListTones.Row);
        Button button = body.MakePressable(new Button { SelectsOnPress = false });
        Image icon = body.Icon("skeletal", isTablet ? Sizes.Pressable : Sizes.Icon);
        icon.PreservesAspect = true;

        // A phone is too narrow for both names in one line.
        SceneObject lines = body.Column("Lines").ShareWidth();
        // On a phone the names go straight into the column, which makes three lines with the
        // definition. On a tablet they share a row, which makes two.
        SceneObject names = isTablet ? lines.Row("Names", Space.Medium) : lines;
        var small = new TextStyle(isTablet ? 26 : 22) { Wraps = false };
        // The initialisers run from top to bottom and the text calls each add a child, so the
        // order of title, latinText and definitionText is also their order in the row.
        var element = new StructureContentElement
        {
            button = button,
            image = icon,
            background = shade,
            title = names.Words("Title", small with { Size = isTablet ? 30 : 26, Weight = TextStyle.SemiBold }),
            latinText = names.Words("Latin", small with { IsSerifItalic = true }, Tone.Quiet),
            definitionText = SlidingLine(lines, small),
        };
        body.Icon("caret_right", Space.Wide, ListTones.Icon, "Arrow").Owner.SetActive(isTablet);
        // Only the body is hidden, so the root stays active and a new row shows nothing until its
        // body is switched on.
        body.SetActive(false);
        return root.Add(element).Owner;
    }

    /// <summary>
    /// The mask cuts the line off at the edge of the view, and the scroll view moves it beneath.
    /// </summary>
    private static Text SlidingLine(SceneObject parent, TextStyle style)
    {
        SceneObject view = parent.Box("Definition").Add<Mask>().Owner;
        view.Add(new Image { Color = Color.Clear });
        Text line = view.Words("Text", style);
        line.Rect.Place(Vector2.UnitY, Vector2.Zero, Vector2.Zero);
        // The line takes the width of its text and not that of the view; without this there would
        // be nothing to scroll to.
        line.Owner.Add(new ContentFitter { Horizontal = Fit.Preferred, Vertical = Fit.Preferred });
        view.Add(new ContentWish(line.Rect, Axis.Horizontal));
        view.Add(new ScrollView { Content = line.Rect, Horizontal = true, Vertical = false, Movement = ScrollMovement.Clamped });
        return line;
    }
}
