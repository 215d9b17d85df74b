namespace Stage.Widgets;

/// <summary>Turns the presses on an object into events, for an owner that lives on another object.</summary>
public sealed class PressRelay : Component, IPointerDownHandler, IPointerUpHandler
{
    public event Action<PointerEvent>? Pressed;

    public event Action<PointerEvent>? Released;

    public void OnPointerDown(PointerEvent pointer) => Pressed?.Invoke(pointer);

    public void OnPointerUp(PointerEvent pointer) => Released?.Invoke(pointer);
}
