namespace Orvalis.Bench.Soak;

/// <summary>What must hold once nobody touches the application.</summary>
internal static class Rest
{
    private const double Patience = 30;
    private const double QuietSeconds = 1;

    private static readonly IBusySigns[] Features =
    [
        .. typeof(Rest).Assembly.GetTypes()
            .Where(type => type.IsClass && type.IsAssignableTo(typeof(IBusySigns)))
            .Select(type => (IBusySigns)Activator.CreateInstance(type)!),
    ];

    /// <summary>Runs frames until nothing is under way and nothing has asked to be drawn for a while.</summary>
    public static void Await(Pace pace)
    {
        pace.FrameSeconds = 1 / 30.0;
        double end = Clock.RealTime + Patience;
        double quietSince = Clock.RealTime;
        (long, long) seen = default;
        string last = "";
        while (Clock.RealTime - quietSince < QuietSeconds)
        {
            if (Clock.RealTime > end)
            {
                throw new SoakFailure($"{Patience} s after the last input, {last}.");
            }

            pace.Frames();
            (long, long) now = IsMeantToMove() ? seen : (Presenter.PictureCount, Redraw.CanvasVersion);
            if ((Unrest().FirstOrDefault() ?? (now == seen ? null : "the picture is still being drawn anew")) is { } reason)
            {
                (quietSince, seen, last) = (Clock.RealTime, now, reason);
            }
        }
    }

    /// <summary>What is still under way, in words.</summary>
    public static IEnumerable<string> Unrest() =>
        Features.SelectMany(feature => feature.Signs()).Where(sign => sign.Holds).Select(sign => sign.Text);

    // A title that is too long runs for as long as it shows, a scene until it is paused, and that is no fault.
    private static bool IsMeantToMove() =>
        AnimatedSceneController.instance?.isPlaying() == true || World.FindAll<WraparoundTextAnimator>().Any(title => title.IsMoving);
}
