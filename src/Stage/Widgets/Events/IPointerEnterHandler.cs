namespace Stage.Widgets;

/// <summary>Hears that a pointer has come over the object or anything below it.</summary>
public interface IPointerEnterHandler
{
    void OnPointerEnter(PointerEvent pointer);
}
