namespace Stage.Canvas;

/// <summary>The layout pass: all widths, then all heights, in the branches where something changed.</summary>
public static class CanvasLayout
{
    // A second round serves widths that follow from heights, and listeners that change sizes. More would be a quarrel.
    private const int MostRounds = 4;

    static CanvasLayout() => World.Cleared += () => Finished = null;

    /// <summary>
    /// Raised in each frame that draws the interface, when all sizes are valid. Listeners may still move things.
    /// </summary>
    public static event Action? Finished;

    internal static void Run()
    {
        SettleAll();
        foreach (Action listener in Delegate.EnumerateInvocationList(Finished))
        {
            Guard(listener);
        }

        SettleAll();
    }

    internal static void Settle(CanvasRect top)
    {
        for (int round = 0; round < MostRounds && top.AwaitsLayout; round++)
        {
            List<Action> resized = [];
            top.Arrange(Axis.Horizontal, resized);
            top.Arrange(Axis.Vertical, resized);
            resized.ForEach(Guard);
        }
    }

    internal static void SettleAll()
    {
        foreach (CanvasRoot canvas in CanvasRoot.InOrder())
        {
            Guard(() => Settle(canvas.Rect));
        }
    }

    private static void Guard(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error)
        {
            Log.Error("The layout of the interface failed", error);
        }
    }
}
