namespace Orvalis.UI;

/// <summary>The quadratic easing equations, and a routine that follows one.</summary>
public static class Easing
{
    public static float In(float share) => share * share;

    public static float Out(float share) => share * (2 - share);

    public static float InOut(float share) => share < 0.5f ? 2 * share * share : 1 - 2 * (1 - share) * (1 - share);

    /// <summary>Shows one value a frame, and exactly the target at the end.</summary>
    public static IEnumerator Move(float from, float to, float seconds, Func<float, float> ease, Action<float> show)
    {
        for (float elapsed = 0; elapsed < seconds; elapsed += Clock.FrameTime)
        {
            show(float.Lerp(from, to, ease(elapsed / seconds)));
            yield return null;
        }

        show(to);
    }
}
