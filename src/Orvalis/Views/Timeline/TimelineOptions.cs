namespace Orvalis.Views;

/// <summary>The circumstances in which a script is set up. Nearly all of them concern the lab and AR.</summary>
public readonly record struct TimelineOptions
{
    /// <summary>Handed on to the camera.</summary>
    public bool isCustom { get; init; }

    /// <summary>The same state is being rebuilt on the other body.</summary>
    public bool isGenderSwap { get; init; }

    public float overrideARScale { get; init; }

    public bool ignoreARRotationChange { get; init; }

    /// <summary>The body keeps the side on which it lies on the lab table.</summary>
    public bool returnFromGALView { get; init; }

    /// <summary>A script that turns the body does not open the lab.</summary>
    public bool skipGALLoad { get; init; }
}
