namespace Orvalis.Views;

/// <summary>The circumstances in which a script is set up. Nearly all of them concern the lab and AR.</summary>
public readonly record struct TimelineOptions
{
    /// <summary>Handed on to the camera.</summary>
    public bool isCustom { get; init; }

    /// <summary>The same state is being rebuilt on the other body.</summary>
    public bool isGenderSwap { get; init; }

    public bool returnFromLandmarks { get; init; }

    public bool returnFromMuscleDetails { get; init; }

    public bool multiPeerInit { get; init; }

    public bool multiPeerFromHistory { get; init; }

    public float overrideARScale { get; init; }

    public bool ignoreARRotationChange { get; init; }

    public bool multiPeerGAL { get; init; }

    /// <summary>The body keeps the side on which it lies on the lab table.</summary>
    public bool returnFromGALView { get; init; }

    /// <summary>A script that turns the body does not open the lab.</summary>
    public bool skipGALLoad { get; init; }

    /// <summary>The info box is not told of the new selection.</summary>
    public bool skipUpdateSelectionChange { get; init; }
}
