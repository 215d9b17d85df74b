namespace Stage;

/// <summary>
/// Rotations of our left-handed world (y up, forward +z), in degrees. Euler angles turn about z, then x, then y,
/// all fixed axes; stored views depend on it. In a product <c>a * b</c>, b turns first.
/// </summary>
public static class Rotations
{
    public static Quaternion FromEuler(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(y), float.DegreesToRadians(x), float.DegreesToRadians(z));

    public static Quaternion FromEuler(Vector3 degrees) => FromEuler(degrees.X, degrees.Y, degrees.Z);

    /// <summary>Each angle from 0 up to 360, x within 90 of level. Looking straight up or down, z is 0.</summary>
    public static Vector3 ToEuler(this Quaternion rotation)
    {
        double x = rotation.X, y = rotation.Y, z = rotation.Z, w = rotation.W;
        double norm = x * x + y * y + z * z + w * w;
        double sinePitch = 2 * (w * x - y * z) / norm;
        if (Math.Abs(sinePitch) > 1 - 1e-9)
        {
            double heading = Math.Atan2(2 * (w * y - x * z), norm - 2 * (y * y + z * z));
            return new Vector3(sinePitch > 0 ? 90 : 270, Wrapped(heading), 0);
        }

        double yaw = Math.Atan2(2 * (w * y + x * z), norm - 2 * (x * x + y * y));
        double roll = Math.Atan2(2 * (w * z + x * y), norm - 2 * (x * x + z * z));
        return new Vector3(Wrapped(Math.Asin(sinePitch)), Wrapped(yaw), Wrapped(roll));
    }

    public static Quaternion About(Vector3 axis, float degrees) =>
        axis.Normalized() is var unit && unit != default
            ? Quaternion.CreateFromAxisAngle(unit, float.DegreesToRadians(degrees))
            : Quaternion.Identity;

    /// <summary>
    /// The rotation that turns +z to <paramref name="forward"/> and keeps +y as near to <paramref name="up"/> as it can.
    /// </summary>
    public static Quaternion Looking(Vector3 forward, Vector3 up)
    {
        Vector3 z = forward.Normalized();
        Vector3 x = Vector3.Cross(up, z).Normalized();
        if (x == default)
        {
            return Between(Vector3.UnitZ, z);
        }

        Vector3 y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(
            new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>The shortest rotation from one direction to another.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        Vector3 a = from.Normalized(), b = to.Normalized();
        float cosine = Vector3.Dot(a, b);
        if (cosine < -0.999999f)
        {
            return About(Vector3.Cross(a, MathF.Abs(a.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY), 180);
        }

        return Quaternion.Normalize(new Quaternion(Vector3.Cross(a, b), 1 + cosine));
    }

    public static Vector3 Turn(this Quaternion rotation, Vector3 vector) => Vector3.Transform(vector, rotation);

    private static float Wrapped(double radians)
    {
        double degrees = double.RadiansToDegrees(radians);

        // Rounding just below zero must not read back as 360.
        return Math.Abs(degrees) < 1e-4 ? 0 : Maths.Repeat((float)degrees, 360);
    }
}
