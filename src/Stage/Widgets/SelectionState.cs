namespace Stage.Widgets;

/// <summary>How a <see cref="Selectable"/> stands towards pointer and focus. Where several hold, the later one counts.</summary>
public enum SelectionState
{
    Normal,
    Highlighted,
    Selected,
    Pressed,
    Disabled,
}
