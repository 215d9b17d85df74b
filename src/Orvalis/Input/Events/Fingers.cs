namespace Quorvane.EventSystem.Events;

/// <summary>Sums over this frame's touches. A finger still counts in the frame in which it lifts.</summary>
internal static class Fingers
{
    /// <summary>Zero when no finger is down.</summary>
    public static Vector2 Middle
    {
        get
        {
            Vector2 sum = default;
            for (int i = 0; i < Devices.Touches.Count; i++)
            {
                sum += Devices.Touches[i].Position;
            }

            return sum / Math.Max(1, Devices.Touches.Count);
        }
    }

    /// <summary>Whether the system took a touch away, as when the window loses the focus.</summary>
    public static bool AnyCanceled => Count(TouchPhase.Canceled, out _) > 0;

    public static int CountLifted(out Vector2 sumOfPositions) => Count(TouchPhase.Ended, out sumOfPositions);

    private static int Count(TouchPhase phase, out Vector2 sumOfPositions)
    {
        int count = 0;
        sumOfPositions = default;
        for (int i = 0; i < Devices.Touches.Count; i++)
        {
            if (Devices.Touches[i].Phase == phase)
            {
                sumOfPositions += Devices.Touches[i].Position;
                count++;
            }
        }

        return count;
    }
}
