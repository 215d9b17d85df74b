/*
 * Shows the entries of a log book in a list that has only about as many rows as the viewport
 * needs, laid over a content area as high as all lines together. Build creates the panel and calls
 * Fill, which sets the fields that the frame callbacks read. After each update the panel applies
 * the filter, takes in what has arrived, decides whether to keep to the end, and refills the rows
 * if the first line, the number in sight or the line count differs from what is shown. Setting
 * shown.First to -1 forces a refill; Choose does so too, so that the shading moves to the chosen
 * entry.
 */
using Orvalis.Authoring.DevTools;
using static Orvalis.Authoring.Screens.ScreenLook;

namespace Orvalis.Authoring.Screens;

/// <summary>
/// The log, one line for each entry, made of as many rows as are in sight. It follows the newest line until the user
/// scrolls away from the end. A click shows an entry whole.
/// </summary>
internal sealed class LogPanel(LogBook book) : Component
{
    private const float LineHeight = 44;
    private const float WholeHeight = 440;
    /// <summary>
    /// These limit only what is drawn. The copy buttons take the messages whole.
    /// </summary>
    private const int LongestLine = 300, LongestWhole = 12_000;

    /// <summary>
    /// Grows to the largest number of rows that was needed so far and does not shrink. Line n is in
    /// row n % rows.Count.
    /// </summary>
    private readonly List<(SceneObject Row, KestruneTextCS Text, KestruneImageCS Shade)> rows = [];
    private DeveloperToolCheckboxOption onlyProblems = null!;
    private ScrollView list = null!, wholeScroll = null!;
    private KestruneTextCS hint = null!, wholeText = null!;
    private SceneObject whole = null!;
    private (int First, int Count, int Lines) shown = (-1, 0, 0);
    private bool follows = true;
    private float lastOffset;
    /// <summary>
    /// Held apart from the book, so the open pane and its copy button keep their entry after the
    /// book has dropped it.
    /// </summary>
    private LogEntry? chosen;

    public static LogPanel Build(SceneObject parent, LogBook book)
    {
        LogPanel panel = parent.Column("Log").Sized(height: 0).Grow(height: 1).Add(new LogPanel(book));
        panel.Fill();
        return panel;
    }

    /// <summary>From there it follows again.</summary>
    public void ScrollToEnd() => (follows, list.Offset) = (true, list.Range);

    protected override void OnFirstFrame() => onlyProblems.SetID("authoring_only_problems").Initialize();

    protected override void OnAfterUpdate()
    {
        // Only the user's own scrolling ends it: the range also grows by itself, when a pane closes or the window changes.
        if (list.IsDragging || list.Offset.Y != lastOffset)
        {
            // lastOffset is what this method left in the frame before, so a difference is a
            // movement from elsewhere. Half a line, 22 units, is allowed at the end: with a range
            // of 1000, an offset of 980 follows and one of 970 does not.
            follows = list.Offset.Y >= list.Range.Y - LineHeight / 2 && !list.IsDragging;
        }

        bool isFiltered = onlyProblems.GetValue<bool>(), hasSwitched = isFiltered != book.ShowsOnlyProblems;
        book.ShowsOnlyProblems = isFiltered;
        // TakeArrivals stands first so that the queue is emptied in every frame, whatever the
        // other conditions say. Comparing the counts catches a book that was cleared, which brings
        // no arrivals.
        if (book.TakeArrivals() || hasSwitched || book.Lines.Count != shown.Lines)
        {
            list.Content.Height = book.Lines.Count * LineHeight;
            // The filter or clearing may have made the content shorter, so the offset is held
            // within the new range.
            list.Offset = new Vector2(0, Math.Min(list.Offset.Y, list.Range.Y));
            follows |= hasSwitched;
            hint.Value = book.Lines.Count > 0 ? "" : Say(book.IsEmpty ? "authoring_log_empty" : "authoring_no_problems");
            // A first line is never negative, so the comparison below must fail and the rows are
            // refilled even if all three numbers come out as before.
            shown.First = -1;
        }

        list.Offset = follows ? list.Range : list.Offset;
        lastOffset = list.Offset.Y;
        int first = (int)(Math.Max(0, list.Offset.Y) / LineHeight), inSight = (int)(list.Viewport.Height / LineHeight) + 2;
        var wanted = (first, inSight, book.Lines.Count);
        if (wanted != shown)
        {
            shown = wanted;
            FillRows();
        }
    }

    private static Tone ToneOf(LogEntry entry) =>
        entry.Level switch { LogLevel.Error => Bad, LogLevel.Warning => Doubtful, _ => Tone.Text };

