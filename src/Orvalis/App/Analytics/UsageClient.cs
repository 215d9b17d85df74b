using System.Text;
using System.Text.Json.Nodes;
using Stage.Web;

namespace Orvalis.App;

/// <summary>
/// Writes usage reports, one JSON object a line, into a file of bounded size. They leave the machine only while an endpoint
/// is set and the user has not opted out; nothing ever waits for that endpoint.
/// </summary>
public sealed class UsageClient
{
    /// <summary>The setting that holds the address to which reports are posted. There is none unless it is set.</summary>
    public const string EndpointKey = "usage_endpoint_url";

    public const string OptOutKey = "GoogleUniversalAnalytics_optOut";
    public const string FileName = "usage.jsonl";

    /// <summary>A file that reaches this many bytes replaces the one before it, so twice as much is kept at most.</summary>
    public const int MostBytes = 256 * 1024;

    private const int MostUnsent = 500, LongestLine = 2000;
    private const double RetrySeconds = 60;

    private readonly string path = Path.Combine(DataFolder.Location, FileName);
    private readonly List<string> unsent = [];
    private bool isSending;
    private double nextAttempt;

    public static bool MaySend => Settings.GetText(EndpointKey) != "" && Settings.GetInt(OptOutKey) == 0;

    private string UnsentPath => path + ".unsent";

    /// <summary>Takes up what the last run could not send any more.</summary>
    public void StartSession() => TryFile(() =>
    {
        if (File.Exists(UnsentPath))
        {
            unsent.AddRange(File.ReadLines(UnsentPath).Take(MostUnsent));
            File.Delete(UnsentPath);
        }
    });

    public void EndSession()
    {
        if (MaySend && unsent.Count > 0)
        {
            TryFile(() => File.WriteAllLines(UnsentPath, unsent));
        }
    }

    public void Add(JsonObject report)
    {
        report["time"] = AssetStoreAnalytics.getPOSIXTime();
        string line = report.ToJsonString();
        if (line.Length > LongestLine)
        {
            return;
        }

        TryFile(() =>
        {
            if (new FileInfo(path) is { Exists: true } file && file.Length + line.Length >= MostBytes)
            {
                File.Move(path, path + ".old", overwrite: true);
            }

            File.AppendAllText(path, line + "\n");
        });
        if (MaySend && unsent.Count < MostUnsent)
        {
            unsent.Add(line);
        }
    }

    /// <summary>For every frame: posts what has gathered, unless a post is under way or has lately failed.</summary>
    public void Dispatch()
    {
        if (unsent.Count == 0 || isSending)
        {
            return;
        }

        if (!MaySend)
        {
            unsent.Clear();
        }
        else if (Clock.RealTime >= nextAttempt)
        {
            isSending = true;
            Post(unsent.Count);
        }
    }

    // A report is not worth a word to the user, whatever is wrong with the disk.
    private static void TryFile(Action work)
    {
        try
        {
            work();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once(LogLevel.Info, "Usage reports cannot be written.");
        }
    }

    private void Post(int count)
    {
        var call = new WebCall(Settings.GetText(EndpointKey))
        {
            Method = HttpMethod.Post,
            Headers =
            [
                ("Content-Type", "application/x-ndjson"),
                ("X-Client", Settings.GetText(AssetStoreAnalytics.ClientKey)),
                ("X-Application", $"{Constants.AppName}/{AssetStoreAnalytics.appVersion}"),
            ],
            Body = Encoding.UTF8.GetBytes(string.Join('\n', unsent) + "\n"),
            TimeLimit = TimeSpan.FromSeconds(20),
            SizeLimit = 64 * 1024,
        };
        _ = Task.Run(async () =>
        {
            WebReply reply = await WebExchange.Send(call);
            Background.Post(() =>
            {
                unsent.RemoveRange(0, reply.Succeeded ? count : 0);
                (isSending, nextAttempt) = (false, reply.Succeeded ? 0 : Clock.RealTime + RetrySeconds);
            });
        });
    }
}
