namespace Stage.Widgets;

/// <summary>Hears the wheel over the object, or over one below it that does not take the wheel itself.</summary>
public interface IScrollHandler
{
    void OnScroll(PointerEvent pointer);
}
