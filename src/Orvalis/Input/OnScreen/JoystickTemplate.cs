namespace Orvalis.Input;

/// <summary>The look of the joystick panel: a header to drag it by, the knob in a ring of arrows, the zoom beneath.</summary>
public sealed class JoystickTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/Shared/Joystick";

    private const float Width = 400;
    private const float Radius = 20;
    private const float HeaderHeight = 72;
    private const float Margin = 16;
    private const float ButtonSize = 64;
    private const float RingSize = Width - 2 * Margin;
    private const float Height = HeaderHeight + RingSize + ButtonSize + 3 * Margin;

    private static readonly Vector2 Middle = new(0.5f);

    private readonly SceneObject panel = new("Joystick");
    private readonly List<Image> icons = [];
    private readonly List<Image> grooves = [];

    private JoystickTemplate() { }

    private static Color Accent => ColorManager.instance.GetColor("button_active");

    private Joystick Joystick => panel.Require<Joystick>();

    public static SceneObject Build() => new JoystickTemplate().Assemble();

    private static SceneObject Child(SceneObject parent, string name, Vector2 anchor, Vector2 position, Vector2 size)
    {
        var child = new SceneObject(name, parent);
        child.Rect.Place(anchor, position, size);
        return child;
    }

    /// <summary>Makes a control that acts for as long as it is held.</summary>
    private static void OnHold(Graphic look, Action<PointerEvent> pressed, Action<PointerEvent> released, SceneObject control)
    {
        control.Add(new Selectable { TargetGraphic = look, SelectsOnPress = false, TakesFocus = false });
        PressRelay relay = control.Add<PressRelay>();
        relay.Pressed += pressed;
        relay.Released += released;

        // It takes its own drags, or the first movement would end the press and carry the panel off.
        control.Add<DragRelay>();
    }

    private SceneObject Assemble()
    {
        // Beside the systems tray on a tablet, and above the tool bar.
        var start = new Vector2(UniversalAppMaster.IsIPad() ? 392 : Margin, 144 + Height);
        panel.Rect.Place(Vector2.Zero, start, new Vector2(Width, Height)).Pivot = Vector2.UnitY;

        var container = new SceneObject("Container", panel, active: false);
        container.Rect.Stretch();
        Image background = container.Add(new Image { Radii = Radius, BorderWidth = 2 });
        (Image header, Text title) = AddHeader(container);
        (Image well, CanvasRect knob) = AddPad(container);
        panel.Add(new Joystick
        {
            container = container.Rect,
            background = background,
            topCorners = header,
            topHeaderText = title,
            Well = well,
            joystickTrans = knob,
            zoomSlider = AddZoom(container),
            Icons = icons,
            Grooves = grooves,
            dragManager = panel.Add(new DragManager { minYPoint = UniversalAppMaster.IsIPad() ? 120 : 0, maxYPoint = 100 }),
        });
        return panel;
    }

    private (Image Header, Text Title) AddHeader(SceneObject container)
    {
        SceneObject header = Child(container, "Header", new(0.5f, 1), new(0, -2), new(Width - 4, HeaderHeight - 2));
        Image strip = header.Add(new Image { Radii = new CornerRadii(Radius - 2, Radius - 2, 0, 0) });

        var title = new SceneObject("Title", header);
        title.Rect.Stretch(left: 22, right: ButtonSize + 4);
        Text text = title.Add(new Text
        {
            FontSize = 28,
            MinFontSize = 22,
            Font = Font.Default with { Weight = 600 },
            Alignment = Alignment.MiddleLeft,
        });

        Image cross = AddIconButton(header, "Close", "close", new(1, 0.5f), new(-4, 0), iconSize: 32);
        cross.Owner.Parent!.Add(new Button { TargetGraphic = cross, SelectsOnPress = false }).Clicked += () => Joystick.CloseJoystick();
        return (strip, text);
    }

    private (Image Well, CanvasRect Knob) AddPad(SceneObject container)
    {
        SceneObject ring = Child(container, "Ring", new(0.5f, 1), new(0, -HeaderHeight - Margin), new(RingSize));
        grooves.Add(ring.Add(new Image { Radii = CornerRadii.Full }));
        AddArrow(ring, "right", new(1, 0.5f), roll: 0);
        AddArrow(ring, "up", new(0.5f, 1), roll: 90);
        AddArrow(ring, "left", new(0, 0.5f), roll: 180);
        AddArrow(ring, "down", new(0.5f, 0), roll: 270);

        SceneObject well = Child(ring, "Well", Middle, Vector2.Zero, new(RingSize - 2 * ButtonSize));
        SceneObject knob = Child(well, "Knob", Middle, Vector2.Zero, new(104));
        Image disc = knob.Add(new Image
        {
            Color = ColorManager.instance.GetColor("iphone_colored_button"),
            Radii = CornerRadii.Full,
            Shadow = new Shadow(ColorManager.instance.GetColor("panel_shadow"), Drop: 4, Blur: 12),
        });
        ControlIcon.Add(knob, "finger_rotate", 56);
        OnHold(disc, pointer => Joystick.OnPointerDown(pointer), pointer => Joystick.OnPointerUp(pointer), knob);
        return (well.Add(new Image { Radii = CornerRadii.Full, BorderWidth = 2 }), knob.Rect);
    }

    private void AddArrow(SceneObject ring, string direction, Vector2 anchor, float roll)
    {
        Image icon = AddIconButton(ring, "Pan " + direction, "caret_right", anchor, Vector2.Zero, iconSize: 44);
        icon.Owner.LocalEulerAngles = new Vector3(0, 0, roll);
        OnHold(
            icon,
            pointer => Joystick.ArrowPressed(direction, pointer),
            pointer => Joystick.ArrowReleased(direction, pointer),
            icon.Owner.Parent!);
    }

    private Slider AddZoom(SceneObject container)
    {
        SceneObject row = Child(container, "Zoom", new(0.5f, 0), new(0, Margin), new(RingSize, ButtonSize));
        AddFineZoom(row, isZoomIn: false);
        AddFineZoom(row, isZoomIn: true);

        SceneObject slider = Child(row, "Zoom Slider", Middle, Vector2.Zero, new(RingSize - 2 * ButtonSize, ButtonSize));
        slider.Add(new Image { Color = Color.Clear });
        SceneObject track = Child(slider, "Track", Middle, Vector2.Zero, new(slider.Rect.Width - 36, 8));
        grooves.Add(track.Add(new Image { Radii = CornerRadii.Full }));
        var fill = new SceneObject("Fill", track);
        fill.Rect.Stretch();
        fill.Add(new Image { Color = Accent, Radii = CornerRadii.Full });
        SceneObject handle = Child(track, "Handle", Middle, Vector2.Zero, new(36));
        Image grip = handle.Add(new Image { Color = Accent, Radii = CornerRadii.Full });
        return slider.Add(new Slider { Fill = fill.Rect, Handle = handle.Rect, TargetGraphic = grip, SelectsOnPress = false });
    }

    private void AddFineZoom(SceneObject row, bool isZoomIn)
    {
        Image icon = isZoomIn
            ? AddIconButton(row, "Zoom in", "plus", new(1, 0.5f), Vector2.Zero, iconSize: 36)
            : AddIconButton(row, "Zoom out", "minus", new(0, 0.5f), Vector2.Zero, iconSize: 36);
        OnHold(
            icon,
            pointer => Joystick.FineControlZoomPressed(isZoomIn, pointer),
            pointer => Joystick.FineControlZoomReleased(isZoomIn, pointer),
            icon.Owner.Parent!);
    }

    /// <returns>The icon; its parent is the area that takes the pointer.</returns>
    private Image AddIconButton(SceneObject parent, string name, string icon, Vector2 anchor, Vector2 position, float iconSize)
    {
        SceneObject button = Child(parent, name, anchor, position, new(ButtonSize));
        button.Add(new Image { Color = Color.Clear });
        icons.Add(ControlIcon.Add(button, icon, iconSize));
        return icons[^1];
    }
}
