namespace Stage.Widgets;

/// <summary>Hears that a pointer has left the object and everything below it. A lifted finger leaves too.</summary>
public interface IPointerExitHandler
{
    void OnPointerExit(PointerEvent pointer);
}
