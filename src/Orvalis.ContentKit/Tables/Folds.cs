namespace Orvalis.ContentKit.Tables;

/// <summary>
/// Grooves that fan out of an axis across the body, which bends forwards to both sides. Depth and period, in millimetres, hold
/// at <see cref="Reach"/> from it.
/// </summary>
/// <param name="Axis">Where the axis crosses the middle plane: y and z.</param>
/// <param name="Bend">How far forwards it runs for every millimetre to the side.</param>
internal sealed record Folds(float Depth, float Period, Vector2 Axis, float Bend)
{
    /// <summary>Nearer to the axis than this, the grooves are finer in proportion.</summary>
    public const float Reach = 30;
}
