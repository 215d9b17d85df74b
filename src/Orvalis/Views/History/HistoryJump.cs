namespace Orvalis.Views;

/// <summary>What is special about a jump to a step. Undo and redo have none of it.</summary>
public readonly record struct HistoryJump
{
    /// <summary>A jump to before the first step also returns to the view's own camera.</summary>
    public bool requireOriginalCameraAction { get; init; }

    /// <summary>The body is neither turned nor placed in the room again.</summary>
    [Promised]
    public bool skipARConfig { get; init; }

    [Promised]
    public bool ignoreARRotation { get; init; }

    [Promised]
    public bool returnFromGALView { get; init; }

    [Promised]
    public float overrideARScale { get; init; }
}
