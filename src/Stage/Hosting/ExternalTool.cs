using System.ComponentModel;
using System.Diagnostics;
using System.Text;

namespace Stage.Hosting;

/// <summary>Another program that works for us. No shell reads its arguments, and disposing of it ends it.</summary>
public sealed class ExternalTool : IDisposable
{
    /// <summary>A damaged file can draw a complaint for every frame.</summary>
    private const int MostComplaints = 2000;

    private readonly Process process;
    private readonly Task<string> complaints;
    private readonly CancellationTokenRegistration ending;

    /// <param name="cancel">Ends the program, and with it any read that waits for it.</param>
    /// <exception cref="IOException">It is not installed, or cannot be started.</exception>
    public ExternalTool(string name, IEnumerable<string> arguments, CancellationToken cancel = default)
    {
        var start =
            new ProcessStartInfo(Locate(name) ?? throw new FileNotFoundException($"{name} is not installed.", name), arguments)
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
                CreateNoWindow = true,
            };
        try
        {
            process = Process.Start(start)!;
        }
        catch (Win32Exception error)
        {
            throw new IOException($"{name} cannot be started: {error.Message}", error);
        }

        complaints = Task.Factory.StartNew(
            () => Drain(process.StandardError), CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        ending = cancel.Register(Kill);
    }

    public Stream Input => process.StandardInput.BaseStream;

    public Stream Output => process.StandardOutput.BaseStream;

    /// <summary>Beside our own program, or else on the search path.</summary>
    public static string? Locate(string name) =>
        SearchPaths().SelectMany(path => (path ?? "").Split(Path.PathSeparator)).Prepend(AppContext.BaseDirectory)
            .Where(Path.IsPathRooted)
            .Select(folder => Path.Combine(folder, OperatingSystem.IsWindows() ? name + ".exe" : name))
            .FirstOrDefault(File.Exists);

    /// <summary>What a user may enter in a terminal to get a program that its packages are named after.</summary>
    public static string InstallationOf(string name) =>
        (OperatingSystem.IsWindows() ? "winget" : OperatingSystem.IsMacOS() ? "brew" : "sudo apt") + " install " + name;

    /// <summary>Runs it to its end. Whoever has other work meanwhile lets it yield the processor to that.</summary>
    /// <returns>What it printed.</returns>
    /// <inheritdoc cref="Finish"/>
    public static string Run(string name, IEnumerable<string> arguments, bool bearsComplaints = false,
        bool yields = false, CancellationToken cancel = default)
    {
        using var child = new ExternalTool(name, arguments, cancel);
        if (yields)
        {
            child.Yield();
        }

        string output = child.process.StandardOutput.ReadToEnd();
        child.Finish(bearsComplaints);
        return output;
    }

    /// <summary>Closes its input and waits for its end.</summary>
    /// <exception cref="IOException">It failed, or wrote to its error stream.</exception>
    public void Finish(bool bearsComplaints = false)
    {
        Input.Close();
        process.WaitForExit();
        if (process.ExitCode != 0 || (!bearsComplaints && complaints.Result != ""))
        {
            throw new IOException($"{Path.GetFileName(process.StartInfo.FileName)} failed: {complaints.Result}");
        }
    }

    public void Dispose()
    {
        ending.Dispose();
        Kill();
        process.WaitForExit();
        complaints.Wait();
        Input.Dispose();
        Output.Dispose();
        process.StandardError.Dispose();
        process.Dispose();
    }

    private static IEnumerable<string?> SearchPaths() =>
    [
        Environment.GetEnvironmentVariable("PATH"),

        // What an installer has added since we were started. Only Windows keeps these.
        Environment.GetEnvironmentVariable("PATH", EnvironmentVariableTarget.User),
        Environment.GetEnvironmentVariable("PATH", EnvironmentVariableTarget.Machine),

        // On macOS a program that is started from its icon is not told of the package manager's folders.
        OperatingSystem.IsMacOS() ? "/opt/homebrew/bin:/usr/local/bin" : null,
    ];

    private static string Drain(StreamReader errors)
    {
        var text = new StringBuilder();
        char[] piece = new char[512];
        while (errors.Read(piece) is int count and > 0)
        {
            text.Append(piece, 0, Math.Min(count, MostComplaints - text.Length));
        }

        return text.ToString().Trim().ReplaceLineEndings(" ");
    }

    private void Kill() => UnlessEnded(process.Kill);

    private void Yield() => UnlessEnded(() => process.PriorityClass = ProcessPriorityClass.Idle);

    private static void UnlessEnded(Action act)
    {
        try
        {
            act();
        }
        catch (Exception error) when (error is InvalidOperationException or Win32Exception)
        {
            // It has ended by itself.
        }
    }
}
