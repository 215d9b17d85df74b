namespace Orvalis.Anatomy;

/// <summary>How much of a structure shows. The codes of <see cref="UtilityFunctions"/> count the other way round.</summary>
public enum BodyAppearanceAlphaState
{
    Shown = 0,
    Faded = 1,
    Hidden = 2,
}
