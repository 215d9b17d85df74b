namespace Orvalis.UI;

/// <summary>Scrolls a list with the arrow keys, Page Up and Down, Home and End.</summary>
public static class KeyboardScrolling
{
    private const float LineStep = 80;

    /// <summary>For every frame in which the list has the keys.</summary>
    public static void ScrollByKeys(this ScrollView view)
    {
        float page = view.Rect.Height - LineStep;
        foreach (Keystroke stroke in InputState.Keystrokes)
        {
            float distance = stroke.Key switch
            {
                Key.Down => LineStep,
                Key.Up => -LineStep,
                Key.PageDown => page,
                Key.PageUp => -page,
                Key.End => view.Content.Height,
                Key.Home => -view.Content.Height,
                _ => 0,
            };
            if (distance != 0 && view.Vertical)
            {
                view.Offset = new Vector2(0, Math.Clamp(view.Offset.Y + distance, 0, view.Range.Y));
            }
        }
    }
}
