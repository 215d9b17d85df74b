namespace Orvalis.Anatomy;

/// <summary>All points within a radius of the segment from A to B.</summary>
public readonly record struct KestruneCapsule(Vector3 m_A, Vector3 m_B, float m_Radius)
{
    /// <summary>A capsule about the y axis and the origin; its round ends come on top of the half height.</summary>
    public static KestruneCapsule Upright(float radius, float halfHeight) =>
        new(new Vector3(0, halfHeight, 0), new Vector3(0, -halfHeight, 0), radius);
}
