/*
 * Builds text fields, check boxes, dropdowns and sliders as small object trees under a parent, and
 * returns the control component for the caller to wire up. Field and Choice start from the shared
 * Frame, while CheckBox and Slider put a clear image on their outer object. Each of the four adds
 * its control before the FocusRing, because the ring requires a Selectable on the same object when
 * it is created. Choice also hands OptionList and Option to its dropdown, which makes the list and
 * its rows through them.
 */
namespace Orvalis.UI;

/// <summary>The building blocks of forms. They stand on the white sheets of popups and lists, and so know no theme.</summary>
public static class FormBlocks
{
    private const string BorderID = "popup_inputfield_border";
    private const string TextID = "popup_text";
    private const string AccentID = "iphone_colored_button";
    private const float MarkSize = 44;

    /// <summary>A field of one line. Its own <see cref="KestruneImageCS"/> is the border; the placeholder is a label.</summary>
    public static T Field<T>(this SceneObject? parent, string name, string placeholderID = "")
        where T : InputField, new()
    {
        SceneObject frame = parent.Frame(name);
        // The mask sits on this inset area and not on the frame, so long text is cut before it
        // reaches the border.
        SceneObject area = frame.Box("Text Area").Rect.Stretch(Space.Large, Space.Tight, Space.Large, Space.Tight).Owner;
        area.Add<Mask>();
        Text placeholder = area.Label(placeholderID, TextStyle.Row.OneLine, "systems_tab_up_1", "Placeholder");
        Text text = area.Words("Text", TextStyle.Row, TextID);
        placeholder.Rect.Stretch();
        text.Rect.Stretch();

        T field = frame.Add(new T { TextComponent = text, Placeholder = placeholder });
        field.ColorCaret();
        frame.Add<FocusRing>();
        return field;
    }

    /// <summary>Gives a field's caret and selection the accent colour.</summary>
    public static void ColorCaret(this InputField field)
    {
        // The colour is looked up once, at this call. The field must have its caret by now, which
        // is why Field adds the component first.
        Color accent = ColorManager.instance.GetColor("button_active");
        field.Caret!.CaretColor = accent;
        field.Caret.SelectionColor = accent.WithAlpha(0.28f);
    }

    /// <summary>A check box, or a round choice for a group, with its label "Text". The whole row takes the click.</summary>
    public static T CheckBox<T>(this SceneObject? parent, string name, string textID, bool isRound = false)
        where T : Toggle, new()
    {
        SceneObject row = parent.Row(name, Space.Medium);
        row.Add(new LayoutElement { MinHeight = Sizes.Pressable });
        // Invisible, but it gives the whole row a surface for the pointer, and its radii shape the
        // focus ring.
        row.Add(new Image { Color = Color.Clear, Radii = Sizes.ButtonRadius });
        // Half the side makes a circle: 44 / 2 = 22.
        CornerRadii radii = isRound ? MarkSize / 2 : Space.Small;
        SceneObject box = row.Box("Box").Sized(MarkSize, MarkSize);
        Image outline = box.Fill("white", radii);
        (outline.BorderWidth, outline.BorderColor) = (Sizes.Line, ColorManager.instance.GetColor(BorderID));
        // The accent fill and the dot or tick all sit under this one object, so the toggle needs
        // only a single mark. It covers the whole box, outline included.
        SceneObject mark = box.Row("Mark", alignment: Alignment.MiddleCenter).Rect.Stretch().Owner;
        mark.Fill(AccentID, radii);
        if (isRound)
        {
            mark.Box("Dot").Sized(Space.Medium, Space.Medium).Fill("white", CornerRadii.Full);
        }
        else
        {
            mark.Icon("check", Space.Wide, "white");
        }

        row.Label(textID, TextStyle.Row, TextID).Grow();
        T toggle = row.Add(new T { Mark = mark, TargetGraphic = outline });
        row.Add<FocusRing>();
        return toggle;
    }

