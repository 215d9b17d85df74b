using System.Diagnostics;

namespace Stage.Tests.Hosting;

/// <summary>
/// This assembly started as a program of its own, for what only a whole process shows: signals, kills, exit codes.
/// </summary>
internal sealed class ChildProgram : IDisposable
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    private readonly Process process;

    public ChildProgram(string role, string dataFolder, params (string Name, string? Value)[] environment)
    {
        string dotnet = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
        var start = new ProcessStartInfo(dotnet, [typeof(ChildProgram).Assembly.Location, role, dataFolder])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        Array.ForEach(environment, variable => start.Environment[variable.Name] = variable.Value);
        process = Process.Start(start)!;
    }

    public static int Main(string[] arguments)
    {
        DataFolder.Use(arguments[1]);
        if (arguments[0] == "save-for-ever")
        {
            SaveForEver();
        }

        var options = new HostOptions { Width = 64, Height = 48, Windowless = arguments[0] != "window" };
        return Host.Run(options, arguments[0] == "typing"
            ? () => new SceneObject("Typist").Add<Typist>()
            : () => new SceneObject("Narrator").Add<Narrator>());
    }

    public string ReadLine() =>
        process.StandardOutput.ReadLineAsync().WaitAsync(patience).Result ?? process.StandardError.ReadToEnd();

    public void Signal(string name) => Process.Start("sh", ["-c", $"kill -{name} {process.Id}"]).WaitForExit();

    /// <summary>Returns the lines not read yet.</summary>
    public string[] Kill()
    {
        process.Kill();
        return WaitForEnd().Output;
    }

    public (int ExitCode, string[] Output, string[] Errors) WaitForEnd()
    {
        Assert.True(process.WaitForExit(patience), "The program does not end.");
        return (process.ExitCode, Lines(process.StandardOutput), Lines(process.StandardError));
    }

    public void Dispose()
    {
        process.Kill();
        process.Dispose();
    }

    private static string[] Lines(StreamReader stream) =>
        stream.ReadToEnd().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries);

    private static void SaveForEver()
    {
        // Large, so that most of the time is spent with a file half written.
        Settings.SetText("ballast", new string('x', 2_000_000));
        for (int count = 1; ; count++)
        {
            Settings.SetInt("count", count);
            Settings.Save();
            Console.WriteLine(count);
        }
    }

    /// <summary>Strikes a key several times and closes the program at once.</summary>
    private sealed class Typist : Component
    {
        private int strikes;

        protected override void OnFirstFrame()
        {
            for (int strike = 0; strike < 5; strike++)
            {
                SyntheticInput.Strike(Key.A);
            }

            Host.Quit();
        }

        protected override void OnUpdate() => strikes += InputState.WentDown(Key.A) ? 1 : 0;

        protected override void OnQuit() => Settings.SetInt("strikes", strikes);
    }

    private sealed class Narrator : Component
    {
        private const int TimedFrames = 15;

        private double startTime;

        protected override void OnFirstFrame()
        {
            Host.FrameRate = 30;
            Console.WriteLine("first frame");
        }

        protected override void OnUpdate()
        {
            if (Clock.FrameCount == 3)
            {
                startTime = Clock.RealTime;
            }
            else if (Clock.FrameCount == 3 + TimedFrames)
            {
                Console.WriteLine((int)(TimedFrames / (Clock.RealTime - startTime)));
            }
        }

        protected override void OnPauseChanged(bool paused) => Console.WriteLine(paused ? "paused" : "resumed");

        protected override void OnQuit() => Settings.SetInt("heard of the end", 1);
    }
}
