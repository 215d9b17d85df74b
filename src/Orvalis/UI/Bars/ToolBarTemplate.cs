using Orvalis.Menus;

namespace Orvalis.UI;

/// <summary>Builds the tablet's tool bar: the tools in the middle, the settings apart at the right end.</summary>
public static class ToolBarTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/iPadCanvas/Tool Bar";

    private const float ButtonHeight = 100;

    public static SceneObject Build()
    {
        var bar = new SceneObject("Tool Bar");
        bar.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(0, Sizes.ToolBarHeight)).AnchorMax = Vector2.UnitX;
        bar.Fill(Tone.Bar);
        AlongTop(bar.Box("Line"), Sizes.Line).Fill(Tone.Line);

        // Hung from the top, the buttons stay clear of an unsafe strip that makes the bar higher.
        SceneObject strip = bar.Row("Strip", padding: new Edges(Space.Small, Sizes.Line, Space.Small, 0));
        AlongTop(strip, Sizes.ToolBarHeight);
        SceneObject lead = strip.Box("Lead");
        SceneObject tools = strip.Row("Tools", Space.Hair);
        SceneObject end = strip.Row("End", Space.Small, alignment: Alignment.MiddleRight).Grow();
        AddSettings(end);
        lead.Add(new Counterweight(tools.Rect, end.Rect));

        bar.Add(new UIBarManager
        {
            favoritesToggle = Tool(tools, "Save View", "favorite", "save_view"),
            dissectToggle = Tool(tools, "Dissect", "dissect", "label_dissect").AsSwitch(),
            multiSelectToggle = Tool(tools, "Multi Select", "multi_select", "label_multiselect").AsSwitch(),
            searchToggle = Tool(tools, "Find", "anatomy_search", "label_find").AsSwitch(),
            shareToggle = Tool(tools, "Share", "share", "share"),
            saveToPhotosButton = Tool(tools, "Share Options", "share", "share").Owner,
            drawToggle = Tool(tools, "Draw", "draw", "draw").AsSwitch(),
            notepadToggle = Tool(tools, "Add Note", "add_note", "label_add_note"),
        });
        return bar;
    }

    /// <summary>Here only until there is a top bar to hold it.</summary>
    [Placeholder]
    private static void AddSettings(SceneObject end)
    {
        end.Divider().Sized(height: Sizes.Pressable);
        Tool(end, "Settings", "settings", "label_settings")
            .OnClick(() => OrvalisContentDrivenListManager.instance.OpenSettingsWindow());
    }

    private static SceneObject AlongTop(SceneObject part, float height)
    {
        part.Rect.Place(Vector2.UnitY, Vector2.Zero, new Vector2(0, height)).AnchorMax = Vector2.One;
        return part;
    }

    private static AnimatedButton Tool(SceneObject row, string name, string icon, string textID)
    {
        AnimatedButton button = row.ToolButton(name, icon, textID).Sized(height: ButtonHeight);
        button.Owner.Require<LayoutElement>().MinWidth = Sizes.ToolButtonWidth;
        button.Owner.Require<ColumnLayout>().Padding = new Edges(Space.Small, Space.Tight);
        return button;
    }
}
