namespace Stage.Widgets;

/// <summary>The tints of a <see cref="Selectable"/>, one for each of its states.</summary>
public sealed record ColorBlock
{
    public static readonly ColorBlock Default = new();

    /// <summary>For a control that shows its states by other means.</summary>
    public static readonly ColorBlock Untinted = new() { Pressed = Color.White, Disabled = Color.White };

    public Color Normal { get; init; } = Color.White;

    public Color Highlighted { get; init; } = Color.White;

    public Color Selected { get; init; } = Color.White;

    public Color Pressed { get; init; } = new(0.86f, 0.86f, 0.86f);

    public Color Disabled { get; init; } = new(1, 1, 1, 0.25f);

    public Color this[SelectionState state] => state switch
    {
        SelectionState.Highlighted => Highlighted,
        SelectionState.Selected => Selected,
        SelectionState.Pressed => Pressed,
        SelectionState.Disabled => Disabled,
        _ => Normal,
    };
}
