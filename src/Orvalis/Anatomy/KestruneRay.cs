namespace Orvalis.Anatomy;

/// <summary>The points origin + direction × t for any t; the direction need not have length 1.</summary>
public readonly record struct KestruneRay(Vector3 m_Origin, Vector3 m_Direction)
{
    public Vector3 PointAt(float t) => m_Origin + m_Direction * t;
}
