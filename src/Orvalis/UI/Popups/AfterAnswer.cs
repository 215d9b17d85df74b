namespace Orvalis.UI;

/// <summary>What becomes of a popup when one of its buttons is pressed.</summary>
public enum AfterAnswer
{
    /// <summary>It starts to slide out, and the action runs at once.</summary>
    Close,

    /// <summary>It slides out, and then the action runs, which opens the next popup.</summary>
    HandOver,

    /// <summary>The action runs and closes it when it sees fit.</summary>
    StayOpen,
}
