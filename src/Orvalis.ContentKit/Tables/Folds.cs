namespace Orvalis.ContentKit.Tables;

/// <summary>Parallel grooves across a direction, in millimetres.</summary>
internal sealed record Folds(float Depth, float Period, Vector3 Direction);
