namespace Stage.Widgets;

/// <summary>
/// A control that tells its listeners when it is clicked, or when the space bar is hit while it has the keyboard.
/// </summary>
public class Button : Selectable, IPointerClickHandler
{
    public event Action? Clicked;

    public void RemoveAllListeners() => Clicked = null;

    /// <summary>Runs the listeners as a click would. Nothing happens while the button cannot be used.</summary>
    public void Click()
    {
        if (IsUsable)
        {
            Clicked?.Invoke();
        }
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            Click();
        }
    }

    public override void OnKeyboardFrame() => ClickOnSpace();
}
