namespace Orvalis.Bench.Soak;

/// <summary>What has to be there before anyone uses the application at random: the body, the server, an account.</summary>
internal static class Arrival
{
    // A start that stalls says so in the log, which ends the run.
    public static void AwaitStart(Pace pace)
    {
        while (SystemLoader.instance is not { finishedLoading: true } || LoadingScreen.instance is not null)
        {
            pace.Frames();
        }
    }

    // The first use of the account starts it, and its web server keeps some ten megabytes.
    public static void StartServer(Pace pace) => Finish(ServerAddress.Prepare(), pace);

    /// <summary>With an account of its own. Without a password nothing is kept in the machine's key store.</summary>
    public static void SignIn(string email, Pace pace)
    {
        Finish(new ServerRequest("sign_up.php", ("email", email), ("password", FormClient.Password)).Send(), pace);
        UserAccountManager.Instance.email = email;
        UserAccountManager.Instance.LogUserIn(showSlidingAlert: true, triggerSync: true);
    }

    private static void Finish(IEnumerator steps, Pace pace)
    {
        Routine routine = ViewManager.instance.StartRoutine(steps);
        while (routine.IsRunning)
        {
            Thread.Sleep(TimeSpan.FromSeconds(pace.FrameSeconds));
            pace.Frames();
        }
    }
}
