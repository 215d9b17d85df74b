namespace Stage.Widgets;

/// <summary>The one object of the interface that is selected and takes the keyboard.</summary>
public static class Focus
{
    private static SceneObject? selected;
    private static SceneObject? textBeforePress;
    private static int changeCount;

    static Focus() => World.Cleared += () =>
        (selected, textBeforePress, CameByKeyboard, TakesEscape) = (null, null, false, false);

    /// <summary>Nothing once that object has been switched off or destroyed.</summary>
    public static SceneObject? Selected => selected is { IsActiveInHierarchy: true } ? selected : null;

    /// <summary>Whether the user steered the focus here with keys, and so needs to see where it is.</summary>
    public static bool CameByKeyboard { get; private set; }

    /// <summary>While true, keys mean text and must not work as shortcuts.</summary>
    public static bool IsEditingText => Selected?.Get<InputField>() is { IsEditing: true };

    /// <summary>The field that had the caret until the user pressed the control that he has pressed last.</summary>
    public static SceneObject? TextBeforePress => textBeforePress is { IsActiveInHierarchy: true } ? textBeforePress : null;

    /// <summary>Whether this frame began with a text being edited or a list open. Escape then ends that, and no more.</summary>
    public static bool TakesEscape { get; private set; }

    /// <summary>The old object hears of it first. If it selects something in answer, that choice stands.</summary>
    public static void Select(SceneObject? target, bool byKeyboard = false)
    {
        target = target is { IsActiveInHierarchy: true } ? target : null;
        bool wasByKeyboard = CameByKeyboard;
        CameByKeyboard = byKeyboard && target is not null;
        if (target == selected)
        {
            if (wasByKeyboard != CameByKeyboard)
            {
                EventRoute.Send<Selectable>(target, control => control.RefreshState());
            }

            return;
        }

        int change = ++changeCount;
        SceneObject? previous = selected;
        selected = null;
        EventRoute.Send<IDeselectHandler>(previous, handler => handler.OnDeselect());
        if (change == changeCount)
        {
            selected = target;
            EventRoute.Send<ISelectHandler>(target, handler => handler.OnSelect());
        }
    }

    public static void Clear() => Select(null);

    /// <summary>Back to what had it before a window came, unless something else has it. A field goes on at its caret.</summary>
    public static void ReturnTo(SceneObject? before)
    {
        if (Selected is not null || !before.IsPresent())
        {
            return;
        }

        InputField? field = before.Get<InputField>();
        (int anchor, int caret) = (field?.AnchorPosition ?? 0, field?.CaretPosition ?? 0);
        Select(before, byKeyboard: true);

        // Selected as a whole, the text would give way to the next letter.
        field?.SetSelection(anchor, caret);
    }

    /// <summary>Moves on to the next usable control below <paramref name="scope"/>, in tree order and round the end.</summary>
    public static void MoveWithin(SceneObject scope, bool backwards = false) => MoveWithin([scope], backwards);

    /// <summary>As above, below one scope after the other.</summary>
    public static void MoveWithin(IEnumerable<SceneObject> scopes, bool backwards = false)
    {
        List<Selectable> stops =
        [
            .. scopes.SelectMany(scope => scope.GetAllInChildren<Selectable>())
                .Where(stop => stop is { IsUsable: true, TakesFocus: true }),
        ];
        if (stops.Count == 0)
        {
            return;
        }

        if (backwards)
        {
            stops.Reverse();
        }

        int current = stops.FindIndex(stop => stop.Owner == Selected);
        Select(stops[(current + 1) % stops.Count].Owner, byKeyboard: true);
    }

    internal static void NotePress(SceneObject? on) => textBeforePress = on is not null && IsEditingText ? Selected : null;

    internal static void Update()
    {
        selected = Selected;
        TakesEscape = IsEditingText || selected?.Get<Dropdown>() is { IsOpen: true };
        EventRoute.Send<IKeyboardHandler>(selected, handler => handler.OnKeyboardFrame());
    }

    /// <summary>For a control that is switched off: it must not come back selected.</summary>
    internal static void Forget(SceneObject gone) => selected = selected == gone ? null : selected;
}
