namespace Stage.Animation;

/// <summary>A point of a curve. Slopes are in units per second.</summary>
public readonly record struct CurveKey(float Time, float Value, float InSlope = 0, float OutSlope = 0);

/// <summary>A value over time: cubic between its keys, level before the first and after the last.</summary>
public sealed class Curve(params IEnumerable<CurveKey> keys)
{
    private readonly CurveKey[] keys = [.. keys.OrderBy(key => key.Time)];

    public IReadOnlyList<CurveKey> Keys => keys;

    public float EndTime => keys.Length == 0 ? 0 : keys[^1].Time;

    /// <summary>Starts and ends gently.</summary>
    public static Curve Ease(float from, float to, float seconds, float delay = 0) =>
        new(new CurveKey(delay, from), new CurveKey(delay + seconds, to));

    public static Curve Linear(float from, float to, float seconds, float delay = 0)
    {
        float slope = seconds > 0 ? (to - from) / seconds : 0;
        return new Curve(new CurveKey(delay, from, slope, slope), new CurveKey(delay + seconds, to, slope, slope));
    }

    public float Evaluate(float time)
    {
        int next = 0;
        while (next < keys.Length && keys[next].Time <= time)
        {
            next++;
        }

        if (next == keys.Length)
        {
            return keys.Length == 0 ? 0 : keys[^1].Value;
        }

        if (next == 0)
        {
            return keys[0].Value;
        }

        CurveKey a = keys[next - 1], b = keys[next];
        float span = b.Time - a.Time;
        float t = (time - a.Time) / span;
        float rest = 1 - t;
        return a.Value + (b.Value - a.Value) * t * t * (3 - 2 * t) + span * t * rest * (a.OutSlope * rest - b.InSlope * t);
    }
}