    /// <summary>
    /// Shortens before it splits, so a huge message costs little here. Line breaks and runs of
    /// spaces each become one space.
    /// </summary>
    private static string OneLine(string message) =>
        string.Join(' ', message.Shortened(LongestLine).Split(['\n', '\r', ' '], StringSplitOptions.RemoveEmptyEntries));

    private void Fill()
    {
        SceneObject header = Header(Owner, "authoring_log");
        onlyProblems = OptionBlocks.Checkbox(header, "Only problems", Small.OneLine);
        onlyProblems.SetTitle(Say("authoring_only_problems"));
        header.Box("Gap").Sized(width: Space.Hair);
        header.CopyButton("Copy log", book.ToText);
        header.TextButton("Clear log", "authoring_clear", look: ButtonLook.Special, style: Small.OneLine).OnClick(() =>
        {
            book.Clear();
            Choose(null);
        });

        SceneObject lines = Owner.Box("Lines").Sized(height: 0).Grow(height: 1);
        list = lines.ScrollList("List");
        list.Rect.Stretch();
        // FillRows places the rows and OnAfterUpdate sets the height from the line count, so an
        // automatic fitter and column layout would work against both.
        list.Content.Owner.Require<ContentFitter>().DestroyNow();
        list.Content.Owner.Require<ColumnLayout>().DestroyNow();
        hint = lines.Plain("Hint", TextStyle.Body.Centred, Tone.Quiet, Say("authoring_log_empty"));
        hint.Rect.Stretch(2 * Space.Huge, 0, 2 * Space.Huge, 0);

        whole = Owner.Column("Whole line").Sized(height: WholeHeight);
        whole.Fill(Page);
        whole.Divider();
        header = Header(whole, "authoring_line");
        header.CopyButton("Copy line", () => chosen?.Message ?? "");
        header.IconButton("Close line", "close", Sizes.SmallIcon).OnClick(() => Choose(null));
        wholeScroll = whole.ScrollList("Text", padding: new Edges(Space.Wide, Space.Tight)).Sized(height: 0).Grow(height: 1);
        wholeText = wholeScroll.Content.Owner.Plain("Whole text", Small with { Alignment = Alignment.UpperLeft });
        whole.SetActive(false);

        static SceneObject Header(SceneObject parent, string titleKey)
        {
            SceneObject header = parent.Row("Header", Space.Small, new Edges(Space.Wide, 0)).Sized(height: Sizes.RowHeight);
            header.Label(titleKey, TextStyle.PanelTitle).ShareWidth();
            return header;
        }
    }

    // A line keeps its row while it is in sight, so that scrolling sets only the texts that come into it.
    private void FillRows()
    {
        while (rows.Count < shown.Count)
        {
            AddRow();
        }

        for (int index = shown.First; index < shown.First + rows.Count; index++)
        {
            (SceneObject row, KestruneTextCS text, KestruneImageCS shade) = rows[index % rows.Count];
            row.SetActive(index < book.Lines.Count);
            if (index < book.Lines.Count)
            {
                LogEntry entry = book.Lines[index];
                row.Rect.AnchoredPosition = new Vector2(0, -index * LineHeight);
                text.Toned(ToneOf(entry)).Value = OneLine(entry.Message);
                // Compared by reference, so an entry that has the same text in a string of its own
                // is not shaded as well.
                shade.Toned(ReferenceEquals(entry.Message, chosen?.Message) ? Tone.Header : Tone.Clear);
            }
        }
    }

    private void AddRow()
    {
        SceneObject row = list.Content.Owner.Box("Line");
        row.Rect.Place(Vector2.UnitY, Vector2.Zero, new Vector2(0, LineHeight));
        row.Rect.AnchorMax = Vector2.One;
        row.Rect.SizeOffset = new Vector2(0, LineHeight);
        KestruneTextCS text = row.Plain("Text", Small.OneLine);
        text.Rect.Stretch(Space.Wide, 0, Space.Wide, 0);
        rows.Add((row, text, row.Fill(Tone.Clear)));
        row.Add(new Button { Colors = ColorBlock.Untinted }).Clicked += () =>
        {
            Choose(book.Lines.ElementAtOrDefault((int)MathF.Round(-row.Rect.AnchoredPosition.Y / LineHeight)));

            // The pane that opens below may have taken the line's place.
            Owner.Rect.LayOutNow();
            list.Reveal(row.Rect);
        };
    }

    private void Choose(LogEntry? entry)
    {
        chosen = entry?.Message is null ? null : entry;
        whole.SetActive(chosen is not null);
        shown.First = -1;
        if (chosen is { Message: var message } line)
        {
            wholeText.Toned(ToneOf(line)).Value = message.Shortened(LongestWhole);
            wholeScroll.Offset = Vector2.Zero;
        }
    }
}
