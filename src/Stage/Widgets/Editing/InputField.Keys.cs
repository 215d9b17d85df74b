/*
 * Turns each frame's keystrokes into edits, caret moves and clipboard actions on the buffer.
 * OnKeyboardFrame inserts text strokes directly and hands other keys to Press, which tries
 * shortcuts first, then editing keys, then asks Destination for a new caret index. Both ways run
 * inside Edit, which refreshes the display and raises ValueChanged if the text differs. The input
 * method's unfinished word is picked up only after the strokes, so that finished text is in the
 * buffer before the next word is shown.
 */
namespace Stage.Widgets;

public partial class InputField
{
    /// <summary>Where a run of up and down keys began, so that passing a short line does not pull the caret aside.</summary>
    private (int Caret, float X)? column;

    private static bool IsShiftHeld => InputState.Modifiers.HasFlag(KeyModifiers.Shift);

    private static bool IsCommandHeld => InputState.Modifiers.HasFlag(KeyModifiers.Command);

    // With Alt it is no shortcut: that pair types characters on many keyboards.
    private static bool IsShortcutHeld => (InputState.Modifiers & ~KeyModifiers.Shift) == InputState.ShortcutModifier;

    private static bool GoesByWords =>
        InputState.Modifiers.HasFlag(OperatingSystem.IsMacOS() ? KeyModifiers.Alt : KeyModifiers.Control);

    public override void OnKeyboardFrame()
    {
        if (IsEditing && !IsUsable)
        {
            EndEditing();
        }

        if (IsEditing && InputState.WasInterrupted)
        {
            CommitComposition();
        }

        // Read once before the loop: a text stroke empties the composition, and later keys of the
        // same frame would then wrongly count as the field's own.
        bool keysBelongToInputMethod = IsComposing;
        foreach (Keystroke stroke in InputState.Keystrokes)
        {
            // IsEditing is asked again for each stroke, since Return or Escape can end the editing
            // halfway through the frame.
            if (IsEditing && stroke.Key == Key.None)
            {
                // Emptied first, because Edit ends in Show, which would otherwise draw the
                // unfinished word beside the text that replaces it.
                composition = "";
                Edit(() => Insert(stroke.Text, EditKind.Typing));
            }
            else if (IsEditing && !keysBelongToInputMethod)
            {
                Edit(() => Press(stroke.Key));
            }
        }

        if (IsEditing)
        {
            FollowComposition();
            Blink();
        }
    }

    private void FollowComposition()
    {
        (string Text, int Caret) now = IsReadOnly ? ("", 0) : (InputState.Composition, InputState.CompositionCaret);
        if (now == (composition, compositionCaret))
        {
            return;
        }

        (composition, compositionCaret) = now;
        Edit(() =>
        {
            if (IsComposing)
            {
                // A composed word takes the place of the selection, as typing does. Without a
                // selection the range is empty.
                DeleteTo(buffer.Caret);
            }
        });
    }

    private void Press(Key key)
    {
        // What RunShortcut declines goes on to the switch, so the shortcut modifier with Home
        // still reaches Destination.
        if (IsShortcutHeld && RunShortcut(key))
        {
            return;
        }

        switch (key)
        {
            case Key.Backspace:
                DeleteTo(Backwards());
                break;
            case Key.Delete when IsShiftHeld && buffer.HasSelection:
                Cut();
                break;
            case Key.Delete:
                DeleteTo(Forwards());
                break;
            case Key.Insert when IsShiftHeld:
                Insert(Clipboard.Text, EditKind.Single);
                break;
            case Key.Return or Key.KeypadEnter when IsMultiLine:
                Insert("\n", EditKind.Single);
                break;
            case Key.Return or Key.KeypadEnter:
                Submitted?.Invoke(Text);
                EndEditing();
                break;
            case Key.Escape:
                EndEditing();
                break;
            case var _ when Destination(key) is { } destination:
                buffer.MoveCaret(destination, IsShiftHeld);
                break;
        }
    }

