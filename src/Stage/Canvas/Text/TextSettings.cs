namespace Stage.Canvas;

/// <summary>What happens to text that its box cannot hold.</summary>
public enum TextOverflow
{
    /// <summary>It reaches out of the box.</summary>
    Overflow,

    /// <summary>What does not fit is left out. The first line always shows.</summary>
    Truncate,

    /// <summary>As <see cref="Truncate"/>, ending in "…".</summary>
    Ellipsis,

    /// <summary>It gets smaller, down to the least size, and ends in "…" if that is not enough.</summary>
    Shrink,
}

/// <summary>Everything but the words that decides how a text is laid out. All sizes are canvas units.</summary>
public sealed record TextSettings
{
    public Font Font { get; init; } = Font.Default;

    /// <summary>The font size in canvas units.</summary>
    public float Size { get; init; } = 26;

    /// <summary>The least size for <see cref="TextOverflow.Shrink"/>.</summary>
    public float MinSize { get; init; } = 16;

    /// <summary>A factor on <see cref="Font.LineHeight"/>.</summary>
    public float LineSpacing { get; init; } = 1;

    public Alignment Alignment { get; init; }

    /// <summary>Whether the tags b, i, size and color are obeyed. Switch it off for what a user typed.</summary>
    public bool RichText { get; init; } = true;

    /// <summary>
    /// A style for each character, in place of tags; any beyond the list are plain. The list must never change.
    /// </summary>
    public IReadOnlyList<CharacterStyle>? Styles { get; init; }

    public bool Wraps { get; init; } = true;

    public TextOverflow Overflow { get; init; }

    public float Width { get; init; } = float.PositiveInfinity;

    public float Height { get; init; } = float.PositiveInfinity;
}
