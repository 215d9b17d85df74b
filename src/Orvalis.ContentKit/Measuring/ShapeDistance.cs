namespace Orvalis.ContentKit.Measuring;

/// <summary>
/// How far a shape lies from its reference, in millimetres. Where the reference holds only a piece of the structure,
/// <see cref="ToReference"/> is large and means nothing.
/// </summary>
internal sealed record ShapeDistance(string Shape, float ToReference, float FromReference)
{
    public float Mean => (ToReference + FromReference) / 2;
}
