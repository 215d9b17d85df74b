/*
 * Lays out a strip with a rule along its top and a centred row of buttons, then hands the buttons
 * to a new UIBarManager. No handlers are attached here; UIBarManager.ListenToButtons connects
 * them. Tool gives the buttons a common height, least width and padding.
 */
namespace Orvalis.UI;

/// <summary>Builds the tablet's tool bar, with the tools in its middle.</summary>
public static class ToolBarTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/iPadCanvas/Tool Bar";

    private const float ButtonHeight = 100;

    public static SceneObject Build()
    {
        var bar = new SceneObject("Tool Bar");
        // Anchored from the left corner to the right one, the bar takes its width from its parent,
        // hence the 0.
        bar.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(0, Sizes.ToolBarHeight)).AnchorMax = Vector2.UnitX;
        bar.Fill(Tone.Bar);
        bar.Box("Line").AlongTop(Sizes.Line).Fill(Tone.Line);

        // Hung from the top, the buttons stay clear of an unsafe strip that makes the bar higher.
        var padding = new Edges(Space.Small, Sizes.Line, Space.Small, 0);
        SceneObject tools = bar.Row("Tools", Space.Hair, padding, Alignment.MiddleCenter).AlongTop(Sizes.ToolBarHeight);

        // Names and labels differ: shareToggle is the Email button, and saveToPhotosButton is the
        // one labelled share. The latter holds the scene object, so UIBarManager asks it for its
        // AnimatedButton.
        bar.Add(new UIBarManager
        {
            favoritesToggle = Tool(tools, "Save View", "favorite", "save_view"),
            dissectToggle = Tool(tools, "Dissect", "dissect", "label_dissect").AsSwitch(),
            multiSelectToggle = Tool(tools, "Multi Select", "multi_select", "label_multiselect").AsSwitch(),
            searchToggle = Tool(tools, "Find", "anatomy_search", "label_find").AsSwitch(),
            shareToggle = Tool(tools, "Email", "email", "label_email"),
            saveToPhotosButton = Tool(tools, "Share", "share", "share").Owner,
            drawToggle = Tool(tools, "Draw", "draw", "draw").AsSwitch(),
            notepadToggle = Tool(tools, "Add Note", "add_note", "label_add_note"),
        });
        return bar;
    }

    private static AnimatedButton Tool(SceneObject row, string name, string icon, string textID)
    {
        AnimatedButton button = row.ToolButton(name, icon, textID).Sized(height: ButtonHeight);
        button.Owner.Require<LayoutElement>().MinWidth = Sizes.ToolButtonWidth;
        button.Owner.Require<ColumnLayout>().Padding = new Edges(Space.Small, Space.Hair);
        return button;
    }
}
