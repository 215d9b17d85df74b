namespace Stage.Widgets;

/// <summary>One choice out of a list that opens over everything else, below the control or, for lack of room, above it.</summary>
public class Dropdown : Selectable, IPointerClickHandler
{
    private const int OverlayOrder = 30_000;

    /// <summary>Canvas units between the list and the control, and between the list and the screen's edge.</summary>
    private const float Gap = 8;

    private readonly List<Toggle> items = [];
    private SceneObject? overlay;
    private ScrollView? list;
    private int chosen;

    /// <summary>Raised on every real change, by the user or by code.</summary>
    public event Action<int>? ValueChanged;

    public IReadOnlyList<string> Options
    {
        get;
        set
        {
            Hide();
            field = [.. value];
            SetWithoutNotify(chosen);
        }
    } = [];

    /// <summary>The index of the chosen option; 0 while there are none.</summary>
    public int Value
    {
        get => chosen;
        set
        {
            int before = chosen;
            SetWithoutNotify(value);
            if (chosen != before)
            {
                ValueChanged?.Invoke(chosen);
            }
        }
    }

    /// <summary>Shows the chosen option.</summary>
    public Text? Caption
    {
        get;
        set
        {
            field = value;
            SetWithoutNotify(chosen);
        }
    }

    /// <summary>Builds the empty list under a parent. Its content must grow with the items that are put into it.</summary>
    public Func<SceneObject, ScrollView>? ListTemplate { get; set; }

    /// <summary>Builds the row of one option under the list's content. Its toggle is on for the chosen option.</summary>
    public Func<SceneObject, string, Toggle>? ItemTemplate { get; set; }

    public bool IsOpen => overlay.IsPresent();

    public void SetWithoutNotify(int index)
    {
        chosen = Math.Max(0, Math.Min(index, Options.Count - 1));
        Caption?.Value = Options.ElementAtOrDefault(chosen);
        for (int i = 0; i < items.Count; i++)
        {
            items[i].SetWithoutNotify(i == chosen);
        }

        if (items.Count > 0)
        {
            list?.Reveal(items[chosen].Rect);
        }
    }

    public void Show()
    {
        if (IsOpen || !IsUsable || Options.Count == 0)
        {
            return;
        }

        overlay = SceneObject.Build(BuildOverlay);
        PlaceList(list!);
        SetWithoutNotify(chosen);
        Screen.Resized += Hide;
    }

    public void Hide()
    {
        if (overlay is not null)
        {
            Screen.Resized -= Hide;
            overlay.Destroy();
            (overlay, list) = (null, null);
            items.Clear();
        }
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsOpen)
        {
            Hide();
        }
        else if (pointer.IsPrimary)
        {
            Show();
        }
    }

    public override void OnKeyboardFrame()
    {
        ClickOnSpace();
        if (!IsUsable || !(IsOpen || Focus.CameByKeyboard))
        {
            return;
        }

        foreach (Keystroke stroke in InputState.Keystrokes)
        {
            if (stroke.Key is Key.Up or Key.Down)
            {
                Value += stroke.Key == Key.Down ? 1 : -1;
            }
            else if (stroke.Key is Key.Escape or Key.Return or Key.KeypadEnter or Key.Tab)
            {
                Hide();
            }
        }
    }

    protected override void OnDisable()
    {
        Hide();
        base.OnDisable();
    }

    // A canvas of its own, so that no mask cuts the list and no scroll view around the control hears its gestures.
    private SceneObject BuildOverlay()
    {
        if (ListTemplate is null || ItemTemplate is null)
        {
            throw new InvalidOperationException($"{this} has no templates for its list.");
        }

        var root = new SceneObject("Dropdown List") { Layer = Owner.Layer };
        root.Add(new CanvasRoot { SortOrder = OverlayOrder, ScaleFactor = Rect.Canvas?.ScaleFactor ?? 1 });
        var blocker = new SceneObject("Blocker", root);
        blocker.Rect.Stretch();
        blocker.Add(new Image { Color = Color.Clear });
        blocker.Add(new Button { Cursor = CursorShape.Arrow, SelectsOnPress = false }).Clicked += Hide;
        list = ListTemplate(root);
        foreach ((int index, string option) in Options.Index())
        {
            Toggle item = ItemTemplate(list.Content.Owner, option);
            item.ValueChanged += _ => Choose(index);
            items.Add(item);
        }

        return root;
    }

    private void Choose(int index)
    {
        Hide();
        Select();
        Value = index;
    }

    private void PlaceList(ScrollView view)
    {
        CanvasRoot canvas = overlay!.Require<CanvasRoot>();
        Rect control = Rect.ScreenRect.Transformed(Matrix3x2.CreateScale(1 / canvas.ScaleFactor));
        view.Rect.Place(Vector2.Zero, control.Min, control.Size).LayOutNow();

        float wanted = view.Content.Height + view.Rect.Height - view.Viewport.Height;
        float roomBelow = control.Y - 2 * Gap;
        float roomAbove = canvas.Size.Y - control.Max.Y - 2 * Gap;
        bool opensDownwards = wanted <= roomBelow || roomBelow >= roomAbove;
        float height = Math.Min(wanted, opensDownwards ? roomBelow : roomAbove);
        float bottom = opensDownwards ? control.Y - Gap - height : control.Max.Y + Gap;
        view.Rect.Place(Vector2.Zero, new Vector2(control.X, bottom), new Vector2(control.Width, height));
    }
}
