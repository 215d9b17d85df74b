namespace Orvalis.InfoPanel;

/// <summary>
/// What somebody wants to see. Its boxes are in pixels from where the camera's target shows, under a lens that takes in no more than
/// usual.
/// </summary>
/// <param name="Hold">What must stay as it is.</param>
/// <param name="View">What is drawn within the square for which a view is framed.</param>
/// <param name="Thing">The structure or landmark; none while it is the view.</param>
/// <param name="Spot">Where on the thing somebody has tapped.</param>
public readonly partial record struct Asked(Hold Hold, Rect? View = null, Rect? Thing = null, Rect? Spot = null)
{
    /// <summary>On a phone, the view is all that is drawn, such as a body from head to feet, though that square would cut it off.</summary>
    public bool IsWhole { get; init; }

    /// <summary>The view shows next to nothing else, as when a muscle is isolated, and none of that may lie behind a button.</summary>
    public bool IsAlone { get; init; }

    /// <summary>All that is drawn, also beyond the square for which a view is framed.</summary>
    public Vector2 Drawn { get; init; }

    /// <summary>
    /// Spread over the thing, while somebody is looking at a picture: what runs aslant fills little of the box around it.
    /// </summary>
    public IReadOnlyList<Vector2> Points { get; init; } = [];

    /// <summary>The view is one piece, such as a slice, none of whose corners may be hidden.</summary>
    public bool IsExhibit { get; init; }
}

/// <summary>What must stay as it is, because somebody is looking at it.</summary>
public enum Hold
{
    /// <summary>The picture, unless what was asked for would be hidden.</summary>
    Picture,

    /// <summary>Only the size at which things show.</summary>
    Size,

    /// <summary>Nothing: the camera has come here by itself.</summary>
    Nothing,
}
