namespace Orvalis.Input;

/// <summary>The look of the joystick panel: a header to drag it by, the knob in a ring of arrows, the zoom beneath.</summary>
public sealed class JoystickTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/Shared/Joystick";

    private const float Margin = 16;

    private static readonly Vector2 Middle = new(0.5f);

    private readonly float width, knobSize, zoomHeight;

    private readonly SceneObject panel = new("Joystick");

    /// <summary>On a phone's narrow window it must stand beside the body.</summary>
    private JoystickTemplate() => (width, knobSize, zoomHeight) = UniversalAppMaster.IsIPhone()
        ? (232, 68, 2 * Sizes.Pressable)
        : (400, 104, Sizes.Pressable);

    private float RingSize => width - 2 * Margin;

    private float Height => Sizes.HeaderHeight + RingSize + zoomHeight + 3 * Margin;

    private Joystick Joystick => panel.Require<Joystick>();

    public static SceneObject Build() => new JoystickTemplate().Assemble();

    private static SceneObject Child(SceneObject parent, string name, Vector2 anchor, Vector2 position, Vector2 size) =>
        parent.Box(name).Rect.Place(anchor, position, size).Owner;

    /// <returns>The icon; its parent is the area that takes the pointer.</returns>
    private static Image IconArea(
        SceneObject parent, string name, string icon, Vector2 anchor, float iconSize)
    {
        SceneObject area = Child(parent, name, anchor, Vector2.Zero, new(Sizes.Pressable));
        area.Add(new Image { Color = Color.Clear });
        return area.Icon(icon, iconSize);
    }

    /// <summary>Makes a control that acts for as long as it is held.</summary>
    private void OnHold(SceneObject control, Graphic look, Func<Joystick, Handlers> handlersOf)
    {
        control.Add(new Selectable { TargetGraphic = look, SelectsOnPress = false, TakesFocus = false });
        PressRelay relay = control.Add<PressRelay>();
        relay.Pressed += pointer => handlersOf(Joystick).Pressed(pointer);
        relay.Released += pointer => handlersOf(Joystick).Released(pointer);

        // It takes its own drags, or the first movement would end the press and carry the panel off.
        control.Add<DragRelay>();
    }

    private SceneObject Assemble()
    {
        // Beside the systems tray on a tablet, and above the tool bar.
        var start = new Vector2(UniversalAppMaster.IsIPad() ? 392 : Margin, 144 + Height);
        panel.Rect.Place(Vector2.Zero, start, new Vector2(width, Height)).Pivot = Vector2.UnitY;

        SceneObject container = panel.Box("Container").Rect.Stretch().Owner;
        container.Panel(Sizes.PanelRadius);
        AddHeader(container);
        panel.Add(new Joystick
        {
            container = container.Rect,
            joystickTrans = AddPad(container),
            zoomSlider = AddZoom(container),
            dragManager = panel.Add(new DragManager { maxYPoint = 100 }),
        });
        container.SetActive(false);
        return panel;
    }

    private void AddHeader(SceneObject container)
    {
        // Inside the panel's outline, which is all that sets it off on the black theme.
        const float Corner = Sizes.PanelRadius - Sizes.Line;
        var size = new Vector2(width - 2 * Sizes.Line, Sizes.HeaderHeight - Sizes.Line);
        SceneObject header = Child(container, "Header", new(0.5f, 1), new(0, -Sizes.Line), size);
        header.Fill(Tone.Header, new CornerRadii(Corner, Corner, 0, 0));
        TextStyle style = UniversalAppMaster.IsIPhone() ? TextStyle.Caption with { Wraps = true } : TextStyle.PanelTitle;
        Text title = header.Label("settings_joystick", style, new Tone("settings_text", "infobox_icons"), "Title");
        title.MinFontSize = TextStyle.Caption.Size;
        title.Rect.Stretch(left: Margin, right: Sizes.Pressable);

        Image cross = IconArea(header, "Close", "close", new(1, 0.5f), iconSize: 32);
        Button close = cross.Owner.Parent!.Add(new Button { TargetGraphic = cross, SelectsOnPress = false });
        close.Clicked += () => Joystick.CloseJoystick();
    }

    /// <returns>The knob.</returns>
    private CanvasRect AddPad(SceneObject container)
    {
        SceneObject ring = Child(container, "Ring", new(0.5f, 1), new(0, -Sizes.HeaderHeight - Margin), new(RingSize));
        ring.Fill(Tone.Header, CornerRadii.Full);
        AddArrow(ring, "right", new(1, 0.5f), roll: 0, stick => new(stick.ArrowRightPressed, stick.ArrowRightReleased));
        AddArrow(ring, "up", new(0.5f, 1), roll: 90, stick => new(stick.ArrowUpPressed, stick.ArrowUpReleased));
        AddArrow(ring, "left", new(0, 0.5f), roll: 180, stick => new(stick.ArrowLeftPressed, stick.ArrowLeftReleased));
        AddArrow(ring, "down", new(0.5f, 0), roll: 270, stick => new(stick.ArrowDownPressed, stick.ArrowDownReleased));

        SceneObject well = Child(ring, "Well", Middle, Vector2.Zero, new(RingSize - 2 * Sizes.Pressable));
        well.Fill(Tone.Panel, CornerRadii.Full);
        SceneObject knob = Child(well, "Knob", Middle, Vector2.Zero, new(knobSize));
        Image disc = knob.Fill("iphone_colored_button", CornerRadii.Full);
        knob.Icon("finger_rotate", 56, "white");
        OnHold(knob, disc, stick => new(stick.OnPointerDown, stick.OnPointerUp));
        return knob.Rect;
    }

    private void AddArrow(SceneObject ring, string direction, Vector2 anchor, float roll, Func<Joystick, Handlers> handlersOf)
    {
        Image icon = IconArea(ring, "Pan " + direction, "caret_right", anchor, iconSize: 44);
        icon.Owner.LocalEulerAngles = new Vector3(0, 0, roll);
        OnHold(icon.Owner.Parent!, icon, handlersOf);
    }

    private Slider AddZoom(SceneObject container)
    {
        SceneObject row = Child(container, "Zoom", new(0.5f, 0), new(0, Margin), new(RingSize, zoomHeight));
        Image minus = IconArea(row, "Zoom out", "minus", Vector2.Zero, iconSize: 36);
        Image plus = IconArea(row, "Zoom in", "plus", Vector2.UnitX, iconSize: 36);
        OnHold(minus.Owner.Parent!, minus, stick => new(stick.FineControlZoomOutPressed, stick.FineControlZoomOutReleased));
        OnHold(plus.Owner.Parent!, plus, stick => new(stick.FineControlZoomInPressed, stick.FineControlZoomInReleased));
        Slider slider = row.Slider("Zoom Slider");

        // A phone's panel is too narrow for all three in one line.
        float side = zoomHeight > Sizes.Pressable ? 0 : Sizes.Pressable;
        slider.Rect.Stretch(left: side, right: side, bottom: zoomHeight - Sizes.Pressable);
        return slider;
    }

    private readonly record struct Handlers(Action<PointerEvent> Pressed, Action<PointerEvent> Released);
}
