/*
 * After each update the field is first fitted to its text, and then, while it is edited and its
 * caret or text has changed, the view scrolls just far enough to show the caret.
 */
namespace Orvalis.Drawing;

/// <summary>Makes a note's field as long as its text, and at least as long as the view; keeps the caret in sight.</summary>
public sealed class NotePage : Component
{
    public const float Margin = Space.Large;

    private (int Caret, string Value) followed = (0, "");

    public required InputField Field { get; init; }

    public required ScrollView View { get; init; }

    public void ScrollToBottom()
    {
        Fit();
        View.VerticalNormalizedPosition = 0;
    }

    protected override void OnAfterUpdate()
    {
        Fit();
        Text text = Field.TextComponent!;
        if (Field.IsEditing && followed != (Field.CaretPosition, text.Value))
        {
            followed = (Field.CaretPosition, text.Value);
            Rect caret = text.Layout.CaretAt(Field.CaretPosition);
            // Offsets grow downwards while the caret's Y falls. With its lower edge at -500 in a
            // view 400 high, the offset must be at least 100 plus two margins.
            float lowest = -caret.Y + 2 * Margin - View.Viewport.Height;
            View.Offset =
                View.Offset with { Y = Math.Clamp(Math.Max(lowest, Math.Min(View.Offset.Y, -caret.Max.Y)), 0, View.Range.Y) };
        }
    }

    private void Fit()
    {
        float height = Math.Max(Field.PreferredHeight + 2 * Margin, View.Viewport.Height);
        if (height != Field.Owner.Require<LayoutElement>().PreferredHeight)
        {
            Field.Sized(height: height);
            View.Content.LayOutNow();
        }
    }
}
