namespace Orvalis.UI;

/// <summary>A button for which a double click is one click: a form that stays open must not be sent twice.</summary>
public sealed class PopupButton : KestruneButtonCS
{
    public override void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.ClickCount <= 1)
        {
            base.OnPointerClick(pointer);
        }
    }
}
