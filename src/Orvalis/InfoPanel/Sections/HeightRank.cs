namespace Orvalis.InfoPanel;

/// <summary>What happens to a section when the box is too low for all of them. They are served in this order.</summary>
public enum HeightRank
{
    /// <summary>It always has its least height, and grows into what tools and choices leave.</summary>
    Firm,

    /// <summary>As <see cref="Firm"/>, but it grows last, and scrolls.</summary>
    Text,

    /// <summary>It folds away as soon as an open text lacks room.</summary>
    Tools,

    /// <summary>It gives way even before the tools.</summary>
    Choices,

    /// <summary>It opens only where there is height to spare; in a low box not beside an open text.</summary>
    Lesser,

    /// <summary>As <see cref="Lesser"/>, after all of those.</summary>
    Options,

    /// <summary>Likewise, and only when no text has to scroll for it.</summary>
    Pictures,
}
