namespace Orvalis.Anatomy;

/// <summary>Finds where a line meets a capsule or a sphere. Points behind the origin count too, and so does a tangent.</summary>
public static class KestruneCapsuleMath
{
    /// <summary><see cref="IntersectRayCapsule"/> for an upright capsule whose axis reaches from +height to −height.</summary>
    [Promised]
    public static Vector3 FindIntersectionPointsInCapsule(Vector3 origin, Vector3 direction, float radius, float height) =>
        IntersectRayCapsule(
            new KestruneRay(origin, direction), KestruneCapsule.Upright(radius, height), out _, out _, out _, out _);

    /// <summary>Gives the entry p1 and the exit p2 with their normals; all zero on a miss.</summary>
    /// <returns>The exit, but the entry for a line that runs along the axis.</returns>
    public static Vector3 IntersectRayCapsule(
        KestruneRay ray, KestruneCapsule capsule, out Vector3 p1, out Vector3 p2, out Vector3 n1, out Vector3 n2)
    {
        Vector3 axis = capsule.m_B - capsule.m_A;
        float climb = Vector3.Dot(axis, ray.m_Direction) / axis.LengthSquared();
        Vector3 across = ray.m_Direction - axis * climb;
        bool isParallel = across.LengthSquared() == 0;

        (Hit Entry, Hit Exit)? hits = isParallel ? CrossAlongAxis(ray, capsule) : CrossObliquely(ray, capsule, climb, across);
        ((p1, n1), (p2, n2)) = hits.GetValueOrDefault();
        return isParallel ? p1 : p2;
    }

    /// <summary>Gives the ray's parameters of entry and exit; both 0 on a miss.</summary>
    public static bool IntersectRaySphere(KestruneRay ray, KestruneSphere sphere, out float tmin, out float tmax)
    {
        Vector3 offset = ray.m_Origin - sphere.m_Center;
        float a = ray.m_Direction.LengthSquared();
        float b = 2 * Vector3.Dot(offset, ray.m_Direction);
        float c = offset.LengthSquared() - sphere.m_Radius * sphere.m_Radius;
        float discriminant = b * b - 4 * a * c;
        if (discriminant < 0 || a == 0)
        {
            tmin = tmax = 0;
            return false;
        }

        float root = MathF.Sqrt(discriminant);
        tmin = (-b - root) / (2 * a);
        tmax = (root - b) / (2 * a);
        return true;
    }

    private static (Hit, Hit)? CrossObliquely(KestruneRay ray, KestruneCapsule capsule, float climb, Vector3 across)
    {
        Vector3 axis = capsule.m_B - capsule.m_A;
        Vector3 offset = ray.m_Origin - capsule.m_A;
        float start = Vector3.Dot(axis, offset) / axis.LengthSquared();

        // Seen along the axis, the endless cylinder is a circle.
        var flattened = new KestruneRay(offset - axis * start, across);
        if (!IntersectRaySphere(flattened, new KestruneSphere(default, capsule.m_Radius), out float tmin, out float tmax))
        {
            return null;
        }

        Hit? entry = OnSurface(ray, capsule, tmin, start + climb * tmin, isExit: false);
        Hit? exit = OnSurface(ray, capsule, tmax, start + climb * tmax, isExit: true);
        return entry is null || exit is null ? null : (entry.Value, exit.Value);
    }

    /// <param name="share">Where along the axis the cylinder is crossed: 0 at A, 1 at B, beyond them at a round end.</param>
    private static Hit? OnSurface(KestruneRay ray, KestruneCapsule capsule, float t, float share, bool isExit)
    {
        if (share is >= 0 and <= 1)
        {
            return Hit.At(ray, t, capsule.m_A + (capsule.m_B - capsule.m_A) * share);
        }

        Vector3 end = share < 0 ? capsule.m_A : capsule.m_B;
        return IntersectRaySphere(ray, new KestruneSphere(end, capsule.m_Radius), out float tmin, out float tmax)
            ? Hit.At(ray, isExit ? tmax : tmin, end)
            : null;
    }

    private static (Hit, Hit)? CrossAlongAxis(KestruneRay ray, KestruneCapsule capsule)
    {
        if (!IntersectRaySphere(ray, new KestruneSphere(capsule.m_A, capsule.m_Radius), out float aMin, out float aMax)
            || !IntersectRaySphere(ray, new KestruneSphere(capsule.m_B, capsule.m_Radius), out float bMin, out float bMax))
        {
            return null;
        }

        Hit entry = aMin < bMin ? Hit.At(ray, aMin, capsule.m_A) : Hit.At(ray, bMin, capsule.m_B);
        Hit exit = aMax > bMax ? Hit.At(ray, aMax, capsule.m_A) : Hit.At(ray, bMax, capsule.m_B);
        return (entry, exit);
    }

    private readonly record struct Hit(Vector3 Point, Vector3 Normal)
    {
        public static Hit At(KestruneRay ray, float t, Vector3 nearestOnAxis) =>
            new(ray.PointAt(t), (ray.PointAt(t) - nearestOnAxis).Normalized());
    }
}
