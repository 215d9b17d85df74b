using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Eight points, one in each lane of the processor's vectors. The width is fixed and the functions are plain arithmetic, so a
/// field gives the same bits whatever instructions the processor has.
/// </summary>
internal readonly record struct Lanes(Floats X, Floats Y, Floats Z)
{
    public const int Count = 8;

    private const MethodImplOptions Inline = MethodImplOptions.AggressiveInlining;

    public Vector3 this[int lane] => new(X[lane], Y[lane], Z[lane]);

    [MethodImpl(Inline)]
    public static Lanes operator +(in Lanes a, in Lanes b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);

    [MethodImpl(Inline)]
    public static Lanes operator -(in Lanes a, in Lanes b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);

    [MethodImpl(Inline)]
    public static Lanes operator *(in Lanes a, Floats factor) => new(a.X * factor, a.Y * factor, a.Z * factor);

    [MethodImpl(Inline)]
    public static Floats All(float value) => Vector256.Create(value);

    [MethodImpl(Inline)]
    public static Lanes All(Vector3 point) => new(All(point.X), All(point.Y), All(point.Z));

    /// <summary>The first eight points; where there are fewer, the last one fills up.</summary>
    public static Lanes Load(ReadOnlySpan<Vector3> points)
    {
        Span<float> columns = stackalloc float[3 * Count];
        for (int lane = 0; lane < Count; lane++)
        {
            Vector3 point = points[Math.Min(lane, points.Length - 1)];
            (columns[lane], columns[Count + lane], columns[2 * Count + lane]) = (point.X, point.Y, point.Z);
        }

        return new(Vector256.Create<float>(columns), Vector256.Create<float>(columns[Count..]),
            Vector256.Create<float>(columns[(2 * Count)..]));
    }

    [MethodImpl(Inline)]
    public static Floats Clamp(Floats value, float low, float high) =>
        Vector256.MinNative(Vector256.MaxNative(value, All(low)), All(high));

    /// <summary>e to the power of minus x, for x from 0 upwards; good to five digits.</summary>
    [MethodImpl(Inline)]
    public static Floats Decay(Floats x)
    {
        Floats power = Vector256.MinNative(x, All(60f)) * -1.442695f;
        Floats whole = Vector256.Floor(power + All(0.5f));
        Floats r = power - whole;
        Floats series = All(0.2402265f) + r * (All(0.05550411f) + r * (All(0.009618129f) + r * 0.001333356f));
        series = Floats.One + r * (All(0.6931472f) + r * series);
        return (series.AsInt32() + (Vector256.ConvertToInt32Native(whole) << 23)).AsSingle();
    }

    /// <summary>The natural logarithm, for x from 1 upwards; good to five digits.</summary>
    [MethodImpl(Inline)]
    public static Floats Log(Floats x)
    {
        Vector256<int> exponent = (x.AsInt32() >> 23) - Vector256.Create(127);
        Floats mantissa = (x.AsInt32() - (exponent << 23)).AsSingle();
        Floats s = (mantissa - Floats.One) / (mantissa + Floats.One);
        Floats square = s * s;
        Floats series = All(2f) + square * (All(2f / 3) + square * (All(2f / 5) + square * (All(2f / 7) + square * (2f / 9))));
        return Vector256.ConvertToSingle(exponent) * 0.6931472f + s * series;
    }

    /// <summary>The angle of the way (x, y) against the x axis, from -pi to pi; good to a thousandth.</summary>
    public static Floats Angle(Floats y, Floats x)
    {
        Floats high = Vector256.Abs(y), wide = Vector256.Abs(x);
        Floats slope = Vector256.MinNative(high, wide) / Vector256.MaxNative(Vector256.MaxNative(high, wide), All(1e-6f));
        Floats square = slope * slope;
        Floats angle = slope + slope * square * (All(-0.3276228f) + square * (All(0.1593142f) - square * 0.0464965f));
        angle = Vector256.ConditionalSelect(Vector256.GreaterThan(high, wide), All(MathF.PI / 2) - angle, angle);
        angle = Vector256.ConditionalSelect(Vector256.LessThan(x, Floats.Zero), All(MathF.PI) - angle, angle);
        return Vector256.CopySign(angle, y);
    }

    /// <summary>The larger of two values, with the corner between them rounded over about the given width.</summary>
    [MethodImpl(Inline)]
    public static Floats SmoothMax(Floats a, Floats b, float width) =>
        Vector256.MaxNative(a, b) + Log(Floats.One + Decay(Vector256.Abs(a - b) * (1 / width))) * width;

    [MethodImpl(Inline)]
    public Floats Dot(Vector3 direction) => X * direction.X + Y * direction.Y + Z * direction.Z;

    [MethodImpl(Inline)]
    public Floats Dot(in Lanes other) => X * other.X + Y * other.Y + Z * other.Z;

    public Lanes Cross(in Lanes other) => new(Y * other.Z - Z * other.Y, Z * other.X - X * other.Z, X * other.Y - Y * other.X);

    [MethodImpl(Inline)]
    public Floats LengthSquared() => X * X + Y * Y + Z * Z;
}
