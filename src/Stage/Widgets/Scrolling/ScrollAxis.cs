namespace Stage.Widgets;

/// <summary>
/// The movement of a scroll view along one axis: dragging, coasting, wheel gliding and springing back. The offset
/// counts canvas units from the start of the content (left, top); within the content it lies between 0 and the range.
/// </summary>
internal sealed class ScrollAxis
{
    private const float SpeedKeptPerSecond = 0.1f;
    private const float SpringRate = 16;
    private const float GlideRate = 24;
    private const float RestingSpeed = 12;
    private const float RestingDistance = 0.25f;
    private const float OverhangResistance = 0.5f;

    private float? glideTarget;
    private float unresistedOffset;

    public float Offset { get; set; }

    /// <summary>How much longer the content is than the view; 0 when it fits.</summary>
    public float Range { get; set; }

    public float ViewLength { get; set; }

    /// <summary>Of the offset, in units a second.</summary>
    public float Speed { get; set; }

    public bool IsMoving => Speed != 0 || glideTarget is not null || Overhang != 0;

    private float Overhang => Offset - Clamp(Offset) is var overhang && MathF.Abs(overhang) > 0.01f ? overhang : 0;

    public void Stop() => (Speed, glideTarget) = (0, null);

    public void BeginDrag()
    {
        Stop();
        float share = Math.Min(MathF.Abs(Overhang) / Math.Max(ViewLength, 1), 0.9f);
        unresistedOffset = Clamp(Offset) + Overhang / (OverhangResistance * (1 - share));
    }

    public void DragBy(float distance, bool isElastic)
    {
        unresistedOffset += distance;
        float beyond = unresistedOffset - Clamp(unresistedOffset);
        if (!isElastic)
        {
            Offset = unresistedOffset = Clamp(unresistedOffset);
            return;
        }

        // The farther past the end, the less it follows; never by a whole view.
        float resisted = beyond * OverhangResistance;
        Offset = Clamp(unresistedOffset) + resisted / (1 + MathF.Abs(resisted) / Math.Max(ViewLength, 1));
    }

    public void GlideBy(float distance)
    {
        Speed = 0;
        glideTarget = Clamp((glideTarget ?? Offset) + distance);
    }

    public void Advance(float seconds, bool isElastic)
    {
        if (glideTarget is { } target)
        {
            Offset = Approach(Clamp(target), GlideRate, seconds);
            glideTarget = Offset == Clamp(target) ? null : target;
            return;
        }

        Offset += Speed * seconds;
        Speed *= Overhang == 0 ? MathF.Pow(SpeedKeptPerSecond, seconds) : MathF.Exp(-2 * SpringRate * seconds);
        if (MathF.Abs(Speed) < RestingSpeed || (Overhang != 0 && !isElastic))
        {
            Speed = 0;
        }

        if (Overhang != 0)
        {
            Offset = isElastic ? Approach(Clamp(Offset), SpringRate, seconds) : Clamp(Offset);
        }
    }

    private float Approach(float target, float rate, float seconds)
    {
        float rest = (Offset - target) * MathF.Exp(-rate * seconds);
        return MathF.Abs(rest) < RestingDistance ? target : target + rest;
    }

    private float Clamp(float offset) => Maths.Clamp(offset, 0, Range);
}