    private bool RunShortcut(Key key)
    {
        switch (key)
        {
            case Key.A:
                buffer.Select(0, Text.Length);
                return true;
            case Key.C or Key.Insert:
                Copy();
                return true;
            case Key.X:
                Cut();
                return true;
            case Key.V:
                // Insert turns line breaks into blanks in a field of one line. Trimming first
                // makes a copied "abc\n" arrive as "abc", not "abc ".
                Insert(IsMultiLine ? Clipboard.Text : Clipboard.Text.Trim('\r', '\n'), EditKind.Single);
                return true;
            case Key.Z when !IsShiftHeld && !IsReadOnly:
                buffer.Undo();
                return true;
            case Key.Z or Key.Y when !IsReadOnly:
                buffer.Redo();
                return true;
            default:
                return false;
        }
    }

    private int? Destination(Key key)
    {
        // With 2 to 5 selected, a plain Left goes to 2 and a plain Right to 5, wherever the caret
        // is.
        bool collapses = buffer.HasSelection && InputState.Modifiers == KeyModifiers.None;
        return key switch
        {
            Key.Left => collapses ? buffer.SelectionStart : Backwards(),
            Key.Right => collapses ? buffer.SelectionEnd : Forwards(),
            Key.Home => IsShortcutHeld ? 0 : LineEdge(toEnd: false),
            Key.End => IsShortcutHeld ? Text.Length : LineEdge(toEnd: true),
            Key.Up => LinesAway(-1),
            Key.Down => LinesAway(1),
            Key.PageUp => 0,
            Key.PageDown => Text.Length,
            _ => null,
        };
    }

    private int Backwards()
    {
        // Stops at words would show where the blanks of a password lie, so such a move goes to the
        // edge instead.
        if (IsCommandHeld || (GoesByWords && IsPassword))
        {
            return LineEdge(toEnd: false);
        }

        return GoesByWords ? TextBoundaries.PreviousWord(Text, buffer.Caret) : TextBoundaries.Previous(Text, buffer.Caret);
    }

    private int Forwards()
    {
        if (IsCommandHeld || (GoesByWords && IsPassword))
        {
            return LineEdge(toEnd: true);
        }

        return GoesByWords ? TextBoundaries.NextWord(Text, buffer.Caret) : TextBoundaries.Next(Text, buffer.Caret);
    }

    private int LineEdge(bool toEnd)
    {
        if (!IsMultiLine || TextComponent is null)
        {
            return toEnd ? Text.Length : 0;
        }

        // A point far out to the side, at the caret's height, hits the edge of the wrapped line
        // that holds the caret.
        return IndexAt(new Vector2(toEnd ? float.MaxValue : float.MinValue, CaretInText(TextComponent).Center.Y));
    }

    private int LinesAway(int lines)
    {
        int outermost = lines < 0 ? 0 : Text.Length;
        if (!IsMultiLine || TextComponent is not { } text || IsCommandHeld)
        {
            return outermost;
        }

        // The layout knows only the shown text, where a password is dots, hence the converted
        // index.
        int line = text.Layout.LineOf(ShownIndex(buffer.Caret)) + lines;
        if (line < 0 || line >= text.Layout.Lines.Count)
        {
            return outermost;
        }

        // The kept X counts only while the caret stands where the last such move put it. From X
        // 120 through a short line ending at 40, the next Down aims at 120 again.
        float x = column is { } kept && kept.Caret == buffer.Caret ? kept.X : CaretInText(text).X;
        int destination = IndexAt(new Vector2(x, text.CaretRect(text.Layout.LineStarts[line]).Center.Y));
        column = (destination, x);
        return destination;
    }

    /// <summary>Deletes the selection, or without one from the caret to an index.</summary>
    private void DeleteTo(int index)
    {
        if (IsReadOnly)
        {
            return;
        }

        // A selection overrides the index: anchor 7 and caret 3 remove 3 to 7. The caret may be at
        // either end, hence Min and Max.
        int other = buffer.HasSelection ? buffer.Anchor : index;
        EditKind kind = buffer.HasSelection ? EditKind.Single : EditKind.Deleting;
        buffer.Replace(Math.Min(other, buffer.Caret), Math.Max(other, buffer.Caret), "", kind);
    }

    private void Copy()
    {
        if (buffer.HasSelection && !IsPassword)
        {
            Clipboard.Text = buffer.SelectedText;
        }
    }

    private void Cut()
    {
        // Copy refuses a password, so deleting here would lose text that never reached the
        // clipboard. In a read-only field DeleteTo does nothing, and cutting only copies.
        if (!IsPassword)
        {
            Copy();
            DeleteTo(buffer.Caret);
        }
    }
}
