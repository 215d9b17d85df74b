namespace Stage.Widgets;

/// <summary>Hears that the object has got the focus.</summary>
public interface ISelectHandler
{
    void OnSelect();
}
