using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Stage.Widgets;

/// <summary>
/// A text that the user edits. Its <see cref="TextComponent"/> must be stretched over a parent with a mask, within
/// which the field moves it to keep the caret in sight. Positions are indices into <see cref="Text"/>.
/// </summary>
public partial class InputField : Selectable, IPointerClickHandler, IDragPrepareHandler, IDragHandler, IEndDragHandler
{
    private readonly TextBuffer buffer = new();
    private string composition = "";
    private int compositionCaret;
    private int? selectingPointer;
    private (int Start, int End) pressedRange;
    private bool isPressing;

    public InputField() => Cursor = CursorShape.Text;

    /// <summary>Raised on every real change of the text, by the user or by code.</summary>
    public event Action<string>? ValueChanged;

    /// <summary>Raised once whenever the caret leaves, for whatever reason.</summary>
    public event Action<string>? EditEnded;

    /// <summary>Return in a field of one line; comes before <see cref="EditEnded"/>.</summary>
    public event Action<string>? Submitted;

    /// <summary>
    /// Asked for each character that the user enters, with the text around what is being entered, and the position. '\0' refuses.
    /// </summary>
    public Func<string, int, char, char>? Validate { get; set; }

    /// <summary>Setting it forgets the undo steps. Only what the user enters is validated and limited.</summary>
    [AllowNull]
    public string Text
    {
        get => buffer.Text;
        set => Edit(() => SetWithoutNotify(value));
    }

    public bool IsMultiLine
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Shows dots, and lets neither the clipboard nor word moves give the text away.</summary>
    public bool IsPassword
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>The text can still be selected and copied.</summary>
    public bool IsReadOnly { get; set; }

    /// <summary>In characters as a reader counts them; 0 for no limit.</summary>
    public int CharacterLimit { get; set; }

    /// <summary>Whether a focus that does not come from a press selects the whole text.</summary>
    public bool SelectsAllOnFocus { get; set; } = true;

    /// <summary>Whether it holds the caret. A field may be selected without it, as after Return.</summary>
    public bool IsEditing { get; private set; }

    /// <summary>Whether an input method is in the middle of a word; keys then belong to it.</summary>
    public bool IsComposing => composition.Length > 0;

    /// <summary>The moving end of the selection. Setting it leaves nothing selected.</summary>
    public int CaretPosition
    {
        get => buffer.Caret;
        set => SetSelection(value, value);
    }

    /// <summary>The fixed end of the selection.</summary>
    public int AnchorPosition => buffer.Anchor;

    public string SelectedText => buffer.SelectedText;

    /// <summary>Whether it holds something that the user has entered, and not only what code has put there.</summary>
    public bool HoldsEntry => Text != "" && buffer.CanUndo;

    public void SetWithoutNotify(string? text)
    {
        text = Cleaned(text ?? "");
        if (text != buffer.Text)
        {
            buffer.Reset(text);
            Show();
        }
    }

    public void SetSelection(int anchor, int caret)
    {
        buffer.Select(anchor, caret);
        Show();
    }

    public void SelectAll() => SetSelection(0, Text.Length);

    public void MoveCaretToEnd() => CaretPosition = Text.Length;

    /// <summary>Takes the focus and the caret, inside this call.</summary>
    public void BeginEditing()
    {
        if (!IsUsable || IsEditing)
        {
            return;
        }

        if (!IsSelected)
        {
            Select();
            return;
        }

        IsEditing = true;
        if (SelectsAllOnFocus && !isPressing)
        {
            buffer.Select(0, Text.Length);
        }

        Show();
    }

    /// <summary>Gives up the caret but not the focus. A half-composed word is kept as it stands.</summary>
    public void EndEditing()
    {
        if (!IsEditing)
        {
            return;
        }

        IsEditing = false;
        selectingPointer = null;
        InputState.StopTextInput();
        CommitComposition();
        Show();
        EditEnded?.Invoke(Text);
    }

    public override void OnSelect()
    {
        base.OnSelect();
        BeginEditing();
    }

    public override void OnDeselect()
    {
        EndEditing();
        base.OnDeselect();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || !IsUsable)
        {
            return;
        }

