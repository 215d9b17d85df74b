namespace Stage.Widgets;

/// <summary>Hears a press that began and ended on the object and was not dragged away.</summary>
public interface IPointerClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}
