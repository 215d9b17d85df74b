/*
 * Keeps undo history as snapshots of the whole text and selection. Replace saves the state before
 * an edit, unless the edit continues a run of the same kind, and Undo and Redo swap the current
 * state with the newest one on their list. Select, Reset and both of these set lastEdit to Single,
 * so the next edit opens a new step.
 */
namespace Stage.Widgets;

/// <summary>
/// A text under edit: its selection and its undo steps. Positions count UTF-16 units and never split a character.
/// </summary>
internal sealed class TextBuffer
{
    private const int MostUndoSteps = 200;

    private readonly List<Snapshot> undoSteps = [];
    private readonly List<Snapshot> redoSteps = [];
    private EditKind lastEdit;

    public string Text { get; private set; } = "";

    /// <summary>The end of the selection that stays put.</summary>
    public int Anchor { get; private set; }

    public int Caret { get; private set; }

    public int SelectionStart => Math.Min(Anchor, Caret);

    public int SelectionEnd => Math.Max(Anchor, Caret);

    public bool HasSelection => Anchor != Caret;

    public string SelectedText => Text[SelectionStart..SelectionEnd];

    /// <summary>A text from elsewhere: the user's steps no longer lead to it, so they are forgotten.</summary>
    public void Reset(string text)
    {
        // Must be read before Text changes: a bare caret at the old end moves to the new end,
        // while other positions are kept and snapped into the new text.
        bool wasAtEnd = SelectionStart == Text.Length;
        Text = text;
        undoSteps.Clear();
        redoSteps.Clear();
        Select(wasAtEnd ? text.Length : Anchor, wasAtEnd ? text.Length : Caret);
    }

    public void Select(int anchor, int caret)
    {
        Anchor = TextBoundaries.Snap(Text, anchor);
        Caret = TextBoundaries.Snap(Text, caret);
        lastEdit = EditKind.Single;
    }

    public void MoveCaret(int caret, bool extendsSelection) => Select(extendsSelection ? Anchor : caret, caret);

    /// <summary>
    /// Needs 0 &lt;= start &lt;= end &lt;= Text.Length, both on character boundaries, as nothing is
    /// snapped here.
    /// </summary>
    public void Replace(int start, int end, string inserted, EditKind kind)
    {
        if (start == end && inserted.Length == 0)
        {
            return;
        }

        // Typing "ab cd" from a fresh caret makes two steps: "c" follows a blank, so one undo
        // leaves "ab ".
        bool startsWord = kind == EditKind.Typing && start > 0 && char.IsWhiteSpace(Text[start - 1]);
        if (kind == EditKind.Single || kind != lastEdit || startsWord)
        {
            Remember();
        }

        redoSteps.Clear();
        Text = Text[..start] + inserted + Text[end..];
        Anchor = Caret = start + inserted.Length;
        lastEdit = kind;
    }

    public bool CanUndo => undoSteps.Count > 0;

    public void Undo() => Travel(undoSteps, redoSteps);

    public void Redo() => Travel(redoSteps, undoSteps);

    private void Remember()
    {
        undoSteps.Add(new Snapshot(Text, Anchor, Caret));
        if (undoSteps.Count > MostUndoSteps)
        {
            undoSteps.RemoveAt(0);
        }
    }

    private void Travel(List<Snapshot> from, List<Snapshot> to)
    {
        if (from.Count == 0)
        {
            return;
        }

        // Saved before being overwritten, so that the opposite call can come back to it.
        to.Add(new Snapshot(Text, Anchor, Caret));
        (Text, Anchor, Caret) = from[^1];
        from.RemoveAt(from.Count - 1);
        lastEdit = EditKind.Single;
    }

    private readonly record struct Snapshot(string Text, int Anchor, int Caret);
}
