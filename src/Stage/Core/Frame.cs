namespace Stage;

/// <summary>One turn of the program. The order of its steps is written here and nowhere else.</summary>
public static class Frame
{
    /// <summary>
    /// Runs one frame, <paramref name="elapsed"/> seconds after the last. The window passes real time, a test its own.
    /// </summary>
    public static void Run(double elapsed)
    {
        Clock.BeginFrame(elapsed);
        RunPhysicsSteps();
        TakeInput();

        Lifecycle.RunFirstFrames();
        Lifecycle.Run(Callback.Update);

        Scheduler.Resume(ResumePoint.Update);
        ClipPlayer.AdvanceAll();

        // What was created during this frame sets itself up before it is first drawn.
        Lifecycle.RunFirstFrames();
        Lifecycle.Run(Callback.AfterUpdate);

        LayOut();

        Presenter.DrawFrame();

        Scheduler.Resume(ResumePoint.EndOfFrame);
        Lifecycle.BuryDestroyed();
    }

    public static void AnnouncePause(bool paused) => Lifecycle.Broadcast(Callback.PauseChanged, paused);

    public static void AnnounceFocus(bool focused) => Lifecycle.Broadcast(Callback.FocusChanged, focused);

    public static void AnnounceQuit() => Lifecycle.Broadcast(Callback.Quit);

    private static void RunPhysicsSteps()
    {
        Clock.InPhysicsStep = true;
        while (Clock.TakePhysicsStep())
        {
            Lifecycle.Run(Callback.PhysicsStep);
            Scheduler.Resume(ResumePoint.PhysicsStep);
        }

        Clock.InPhysicsStep = false;
    }

    private static void TakeInput()
    {
        Background.DeliverResults();
        InputState.TakeSnapshot();

        Pointers.Dispatch();
    }

    private static void LayOut()
    {
        if (Redraw.CanvasChanged)
        {
            CanvasLayout.Run();
        }
    }
}
