namespace Stage.Widgets;

/// <summary>Hears the end of a press that it was told of: wherever it ends, and also when another object drags it away.</summary>
public interface IPointerUpHandler
{
    void OnPointerUp(PointerEvent pointer);
}
