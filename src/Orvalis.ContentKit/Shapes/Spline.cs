namespace Orvalis.ContentKit.Shapes;

/// <summary>Catmull-Rom curves through points of any kind that can be mixed.</summary>
internal static class Spline
{
    /// <param name="steps">Pieces between two neighbouring points.</param>
    /// <param name="isClosed">The last point repeats the first, and the curve runs smoothly through it.</param>
    public static T[] Through<T>(T[] points, int steps, Func<T, T, float, T> lerp, bool isClosed = false)
    {
        int last = points.Length - 1;
        T At(int index) => points[isClosed ? (index + last) % last : Math.Clamp(index, 0, last)];

        var curve = new T[last * steps + 1];
        for (int i = 0; i < curve.Length; i++)
        {
            // The pyramid of Barry and Goldman: nothing but mixing, with shares that may lie outside 0 to 1.
            (int piece, float t) = (i / steps, (float)(i % steps) / steps);
            T middle = lerp(At(piece), At(piece + 1), t);
            T before = lerp(lerp(At(piece - 1), At(piece), t + 1), middle, (t + 1) / 2);
            T after = lerp(middle, lerp(At(piece + 1), At(piece + 2), t - 1), t / 2);
            curve[i] = t == 0 ? At(piece) : lerp(before, after, t);
        }

        return curve;
    }

    /// <summary>The way from the first point to each.</summary>
    public static float[] Lengths(Vector3[] line)
    {
        var lengths = new float[line.Length];
        for (int i = 1; i < line.Length; i++)
        {
            lengths[i] = lengths[i - 1] + Vector3.Distance(line[i - 1], line[i]);
        }

        return lengths;
    }

    /// <param name="isClosed">The last point repeats the first.</param>
    public static Vector3 Direction(Vector3[] line, int index, bool isClosed = false)
    {
        int last = line.Length - 1;
        return isClosed && index % last == 0
            ? (line[1] - line[last - 1]).Unit()
            : (line[Math.Min(index + 1, last)] - line[Math.Max(index - 1, 0)]).Unit();
    }
}
