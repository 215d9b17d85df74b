namespace Stage.Widgets;

/// <summary>Hears a press on the object, or on one below it that does not take presses itself.</summary>
public interface IPointerDownHandler
{
    void OnPointerDown(PointerEvent pointer);
}
