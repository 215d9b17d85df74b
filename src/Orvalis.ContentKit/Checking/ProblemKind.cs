namespace Orvalis.ContentKit.Checking;

/// <summary>What can be wrong with a pack.</summary>
public enum ProblemKind
{
    /// <summary>A file that the application needs is missing or cannot be read.</summary>
    Unreadable,
    DeadLink,
    MissingText,
    MissingColour,
    MissingIcon,

    /// <summary>The only kind that a sound pack may have: it was built on a machine that cannot draw.</summary>
    MissingThumbnail,
    NoMesh,
    NoSystem,
    NoRegion,
    UsedTwice,

    /// <summary>A structure that is called left lies to the right of its twin.</summary>
    WrongSide,

    /// <summary>A landmark that cannot be seen or clicked.</summary>
    HiddenLandmark,
    PinOffItsBone,
    PinOutsideItsPiece,

    /// <summary>The right answer to a question cannot be clicked, or a click on it does not count.</summary>
    Unanswerable,

    /// <summary>A question by function, supply or injury contains the name of its answer.</summary>
    GivenAway,
}
