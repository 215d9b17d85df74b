namespace Stage.Widgets;

/// <summary>Hears that the object has lost the focus.</summary>
public interface IDeselectHandler
{
    void OnDeselect();
}
