using System.Runtime.InteropServices;
using Stage.Hosting;

namespace Orvalis.Desktop;

/// <summary>
/// The terminal that has started the program. On Windows a program is either made for terminals, and opens one of its own when it
/// is started by a double click, or for windows, and then has to ask for that of its parent. Elsewhere there is nothing to do.
/// </summary>
internal static class Terminal
{
    private const int Parent = -1, Output = -11, Errors = -12;

    /// <summary>To be called before anything is written. What goes to a file or to another program still does.</summary>
    public static void Join()
    {
        if (!OperatingSystem.IsWindows())
        {
            return;
        }

        // Joining points both streams at the terminal, wherever they led.
        (nint output, nint errors) = (GetStdHandle(Output), GetStdHandle(Errors));
        (bool keepsOutput, bool keepsErrors) = (IsOpen(output), IsOpen(errors));
        AttachConsole(Parent);
        if (keepsOutput)
        {
            SetStdHandle(Output, output);
        }

        if (keepsErrors)
        {
            SetStdHandle(Errors, errors);
        }
    }

    /// <summary>Whoever gave the options in a shortcut has no terminal to read.</summary>
    public static void Complain(string mistake)
    {
        if (OperatingSystem.IsWindows() && Console.OpenStandardError() == Stream.Null)
        {
            Host.Report(new StartupException(mistake), new HostOptions { Title = "Orvalis" });
            return;
        }

        Console.Error.WriteLine(mistake);
    }

    /// <summary>
    /// From now on the program outlives the terminal, and a Ctrl+C there is not meant for it: the terminal waits for no windowed
    /// program, and takes the next command meanwhile.
    /// </summary>
    public static void Leave()
    {
        if (!OperatingSystem.IsWindows())
        {
            return;
        }

        if (!Console.IsOutputRedirected)
        {
            Console.SetOut(TextWriter.Null);
        }

        if (!Console.IsErrorRedirected)
        {
            Console.SetError(TextWriter.Null);
            Log.Output = TextWriter.Null;
        }

        FreeConsole();
    }

    /// <summary>Windows also hands out numbers of streams that were never opened for this program.</summary>
    private static bool IsOpen(nint stream) => stream is not (0 or -1) && WriteFile(stream, [], 0, out _, 0);

    [DllImport("kernel32")]
    private static extern bool AttachConsole(int process);

    [DllImport("kernel32")]
    private static extern bool FreeConsole();

    [DllImport("kernel32")]
    private static extern nint GetStdHandle(int stream);

    [DllImport("kernel32")]
    private static extern bool SetStdHandle(int stream, nint handle);

    [DllImport("kernel32")]
    private static extern bool WriteFile(nint handle, byte[] bytes, int count, out int written, nint overlapped);
}
