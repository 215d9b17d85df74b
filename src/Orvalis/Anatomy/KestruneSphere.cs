namespace Orvalis.Anatomy;

/// <summary>All points within a radius of a centre.</summary>
public readonly record struct KestruneSphere(Vector3 m_Center, float m_Radius);