    /// <summary>A choice from a list. Its own <see cref="KestruneImageCS"/> is the border.</summary>
    public static T Choice<T>(this SceneObject? parent, string name)
        where T : Dropdown, new()
    {
        SceneObject frame = parent.Frame(name);
        SceneObject row = frame.Row("Choice", Space.Small, new Edges(Space.Large, 0)).Rect.Stretch().Owner;
        Text caption = row.Words("Text", TextStyle.Row.OneLine, TextID).Grow();
        row.Icon("caret_down", Sizes.SmallIcon, "button");
        // Both templates are passed as methods, not as finished objects, so no option exists until
        // the dropdown calls them.
        T dropdown = frame.Add(new T { Caption = caption, ListTemplate = OptionList, ItemTemplate = Option });
        frame.Add<FocusRing>();
        return dropdown;
    }

    /// <summary>A slider from left to right. Unlike the other form blocks it follows the theme.</summary>
    public static Slider Slider(this SceneObject? parent, string name)
    {
        const float Knob = 36;
        SceneObject slider = parent.Box(name).Sized(height: Sizes.Pressable).Grow();
        slider.Add(new Image { Color = Color.Clear, Radii = Sizes.ButtonRadius });
        CanvasRect track = slider.Box("Track").Rect;
        (track.AnchorMin, track.AnchorMax) = (new Vector2(0, 0.5f), new Vector2(1, 0.5f));
        // The anchors span the full width at mid-height, so x is a difference from the slider's
        // width and y is the plain height. A slider 300 wide gets a track of 264, leaving the 36
        // that the knob needs to overhang the ends. Fill and handle are children of the track and
        // so share its shortened range.
        track.SizeOffset = new Vector2(-Knob, Space.Tight);
        track.Owner.Fill(Tone.Line, CornerRadii.Full);
        CanvasRect fill = track.Owner.Box("Fill").Rect.Stretch();
        fill.Owner.Fill("button_active", CornerRadii.Full);
        Image knob = track.Owner.Box("Handle").Sized(Knob, Knob).Fill("button_active", CornerRadii.Full);
        Slider control = slider.Add(new Slider { Fill = fill, Handle = knob.Rect, TargetGraphic = knob });
        slider.Add<FocusRing>();
        return control;
    }

    /// <summary>
    /// The common base of Field and Choice: a white background with a separate outline image over
    /// it. Both images carry the same radii, so the focus ring fits whichever one it reads.
    /// </summary>
    private static SceneObject Frame(this SceneObject? parent, string name)
    {
        SceneObject frame = parent.Box(name).Sized(height: Sizes.FieldHeight).Grow();
        frame.Add(new Image { Color = ColorManager.instance.GetColor("white"), Radii = Sizes.ButtonRadius });
        frame.Add(new KestruneImageCS { colorID = BorderID, IsOutline = true, BorderWidth = Sizes.Line })
            .Radii = Sizes.ButtonRadius;
        return frame;
    }

    private static ScrollView OptionList(SceneObject overlay)
    {
        ScrollView list = overlay.ScrollList("Options");
        // Sheet must run first, as it adds the mask that Require then finds; left-to-right
        // evaluation ensures this. Background and mask both swap the popup radius for the smaller
        // button one, and must stay equal or rows would be cut to a different shape from the
        // sheet.
        list.Owner.Sheet().Radii = list.Owner.Require<Mask>().Radii = Sizes.ButtonRadius;
        return list;
    }

    private static Toggle Option(SceneObject list, string option)
    {
        SceneObject row = list.Row("Option", Space.Small, new Edges(Space.Large, 0)).Sized(height: Sizes.FieldHeight);
        Image shade = row.Fill("list_row");
        row.Words("Text", TextStyle.Row.OneLine, TextID).Grow().Value = option;
        SceneObject mark = row.Icon("check", Sizes.SmallIcon, AccentID).Owner;
        // Options get no focus ring; the highlight colour on the row's shade marks the current one
        // instead.
        ColorBlock colors = ColorBlock.Default with { Highlighted = ColorManager.instance.GetColor("popup_bottom_light_gray") };
        return row.Add(new Toggle { Mark = mark, TargetGraphic = shade, Colors = colors, SelectsOnPress = false });
    }
}
