using System.Diagnostics;

namespace Journeys.Tests.Driver;

/// <summary>
/// The person in front of the application: points, clicks, types, waits and looks. The clock moves only with the frames
/// that are run here, 60 to a second. A journey fails if it leaves a warning or error in the log that it did not expect.
/// </summary>
public sealed class User
{
    /// <summary>Names a folder into which <see cref="Keep"/> saves its pictures.</summary>
    private const string PicturesVariable = "ORVALIS_PICTURES";

    private readonly List<LogEntry> log = [];
    private readonly List<string> expected = [];
    private bool bearsComplaints;

    internal User(StartOptions options)
    {
        Options = options;
        Log.Written += entry =>
        {
            lock (log)
            {
                log.Add(entry);
            }
        };

        (int width, int height) = options.Phone ? (480, 854) : (1280, 800);
        Startup.ReadAhead(options);
        Host.Open(new HostOptions { Windowless = true, Width = width, Height = height });
        Host.DrawsOnDemand = true;
        Orvalis.Desktop.OwnServer.Offer();
        Startup.Begin(options);

        // Or each run of the tests would leave pictures among those of whoever runs them.
        Settings.SetText(AndroidPhotoExporter.FolderKey, DataFolder.Location);
    }

    public StartOptions Options { get; }

    public IEnumerable<string> Logged => log.ToArray().Select(entry => entry.Message);

    public Vector2 Middle => Screen.Size / 2;

    public Camera Camera => ObjectInspectionCamera.instance.mainCamera;

    /// <summary>Lets pass the warnings and errors that contain this text. At least one must come.</summary>
    public void Expect(string complaint) => expected.Add(complaint);

    /// <summary>For a journey that breaks things on purpose: only a failure that nobody foresaw still counts.</summary>
    public void ExpectAnyComplaints() => bearsComplaints = true;

    public void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Frame.Run(1 / 60.0);
        }
    }

    public void Seconds(float seconds) => Frames((int)MathF.Round(seconds * 60));

    /// <summary>
    /// Runs frames until it holds. The clock stands still while other threads load, so a slow machine changes nothing.
    /// </summary>
    public void Until(Func<bool> condition, float atMostSeconds = 15)
    {
        double end = Clock.RealTime + atMostSeconds;
        var real = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(Clock.RealTime < end && real.Elapsed.TotalMinutes < 2, "What was waited for did not happen.");
            Frame.Run(Background.IsBusy ? 0 : 1 / 60.0);
            Thread.Sleep(WebTransfer.AnyUnderWay ? 16 : Background.IsBusy ? 2 : 0);
        }
    }

    /// <summary>Before the first frame: has seen the introduction, and has chosen to resume without being asked.</summary>
    public void BeRegular()
    {
        OnboardingManager.OnCloseStartupOnboarding();
        Settings.SetText(StartupScreen.ChoiceKey, StartupScreen.Resume);
    }

    public void WaitForStart()
    {
        Until(() => SystemLoader.instance is { finishedLoading: true } && LoadingScreen.instance is null);
        Settle();
    }

    /// <summary>
    /// Lets what has been set going come to rest: waits for a second tap, loading, camera moves, slides and fades.
    /// </summary>
    public void Settle()
    {
        SyntheticInput.RunUntilTaken();
        Seconds(0.6f);
        Until(() => !Background.IsBusy && !ClipPlayer.AnyMoving && !CameraFunctions.instance.animating);
    }

    public void Click(Vector2 point)
    {
        SyntheticInput.MoveTo(point);
        Frames();
        SyntheticInput.Click(point);
        Settle();
    }

    /// <summary>Clicks in the middle of a control; whatever covers it there gets the click instead.</summary>
    public void Click(SceneObject control) => Click(control.Rect.ScreenRect.Center);

    public void Tap(Vector2 point)
    {
        SyntheticInput.Tap(point);
        Settle();
    }

    public void Drag(Vector2 from, Vector2 to)
    {
        SyntheticInput.Drag(from, to);
        Settle();
    }

    /// <summary>Presses the keys in their order and lets them go.</summary>
    public void Press(params Key[] keys)
    {
        // A modifier counts as held only from the frame after its press.
        Array.ForEach(keys[..^1], SyntheticInput.Press);
        Frames(keys.Length - 1);
        SyntheticInput.Strike(keys[^1]);
        Array.ForEach(keys[..^1], SyntheticInput.Release);
        Settle();
    }

    public void Resize(int width, int height)
    {
        Screen.Resize(width, height);
        Settle();
    }

    /// <summary>The active object of that name.</summary>
    public SceneObject Find(string name) =>
        World.Find(name) ?? throw new InvalidOperationException($"Nothing active is named \"{name}\".");

    public SceneObject Structure(string id) =>
        KestruneSceneManager.instance.GetStructureByID(id)
        ?? throw new InvalidOperationException($"No structure has the ID {id}.");

    /// <summary>The texts that stand on the screen.</summary>
    public List<string> Read() =>
    [
        .. World.FindAll<Text>()
            .Where(text => text.IsRunning && text.Value != "")
            .Where(text => text.Rect.ScreenRect.Overlaps(new Rect(0, 0, Screen.Width, Screen.Height)))
            .Select(text => text.Value),
    ];

    /// <summary>The window as it is now, at full quality.</summary>
    public Screenshot Look() => Screenshot.Take();

    /// <summary>Saves a picture for people to look at, when the environment names a folder for them.</summary>
    public void Keep(string name)
    {
        if (Environment.GetEnvironmentVariable(PicturesVariable) is { Length: > 0 } folder)
        {
            Look().SavePng(Path.Combine(folder, name + ".png"));
        }
    }

    internal void Leave()
    {
        Frame.AnnounceQuit();
        Settings.Save();
        List<string> complaints =
        [
            .. log.Where(entry => entry.Level >= LogLevel.Warning && (!bearsComplaints || entry.Exception is not null))
                .Select(entry => entry.Message),
        ];
        Assert.All(expected, text => Assert.Contains(complaints, complaint => complaint.Contains(text)));
        complaints.RemoveAll(complaint => expected.Exists(complaint.Contains));
        Assert.True(complaints.Count == 0, "The log complains:\n" + string.Join("\n", complaints));
    }
}
