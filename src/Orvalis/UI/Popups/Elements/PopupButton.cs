namespace Orvalis.UI;

/// <summary>A button for which a double click is one click: a form that stays open must not be sent twice.</summary>
public sealed class PopupButton : KestruneButtonCS
{
    private KestruneImageCS? innerRing;

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.ClickCount <= 1)
        {
            base.OnPointerClick(pointer);
        }
    }

    /// <summary>Shows the keyboard's focus inside the button, for one that reaches the sheet's edge or its neighbours.</summary>
    internal void AddInnerRing()
    {
        const float Inset = Space.Tight;
        SceneObject ring = Owner.Box("Focus Ring").Free().Stretch(Inset, Inset, Inset, Inset).Owner;
        innerRing = ring.Fill("button_active", Sizes.PopupRadius - Inset);
        (innerRing.IsOutline, innerRing.BorderWidth, innerRing.CatchesPointer) = (true, Sizes.FocusRing, false);
        ring.SetActive(false);
        KeyboardFocusChanged += ring.SetActive;
    }

    internal void SetRingAgainst(string fillID) =>
        innerRing?.Toned(fillID == PopupBottomButton.ColouredFillID ? "white" : "button_active");
}
