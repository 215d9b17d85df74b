/*
 * Builds the object tree of a note and hands its controls over as one record. Standard and Web
 * both start from Build, then add the box component that suits them, giving it the record as its
 * parts. Build stacks header, options, two folded rows of choices and the page in a column, so the
 * order of its calls is the order on the screen. The box component connects the clicks later;
 * nothing here reacts to them.
 */
using Orvalis.InfoPanel;

namespace Orvalis.Drawing;

/// <summary>The font size that a note's size button stands for.</summary>
public sealed class NotepadFontSizeButtonData : Component
{
    public int fontSize { get; init; }

    public string fontSizeID { get; init; } = "";

    /// <summary>
    /// Found on the same object, so this component must be added to the object that holds the
    /// button.
    /// </summary>
    public AnimatedButton Button => Owner.Require<AnimatedButton>();
}

/// <summary>The controls of a note, and how they are put together.</summary>
public sealed record NotepadTemplate(
    DragManager Drag, ResizeManager Resize, AnimatedButton Close, SceneObject OptionsRow,
    AnimatedButton Bold, AnimatedButton Italic, AnimatedButton ColorPicker, AnimatedButton SizePicker,
    LayoutElement ColorsRow, List<ColorButtonData> Colors, LayoutElement SizesRow, List<NotepadFontSizeButtonData> FontSizes,
    NotePage Page)
{
    /// <summary>
    /// LeastSide is the smallest width and height that resizing allows; both starting sizes in
    /// Build lie above it.
    /// </summary>
    private const float LeastSide = 400, HandleSide = 56;

    /// <summary>
    /// Each name serves twice, as the button's ID and as the key of its colour in ColorManager.
    /// </summary>
    private static readonly string[] ColorIDs = ["draw_red", "draw_orange", "draw_green", "draw_blue", "draw_purple"];
    private static readonly (string ID, int Size)[] Letters = [("Small", 22), ("Normal", 28), ("Large", 36), ("Huge", 48)];

    /// <summary>All that is there for the writer and not for the reader.</summary>
    public SceneObject[] Tools => [Close.Owner, OptionsRow, ColorsRow.Owner, SizesRow.Owner, Resize.Owner];

    public static SceneObject Standard()
    {
        NotepadTemplate parts = Build(out SceneObject box);
        // The display works on the page's own field, so the two must come from the same Build.
        CustomTextInputDisplay display = box.Add(new CustomTextInputDisplay { invisibleField = parts.Page.Field });
        return box.Add(new NotepadBox { parts = parts, textInputDisplay = display }).Owner;
    }

    public static SceneObject Web()
    {
        NotepadTemplate parts = Build(out SceneObject box);
        // The text holds its style as tags, which would show as plain characters without this.
        parts.Page.Field.TextComponent!.RichText = true;
        return box.Add(new NotepadBoxWebGL { parts = parts }).Owner;
    }

    private static NotepadTemplate Build(out SceneObject box)
    {
        box = LayoutBlocks.Column(null, "Notepad Box");
        box.Rect.Place(Vector2.Zero, Vector2.Zero, UniversalAppMaster.IsIPad() ? new Vector2(640, 560) : new Vector2(480, 440));
        box.Panel(Sizes.PanelRadius);

        SceneObject header =
            box.Row("Header", Space.Small, new Edges(Space.Large, 0, Space.Hair, 0)).Sized(height: Sizes.HeaderHeight);
        header.Fill(Tone.Header);
        header.Icon("add_note", Sizes.SmallIcon);
        header.Label("notepad", TextStyle.PanelTitle).Grow();
        AnimatedButton close = header.IconButton("Close Note", "close", Sizes.SmallIcon);

        SceneObject options = box.FilledRow("Options", Space.Hair, new Edges(Space.Tight)).Sized(height: PickerBlocks.RowHeight);
        options.Fill(Tone.PanelSpecial);
        AnimatedButton bold = Letter(options, "Bold", "B", new TextStyle(32, Font.Bold)).AsSwitch();
        AnimatedButton italic = Letter(options, "Italic", "I", new TextStyle(34) { IsSerifItalic = true }).AsSwitch();
        SceneObject colorPicker = options.Row("Color Picker", alignment: Alignment.MiddleCenter).ShareWidth();
        // The dot shows the current colour; the box reaches it through GetDot.
        colorPicker.Dot(Sizes.SmallIcon, Color.Black);
        AnimatedButton sizePicker =
            Letter(options, "Size Picker", "<size=22>A</size>A", new TextStyle(34)).AsSwitch();

        LayoutElement colorsRow = FoldedRow(box, "Note Colors", out SceneObject colors);
        LayoutElement sizesRow = FoldedRow(box, "Note Sizes", out SceneObject sizes);
        // The A on each button is drawn in the size it stands for, so the row is its own preview.
        NotepadFontSizeButtonData SizeButton(string id, int size) =>
            Letter(sizes, id, "A", new TextStyle(size)).AsChoice().Owner
                .Add(new NotepadFontSizeButtonData { fontSize = size, fontSizeID = id });

        NotePage page = BuildPage(box);
        box.Add(new FormGround { ChiefField = page.Field });
        // Arguments run from left to right, so the resize handle is added after the page and lies
        // over it. The default colour must stay first in the list: the browser box falls back on
        // Colors[0] when the selection has no colour it can read.
        return new NotepadTemplate(
            box.Add(new DragManager { downBased = true }), BuildHandle(box), close, options,
            bold, italic, colorPicker.MakeButton().AsSwitch(), sizePicker,
            colorsRow,
            [colors.ColorButton("default", Color.Black),
                .. ColorIDs.Select(id => colors.ColorButton(id, ColorManager.instance.GetColor(id)))],
            sizesRow, [.. Letters.Select(letter => SizeButton(letter.ID, letter.Size))], page);
    }

    private static AnimatedButton Letter(SceneObject row, string name, string letter, TextStyle style)
    {
        SceneObject button = row.Row(name, alignment: Alignment.MiddleCenter).ShareWidth();
        // The size is fixed, since these letters stand for sizes and styles themselves.
        Text label = button.Text<Text>("Text", style.Centred with { FollowsFontSize = false }, null);
        label.Value = letter;
        return button.MakeButton(label: label);
    }

    private static LayoutElement FoldedRow(SceneObject box, string name, out SceneObject row)
    {
        SceneObject fold = box.Box(name);
        fold.Fill(Tone.PanelSpecial);
        // The choices keep their height while the fold is lower, so the mask hides what sticks
        // out.
        fold.Add<Mask>();
        row = fold.SectionContent().PickerRow("Choices");
        // The states of the box ease PreferredHeight between 0 and RowHeight. With no least height
        // the row can vanish, and with no flexible height it takes none of the page's spare room.
        return fold.Add(new LayoutElement { MinHeight = 0, PreferredHeight = 0, FlexibleHeight = 0 });
    }

    private static NotePage BuildPage(SceneObject box)
    {
        const float margin = NotePage.Margin;
        // The page takes the height that the other rows leave, so it shrinks when a row of choices
        // opens.
        ScrollView view = box.ScrollList("Page").Sized(height: 0).Grow(height: 1);
        SceneObject sheet = view.Content.Owner.Box("Note Text").Sized(height: 0);
        // Invisible, but it gives the pointer something to hit where the sheet has no text.
        sheet.Add(new Image { Color = Color.Clear });
        SceneObject area = sheet.Box("Text Area").Rect.Stretch(margin, margin, margin, margin).Owner;
        TextStyle style = new(CustomTextEditTags.DefaultSize) { Alignment = Alignment.UpperLeft, FollowsFontSize = false };
        // Hint and text share one style and one area, so typing starts just where the hint stood.
        Text hint = area.Label("label_note_hint", style, Tone.Quiet, "Placeholder"), text = area.Words("Text", style);
        hint.Rect.Stretch();
        text.Rect.Stretch();

        // The box gives the caret back after format changes. If that selected everything, the next
        // key would replace the whole note.
        InputField field = sheet.Add(new InputField
        {
            TextComponent = text,
            Placeholder = hint,
            IsMultiLine = true,
            SelectsAllOnFocus = false,
            Colors = ColorBlock.Untinted,
        });
        field.Caret!.CaretColor = ColorManager.instance.GetColor("button_active");
        return sheet.Add(new NotePage { Field = field, View = view });
    }

    private static ResizeManager BuildHandle(SceneObject box)
    {
        SceneObject handle = box.Box("Resize Handle").Free().Place(Vector2.UnitX, Vector2.Zero, new Vector2(HandleSide)).Owner;
        // Makes the whole square catch the pointer, not just the thin grips.
        handle.Add(new Image { Color = Color.Clear });
        // Two slanted bars, the shorter one nearer the corner. At 45 degrees a length of 30
        // reaches about 10.6 sideways and 15 about 5.3, so they end at 5 + 10.6 = 15.6 and 10.5 +
        // 5.3 = 15.8, almost in line.
        foreach ((float length, float inset) in new[] { (30f, 5f), (15f, 10.5f) })
        {
            SceneObject grip =
                handle.Box("Grip").Rect.Place(new Vector2(0.5f), new Vector2(inset, -inset), new Vector2(length, 3)).Owner;
            grip.LocalEulerAngles = new Vector3(0, 0, 45);
            grip.Fill(Tone.Quiet, CornerRadii.Full).CatchesPointer = false;
        }

        // The handle resizes the box, not itself.
        return handle.Add(new ResizeManager { resizableTransform = box.Rect, minWidth = LeastSide, minHeight = LeastSide });
    }
}
