namespace Orvalis.Menus;

/// <summary>Builds grids and rows for any subclass of their elements, and finds container and item templates by name.</summary>
public static class ContainerTemplates
{
    public const string GridName = "AssetContainerElement";
    public const string RowName = "SingleRowAssetContainerElement";

    private const float TabletMargin = 64;

    private static readonly TextStyle TitleStyle = TextStyle.Heading.OneLine;

    private static string Folder => UniversalAppMaster.IsIPad() ? "iPad" : "iPhone";

    /// <summary>One builder serves both device classes; it asks which one it is building for.</summary>
    public static void Register(string name, Func<SceneObject> builder)
    {
        Templates.Register(PathOf("iPad", name), builder);
        Templates.Register(PathOf("iPhone", name), builder);
    }

    /// <summary>None, with a line in the log, when there is no such template.</summary>
    public static T? Make<T>(string name, SceneObject parent)
        where T : Component
    {
        T? made = Templates.Instantiate(PathOf(Folder, name), parent)?.Get<T>();
        if (made is null)
        {
            Log.Once(LogLevel.Error, $"{PathOf(Folder, name)} was not found!");
        }

        return made;
    }

    /// <summary>A phone has so few cells in a line that its margins take their share of the spare room.</summary>
    public static float SideMargin(float listWidth)
    {
        if (UniversalAppMaster.IsIPad())
        {
            return TabletMargin;
        }

        float cell = ThumbGridAssetContainer.CellSize.X, stride = cell + Space.Large;
        float perLine = Math.Max(1, MathF.Floor((listWidth - 2 * Space.Medium) / stride));
        float even = (listWidth - perLine * cell) / (perLine + 1), widest = (listWidth - perLine * stride) / 2;
        return MathF.Floor(Math.Max(0, Math.Min(even, widest)));
    }

    /// <summary>Title, cells in a grid, and the buttons that show more and less of them.</summary>
    public static SceneObject Grid<T>()
        where T : AssetContainerElement, new()
    {
        var element = new T();
        SceneObject block = Frame(element, GridName);
        element.contentParent = block.Box("Cells");
        element.contentParent.Add<Mask>();
        element.layoutGroup = element.contentParent.Add<GridLayout>();
        element.expandButton = FootButton(block, "Show More", "label_show_more", element);
        element.showLessButton = FootButton(block, "Show Less", "label_show_less", element);
        return block.Add(element).Owner;
    }

    /// <summary>Title, and cells in a line that scrolls sideways.</summary>
    public static SceneObject Row<T>()
        where T : SingleRowAssetContainerElement, new()
    {
        var element = new T();
        SceneObject block = Frame(element, RowName);
        ScrollView line = element.m_scrollRect = block.ScrollList("Cells", axis: Axis.Horizontal);

        // The row places its cells itself, since most of them may not have been made yet.
        line.Content.Owner.Require<RowLayout>().Enabled = line.Content.Owner.Require<ContentFitter>().Enabled = false;
        line.Owner.FindChild("Scrollbar")!.Rect.AnchoredPosition = new Vector2(0, -Space.Medium);
        line.ValueChanged += element.UI_OnScrollPositionChanged;
        element.contentParent = line.Owner;
        return block.Add(element).Owner;
    }

    /// <summary>
    /// A container with nothing but its title bar. Give the element its <c>contentParent</c>, then add it to the answer.
    /// </summary>
    public static SceneObject Frame(AssetContainerElement element, string name)
    {
        SceneObject block = LayoutBlocks.Box(null, name).AlongTop(0);
        element.topArea = block.Row("Top Area", Space.Medium).AlongTop(UniversalAppMaster.IsIPad() ? 104 : 88);
        element.title = element.topArea.Words("Title", TitleStyle).Grow();
        element.editButton = element.topArea.IconButton("Edit", "options", Sizes.SmallIcon).OnClick(element.UI_EditButton).Owner;
        element.editButton.SetActive(false);
        return block;
    }

    /// <summary>A button across the foot, which calls <see cref="AssetContainerElement.ExpandButton"/>.</summary>
    public static SceneObject FootButton(SceneObject block, string name, string textID, AssetContainerElement element)
    {
        ButtonLook look = ButtonLook.Plain with { Fill = Tone.PanelSpecial, Ink = Tone.Emphasis };
        SceneObject button = block.TextButton(name, textID, look: look).Rounded(0).OnClick(element.ExpandButton).Owner;
        button.AlongBottom(Sizes.HeaderHeight).SetActive(false);
        return button;
    }

    private static string PathOf(string device, string name) => $"universal_assets/prefabs/{device}/{name}";
}
