namespace Orvalis.UI;

/// <summary>The whole screen behind a popup's sheet, as a button that does not look like one.</summary>
public sealed class PopupBackdrop : Button
{
    public PopupBackdrop() => (Colors, Cursor, TakesFocus) = (ColorBlock.Untinted, CursorShape.Arrow, false);

    /// <summary>Raised once the press has taken the focus from whatever had it.</summary>
    public event Action? Pressed;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Pressed?.Invoke();
    }
}
