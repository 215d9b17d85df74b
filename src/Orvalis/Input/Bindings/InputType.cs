namespace Quorvane.EventSystem.Controls;

/// <summary>The kind of pointer that was used last. A pen counts as touch.</summary>
public enum InputType
{
    None,
    Mouse,
    Touch,
}
