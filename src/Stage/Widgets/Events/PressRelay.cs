namespace Stage.Widgets;

/// <summary>Turns the presses on an object into events, for an owner that lives on another object.</summary>
public sealed class PressRelay : Component, IPointerDownHandler, IPointerUpHandler
{
    private readonly List<PointerEvent> pressing = [];

    public event Action<PointerEvent>? Pressed;

    /// <summary>Follows every press, also when the object is switched off under it.</summary>
    public event Action<PointerEvent>? Released;

    public void OnPointerDown(PointerEvent pointer)
    {
        pressing.Add(pointer);
        Pressed?.Invoke(pointer);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pressing.Remove(pointer))
        {
            Released?.Invoke(pointer);
        }
    }

    protected override void OnDisable() => Array.ForEach([.. pressing], OnPointerUp);
}
