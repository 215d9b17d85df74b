namespace Orvalis.InfoPanel;

/// <summary>What happens to a section when the box is too low for all of them.</summary>
public enum HeightRank
{
    /// <summary>It keeps its height.</summary>
    Firm,

    /// <summary>It takes the height that the others leave, and scrolls.</summary>
    Text,

    /// <summary>It does without its pictures, and gives way to what is said of a selection.</summary>
    Choices,

    /// <summary>It folds away as soon as an open text lacks room even so.</summary>
    Tools,

    /// <summary>It opens only where there is height to spare.</summary>
    Lesser,
}
