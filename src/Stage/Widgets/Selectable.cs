namespace Stage.Widgets;

/// <summary>The base of all controls: it can be usable or not, hold the focus, and show which of these it is by a tint.</summary>
public class Selectable : CanvasComponent,
    IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler,
    ISelectHandler, IDeselectHandler, IKeyboardHandler
{
    private SelectionState? shown;
    private bool showsKeyboardFocus;

    /// <summary>
    /// Raised when the user's keys bring the focus here, and when it goes: the time to show or hide a focus ring.
    /// </summary>
    public event Action<bool>? KeyboardFocusChanged;

    public bool Interactable
    {
        get;
        set
        {
            if (field == value)
            {
                return;
            }

            field = value;
            if (!value && IsSelected)
            {
                Focus.Clear();
            }

            Repaint();
            RefreshState();
        }
    } = true;

    /// <summary>Running, interactable and in no locked canvas group. A group's lock does not change the look.</summary>
    public bool IsUsable => IsRunning && Interactable && CanvasGroup.AllowsInteraction(Owner);

    public bool IsSelected => Owner is not null && Focus.Selected == Owner;

    public ColorBlock Colors
    {
        get;
        set
        {
            field = value;
            ShowAgain();
        }
    } = ColorBlock.Default;

    /// <summary>What takes the tint; nothing does by default.</summary>
    public Graphic? TargetGraphic
    {
        get;
        set
        {
            field = value;
            ShowAgain();
        }
    }

    public CursorShape Cursor { get; set; } = CursorShape.Hand;

    /// <summary>Whether a press also gives it the focus.</summary>
    public bool SelectsOnPress { get; set; } = true;

    /// <summary>Whether <see cref="Focus.MoveWithin"/> stops here.</summary>
    public bool TakesFocus { get; set; } = true;

    public SelectionState State =>
        !Interactable ? SelectionState.Disabled
        : !IsUsable ? SelectionState.Normal
        : Pointers.IsPressing(Owner) && Pointers.IsOver(Owner) ? SelectionState.Pressed
        : IsSelected ? SelectionState.Selected
        : Pointers.IsOver(Owner) ? SelectionState.Highlighted
        : SelectionState.Normal;

    public void Select() => Focus.Select(Owner);

    public virtual void OnPointerEnter(PointerEvent pointer) => RefreshState();

    public virtual void OnPointerExit(PointerEvent pointer) => RefreshState();

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (pointer is { IsPrimary: true, IsKeyboard: false } && IsUsable && SelectsOnPress)
        {
            Select();
        }

        RefreshState();
    }

    public virtual void OnPointerUp(PointerEvent pointer) => RefreshState();

    public virtual void OnSelect() => RefreshState();

    public virtual void OnDeselect() => RefreshState();

    public virtual void OnKeyboardFrame() { }

    internal void RefreshState()
    {
        bool hasKeyboardFocus = IsRunning && IsSelected && Focus.CameByKeyboard;
        if (hasKeyboardFocus != showsKeyboardFocus)
        {
            showsKeyboardFocus = hasKeyboardFocus;
            KeyboardFocusChanged?.Invoke(hasKeyboardFocus);
        }

        if (IsRunning && State is var state && state != shown)
        {
            shown = state;
            Transition(state);
        }
    }

    /// <summary>Shows a state: when the control is enabled, and at every change.</summary>
    protected virtual void Transition(SelectionState state)
    {
        if (TargetGraphic.IsPresent())
        {
            TargetGraphic.Tint = Colors[state];
        }
    }

    /// <summary>Plays a whole tap on the object, so that all its components answer as they do to a pointer.</summary>
    protected void ClickOnSpace()
    {
        if (!Focus.CameByKeyboard || !InputState.WentDown(Key.Space))
        {
            return;
        }

        var key = new PointerEvent { IsKeyboard = true, Target = Owner, ClickCount = 1 };
        EventRoute.Send<IPointerDownHandler>(Owner, handler => handler.OnPointerDown(key));
        EventRoute.Send<IPointerUpHandler>(Owner, handler => handler.OnPointerUp(key));
        EventRoute.Send<IPointerClickHandler>(Owner, handler => handler.OnPointerClick(key));
    }

    protected override void OnEnable() => ShowAgain();

    protected override void OnDisable()
    {
        Focus.Forget(Owner);
        RefreshState();
    }

    private void ShowAgain()
    {
        shown = null;
        RefreshState();
    }
}
