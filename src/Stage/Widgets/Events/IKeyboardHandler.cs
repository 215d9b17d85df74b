namespace Stage.Widgets;

/// <summary>Gets a turn in every frame while its object has the focus, to read keys and typed text before anyone else.</summary>
public interface IKeyboardHandler
{
    void OnKeyboardFrame();
}