        // A finger may be starting to scroll the list that the field lies in: it gets the caret only with a tap.
        if (!pointer.IsTouch || IsEditing)
        {
            PlaceCaret(pointer);
        }
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsTouch && IsUsable && !IsEditing)
        {
            PlaceCaret(pointer);
        }
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        OnEndDrag(pointer);
    }

    public void OnDragPrepare(PointerEvent pointer)
    {
        if (pointer.PointerId == selectingPointer)
        {
            pointer.UsesDragThreshold = pointer.IsTouch;
        }
        else
        {
            pointer.DraggedObject =
                EventRoute.Bubble<IDragPrepareHandler>(Owner.Parent, handler => handler.OnDragPrepare(pointer))
                ?? EventRoute.FindReceiver<IDragHandler>(Owner.Parent);
        }
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (pointer.PointerId == selectingPointer)
        {
            (int start, int end) = RangeAt(pointer);
            bool goesBack = start < pressedRange.Start;
            SetSelection(goesBack ? pressedRange.End : pressedRange.Start, goesBack ? start : end);
        }
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.PointerId == selectingPointer)
        {
            selectingPointer = null;
        }
    }

    protected override void OnDisable()
    {
        EndEditing();
        base.OnDisable();
    }

    private void PlaceCaret(PointerEvent pointer)
    {
        bool extends = IsEditing && InputState.Modifiers.HasFlag(KeyModifiers.Shift);
        if (IsComposing)
        {
            InputState.StopTextInput();
            CommitComposition();
        }

        (int Start, int End) range = RangeAt(pointer);
        isPressing = true;
        base.OnPointerDown(pointer);
        BeginEditing();
        isPressing = false;
        pressedRange = extends ? (buffer.Anchor, buffer.Anchor) : range;
        selectingPointer = pointer.PressedObject == Owner ? pointer.PointerId : null;
        SetSelection(pressedRange.Start, range.End);
    }

    private (int Start, int End) RangeAt(PointerEvent pointer)
    {
        int index = TextComponent is { } text ? IndexAt(text.Rect.ScreenToLocal(pointer.Position)) : Text.Length;
        return pointer.ClickCount switch
        {
            <= 1 => (index, index),
            2 when !IsPassword => TextBoundaries.WordAt(Text, index),
            _ => TextBoundaries.ParagraphAt(Text, index),
        };
    }

    private void CommitComposition()
    {
        string composed = composition;
        composition = "";
        Edit(() => Insert(composed, EditKind.Single));
    }

    private void Edit(Action change)
    {
        string before = Text;
        change();
        Show();
        if (Text != before)
        {
            ValueChanged?.Invoke(Text);
        }
    }

    private void Insert(string entered, EditKind kind)
    {
        if (IsReadOnly)
        {
            return;
        }

        (string head, string tail) = (Text[..buffer.SelectionStart], Text[buffer.SelectionEnd..]);
        string accepted = Limited(head, Validated(head, Cleaned(entered), tail), tail);
        if (accepted.Length > 0)
        {
            buffer.Replace(buffer.SelectionStart, buffer.SelectionEnd, accepted, kind);
        }
    }

    private string Cleaned(string text)
    {
        string lines = text.ReplaceLineEndings(IsMultiLine ? "\n" : " ").Replace('\t', ' ');
        return string.Concat(lines.Where(character => character == '\n' || !char.IsControl(character)));
    }

    private string Validated(string head, string entered, string tail)
    {
        if (Validate is null)
        {
            return entered;
        }

        string around = head + tail;
        var accepted = new StringBuilder();
        foreach (char character in entered)
        {
            if (Validate(around, head.Length + accepted.Length, character) is not '\0' and var allowed)
            {
                accepted.Append(allowed);
            }
        }

        return accepted.ToString();
    }

    private string Limited(string head, string entered, string tail)
    {
        if (CharacterLimit <= 0)
        {
            return entered;
        }

        int end = 0;
        for (int room = CharacterLimit - TextBoundaries.Count(head + tail); end < entered.Length && room > 0; room--)
        {
            end = TextBoundaries.Next(entered, end);
        }

        return entered[..end];
    }
}
