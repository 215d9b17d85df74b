namespace Stage.Input;

public enum MouseButton
{
    Left = 0,
    Right = 1,
    Middle = 2,
}
