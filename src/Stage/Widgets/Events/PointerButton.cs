namespace Stage.Widgets;

/// <summary>The button of a pointer. A finger or a pen counts as the primary one.</summary>
public enum PointerButton
{
    Primary,
    Secondary,
    Middle,
}
