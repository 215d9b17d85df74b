/*
 * Creates the strip, the rule along its edge and the bar component, then fills barStates with an
 * array of buttons for each BarState. Slot makes the buttons as children of the strip and gives
 * them no size; BottomBarIPhone later places them by their index in the array. The longest array
 * sets the pitch for all the sub-bars, so a sixth button in one would narrow the slots of the
 * others. Buttons that other code must reach by name are also stored in a property of the bar.
 */
namespace Orvalis.UI;

/// <summary>Builds the phone's bar. A button's place in its list is its slot.</summary>
public static class PhoneBarTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/iPhoneCanvas/Bottom Bar";

    /// <summary>A slot is a fifth of the screen, and long words must fit it.</summary>
    private const float LeastFontSize = 17;

    public static SceneObject Build()
    {
        var strip = new SceneObject("Bottom Bar");
        // A provisional square: BottomBarIPhone.UpdateSize sets the real width and height from the
        // orientation and the insets.
        strip.Rect.Place(Vector2.UnitX, Vector2.Zero, new Vector2(BottomBarIPhone.Thickness));
        strip.Fill(Tone.Bar);
        var bar = new BottomBarIPhone { line = strip.Box("Line").Fill(Tone.Line).Rect };

        AnimatedButton Key(string name, string icon, string textID, Action handler) =>
            Slot(strip, name, icon, textID).OnClick(handler);
        AnimatedButton Back(string from, Action handler) => Key(from + " Back", "back", "back", handler);

        bar.barStates[BarState.Main] =
        [
            bar.menuButton = Key("Menu", "menu", "label_menu", bar.MenuButton),
            bar.anatomySearchButton = Key("Find", "anatomy_search", "label_find", bar.AnatomySearchButton),
            Key("Search", "search", "label_search", bar.ContentSearchButton),
            bar.toolsButton = Key("Tools", "tools", "label_tools", bar.ToolsButton),
            Key("More", "more", "label_more", bar.MoreButton),
        ];
        // Back takes slot 0 here and in the sub-bars below, so the way out stays in one place.
        bar.barStates[BarState.Tools] =
        [
            Back("Tools", bar.ToolsBackButton),
            bar.multiSelectButton = Key("Multi Select", "multi_select", "label_short_select", bar.MultiSelectButton).AsSwitch(),
            bar.multiHideButton = Key("Dissect", "dissect", "label_dissect", bar.MultiHideButton).AsSwitch(),
            bar.annotateButton = Key("Annotate", "annotate", "label_annotate", bar.AnnotateButton),
            bar.saveViewButton = Key("Save View", "favorite", "save", bar.SaveViewButton),
        ];
        // The save button runs the same handler as the one in Tools, but is a second object
        // because a button belongs to one slot.
        bar.barStates[BarState.Annotate] =
        [
            Back("Annotate", bar.AnnotateBackButton),
            bar.drawButton = Key("Draw", "draw", "draw", bar.DrawButton).AsSwitch(),
            bar.addNotepadButton = Key("Add Note", "add_note", "notepad", bar.AddNoteButton),
            bar.saveNoteButton = Key("Save Annotated View", "favorite", "save", bar.SaveViewButton),
            bar.shareButton = Key("Share", "share", "share", bar.ShareButton),
        ];
        // Four buttons still get slots a fifth of the screen wide, as the pitch comes from the
        // longest list; slot 4 stays empty.
        bar.barStates[BarState.History] =
        [
            Back("History", bar.HistoryBackButton),
            bar.undoButton = Key("Undo", "undo", "label_undo", bar.UndoButton),
            bar.refreshButton = Key("Refresh", "refresh", "label_short_reset", bar.RefreshButton),
            bar.redoButton = Key("Redo", "redo", "label_redo", bar.RedoButton),
        ];
        // On a Chromebook this email button and the one in Share are both relabelled, so each
        // needs its own property.
        bar.barStates[BarState.More] =
        [
            Back("More", bar.MoreBackButton),
            bar.historyButton = Key("History", "history", "label_history", bar.HistoryButton),
            bar.emailButton2 = Key("Email View", "email", "label_email", bar.EmailButton),
            bar.settingsButton = Key("Settings", "settings", "label_settings", bar.SettingsButton),
            bar.fullScreenButton = Key("Full Screen", "hide_menus", "label_short_hide_menus", bar.FullScreenButton).AsSwitch(),
        ];
        bar.barStates[BarState.Share] =
        [
            Back("Share", bar.ShareBackButton),
            bar.saveToPhotosButton = Key("Save To Photos", "save_to_photos", "label_short_image", bar.SaveToPhotosButton),
            bar.emailButton = Key("Email", "email", "label_email", bar.EmailButton),
        ];
        // Joins the strip only now that the lists are filled: the bar's layout takes the maximum
        // over barStates, which throws when there are none.
        return strip.Add(bar).Owner;
    }

    private static AnimatedButton Slot(SceneObject strip, string name, string icon, string textID)
    {
        AnimatedButton button = strip.ToolButton(name, icon, textID);
        button.Owner.Rect.Place(Vector2.UnitY, Vector2.Zero, Vector2.Zero);
        button.Owner.Require<ColumnLayout>().Padding = new Edges(Sizes.Line, Space.Tight);
        button.Owner.Add<CanvasGroup>();
        button.text!.MinFontSize = LeastFontSize;
        return button;
    }
}
