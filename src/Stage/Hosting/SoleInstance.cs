using System.Diagnostics;
using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Stage.Hosting;

/// <summary>
/// Sees to it that one process at a time works in a data folder: a later one hands its arguments to the first and ends.
/// The claim is a locked file, which the system lets go of however the process ends.
/// </summary>
public sealed class SoleInstance : IDisposable
{
    private const int MostBytes = 1 << 20;
    private const PipeOptions Private = PipeOptions.CurrentUserOnly | PipeOptions.Asynchronous;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan MessageTime = TimeSpan.FromSeconds(3);

    private readonly CancellationTokenSource ending = new();
    private readonly FileStream? claim;
    private readonly string pipeName;

    private SoleInstance(FileStream? claim, string pipeName) => (this.claim, this.pipeName) = (claim, pipeName);

    /// <summary>None when another process has the folder and has taken the arguments.</summary>
    /// <exception cref="StartupException">Another has the folder and does not answer.</exception>
    public static SoleInstance? Claim(string folder, string[] arguments)
    {
        string file = Path.Combine(folder, "window.lock"), pipeName = PipeNameFor(folder);
        var waited = Stopwatch.StartNew();

        // The other may be starting, and not listen yet, or ending, and never will.
        while (waited.Elapsed < Patience)
        {
            try
            {
                Directory.CreateDirectory(folder);
                return new SoleInstance(File.Open(file, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None), pipeName);
            }
            catch (Exception error) when (error is UnauthorizedAccessException || (error is IOException && !File.Exists(file)))
            {
                // Where nothing can be written, nothing can be overwritten.
                return new SoleInstance(null, pipeName);
            }
            catch (IOException)
            {
                if (TryHandOver(pipeName, arguments).GetAwaiter().GetResult())
                {
                    return null;
                }
            }
        }

        throw new StartupException($"Another window is using the folder {folder} and does not answer: close it first.");
    }

    /// <summary>From now on, the arguments of every later start arrive here, on the frame's thread.</summary>
    public void Listen(Action<string[]> receive)
    {
        CancellationToken ended = ending.Token;
        if (claim is not null)
        {
            Task.Run(() => Serve(receive, ended));
        }
    }

    public void Dispose()
    {
        ending.Cancel();
        ending.Dispose();
        claim?.Dispose();
    }

    private static string PipeNameFor(string folder)
    {
        string path = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        return "stage-" + Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(path)), 0, 8);
    }

    private static async Task<bool> TryHandOver(string pipeName, string[] arguments)
    {
        try
        {
            using var limit = new CancellationTokenSource(MessageTime);
            using var pipe = new NamedPipeClientStream(".", pipeName, PipeDirection.InOut, Private);
            await pipe.ConnectAsync(200, limit.Token);
            byte[] message = JsonSerializer.SerializeToUtf8Bytes(arguments);
            await pipe.WriteAsync((byte[])[.. BitConverter.GetBytes(message.Length), .. message], limit.Token);
            return await pipe.ReadAsync(new byte[1], limit.Token) == 1;
        }
        catch (Exception error) when (error is IOException or TimeoutException or OperationCanceledException
            or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private async Task Serve(Action<string[]> receive, CancellationToken ended)
    {
        using var pipe = new NamedPipeServerStream(pipeName, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, Private);
        while (!ended.IsCancellationRequested)
        {
            await pipe.WaitForConnectionAsync(ended);
            try
            {
                using var limit = new CancellationTokenSource(MessageTime);
                byte[] length = new byte[sizeof(int)];
                await pipe.ReadExactlyAsync(length, limit.Token);
                byte[] message = new byte[Math.Clamp(BitConverter.ToInt32(length), 0, MostBytes)];
                await pipe.ReadExactlyAsync(message, limit.Token);
                if (!Host.IsQuitting && JsonSerializer.Deserialize<string[]>(message) is { } arguments)
                {
                    Background.Post(() => receive(arguments));
                    await pipe.WriteAsync(new byte[1], limit.Token);

                    // Until the other has hung up: Windows throws away what it has not read yet, and it would ask again.
                    _ = await pipe.ReadAsync(new byte[1], limit.Token);
                }
            }
            catch (Exception error) when (error is IOException or OperationCanceledException or JsonException)
            {
                Log.Warning("A second start could not be understood.");
            }

            pipe.Disconnect();
        }
    }
}
