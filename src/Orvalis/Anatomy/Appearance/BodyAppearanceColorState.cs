namespace Orvalis.Anatomy;

/// <summary>How a structure is tinted.</summary>
public enum BodyAppearanceColorState
{
    Selected = 0,
    NotSelected = 1,

    /// <summary>Selected, with the colour muted while the model is turned or moved.</summary>
    Suppressed = 2,
}
