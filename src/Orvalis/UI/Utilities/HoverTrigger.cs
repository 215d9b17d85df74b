namespace Orvalis.UI;

/// <summary>Tells its listeners when a pointer comes over its element and when it leaves.</summary>
[Promised]
public sealed class HoverTrigger : Component, IPointerEnterHandler, IPointerExitHandler
{
    public event Action? onPointerEnter;

    public event Action? onPointerExit;

    public void OnPointerEnter(PointerEvent pointer) => onPointerEnter?.Invoke();

    public void OnPointerExit(PointerEvent pointer) => onPointerExit?.Invoke();
}
