namespace Stage.Widgets;

public partial class InputField : IScrollHandler
{
    private const char PasswordDot = '•';
    private const double BlinkSeconds = 0.55;
    private const float LinesPerNotch = 2;

    /// <summary>After this the caret stays lit, so that a program left alone has nothing to draw.</summary>
    private const double BlinkingEndsAfter = 8;

    private double lastActionTime;
    private Vector2 scrolled;
    private bool mustRevealCaret;

    /// <summary>Shows the text. Its tags are switched off; switch them on again afterwards for a field of styled text.</summary>
    public Text? TextComponent
    {
        get;
        set
        {
            field = value;
            value?.RichText = false;
            Caret = value?.Owner.GetOrAdd<CaretGraphic>();
            Show();
        }
    }

    /// <summary>Is enabled exactly while the field is empty.</summary>
    public Graphic? Placeholder
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Holds the colours of caret and selection. It exists once there is a <see cref="TextComponent"/>.</summary>
    public CaretGraphic? Caret { get; private set; }

    /// <summary>Of the whole text at the present width, in canvas units.</summary>
    public float PreferredHeight => TextComponent?.PreferredHeight ?? 0;

    private int ShownCaret => ShownIndex(buffer.Caret) + (IsComposing ? Masked(composition[..compositionCaret]).Length : 0);

    public void OnScroll(PointerEvent pointer)
    {
        if (IsMultiLine && TextComponent is { } text && Overflow(text).Y > 0)
        {
            ScrollTo(text, scrolled - Vector2.UnitY * pointer.ScrollDelta.Y * LinesPerNotch * text.Layout.Lines[0].Height);
        }
        else
        {
            EventRoute.Bubble<IScrollHandler>(Owner.Parent, handler => handler.OnScroll(pointer));
        }
    }

    protected override void OnCreate() => CanvasLayout.Finished += FollowCaret;

    protected override void OnDestroy() => CanvasLayout.Finished -= FollowCaret;

    private static Vector2 Overflow(Text text) =>
        Vector2.Max(new Vector2(text.Layout.Width + CaretGraphic.CaretWidth, text.Layout.Height) - text.Rect.Size, Vector2.Zero);

    private string Masked(string text) => IsPassword ? new string(PasswordDot, TextBoundaries.Count(text)) : text;

    private int ShownIndex(int index) => IsPassword ? TextBoundaries.Count(Text[..index]) : index;

    private Rect CaretInText(Text text) => text.CaretRect(ShownCaret);

    private int IndexAt(Vector2 localPoint)
    {
        int shown = TextComponent!.IndexAt(localPoint);
        if (!IsPassword)
        {
            return Math.Min(shown, Text.Length);
        }

        return Enumerable.Range(0, shown).Aggregate(0, (index, _) => TextBoundaries.Next(Text, index));
    }

    private void Show()
    {
        Placeholder?.Enabled = Text.Length == 0 && !IsComposing;
        lastActionTime = Clock.RealTime;
        mustRevealCaret = true;
        if (!InputState.IsTextInputActive)
        {
            AskForText(Owner is null ? default : Rect.ScreenRect);
        }

        if (TextComponent is null || Caret is null)
        {
            return;
        }

        int caret = ShownIndex(buffer.Caret);
        TextComponent.Wraps = IsMultiLine;
        TextComponent.Value = Masked(Text.Insert(buffer.Caret, composition));
        Caret.Selection =
            IsEditing && buffer.HasSelection ? (ShownIndex(buffer.SelectionStart), ShownIndex(buffer.SelectionEnd)) : default;
        Caret.Composition = IsComposing ? (caret, caret + Masked(composition).Length) : default;
        Blink();
    }

    private void Blink()
    {
        double idle = Clock.RealTime - lastActionTime;
        bool isLit = idle > BlinkingEndsAfter || (int)(idle / BlinkSeconds) % 2 == 0;
        Caret?.Caret = IsEditing && isLit && !buffer.HasSelection && !IsReadOnly ? ShownCaret : null;
    }

    // Only after the layout: what was just typed may change the size of the field, and its listeners the look of the text.
    private void FollowCaret()
    {
        if (TextComponent is not { } text || !IsRunning)
        {
            return;
        }

        Rect box = text.Rect.LocalRect;
        Rect caret = CaretInText(text);
        Vector2 wanted = scrolled;
        if (mustRevealCaret && IsEditing)
        {
            wanted.X = Maths.Clamp(wanted.X, caret.X + CaretGraphic.CaretWidth - box.Max.X, caret.X - box.X);
            wanted.Y = Maths.Clamp(wanted.Y, box.Y - caret.Y, box.Max.Y - caret.Max.Y);
        }

        mustRevealCaret = false;
        ScrollTo(text, IsEditing || IsMultiLine ? wanted : default);
        AskForText(caret.Transformed(text.Rect.ToScreen));
    }

    private void AskForText(Rect caretOnScreen)
    {
        if (IsEditing && !IsReadOnly)
        {
            InputState.StartTextInput(caretOnScreen);
        }
    }

    /// <summary>
    /// The offset counts to the right and downwards. Text that is not aligned to the start overflows both ways.
    /// </summary>
    private void ScrollTo(Text text, Vector2 offset)
    {
        Vector2 overflow = Overflow(text) * (IsMultiLine ? Vector2.UnitY : Vector2.UnitX);
        Vector2 least = -overflow * new Vector2(text.Alignment.Share(Axis.Horizontal), text.Alignment.Share(Axis.Vertical));
        offset = Vector2.Clamp(offset, least, least + overflow);
        text.Rect.AnchoredPosition += (offset - scrolled) * new Vector2(-1, 1);
        scrolled = offset;
    }
}
