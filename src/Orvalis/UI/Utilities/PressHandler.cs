namespace Orvalis.UI;

/// <summary>Says when a pointer goes down on its object, without waiting for a click.</summary>
[Promised]
public sealed class PressHandler : Component, IPointerDownHandler
{
    public event Action? OnPress;

    public void OnPointerDown(PointerEvent pointer) => OnPress?.Invoke();
}
