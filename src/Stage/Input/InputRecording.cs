using System.Text.Json;
using System.Text.Json.Serialization;

namespace Stage.Input;

/// <summary>Writes the user's input to a file, one event a line with its frame, and plays such a file back.</summary>
public sealed class InputRecording : IDisposable
{
    private static readonly JsonSerializerOptions format = new()
    {
        IncludeFields = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        Converters = { new JsonStringEnumConverter() },
    };

    private static readonly Queue<Line> toReplay = [];

    private readonly StreamWriter file;
    private readonly long firstFrame = Clock.FrameCount;

    static InputRecording() => World.Cleared += toReplay.Clear;

    private InputRecording(string path)
    {
        // The session worth replaying is often the one that crashed.
        file = new StreamWriter(path) { AutoFlush = true };
        InputState.Taken += Write;
    }

    public static bool IsReplaying => toReplay.Count > 0;

    /// <summary>Records from the next frame on, until the result is disposed. Typed passwords are recorded too.</summary>
    public static InputRecording Start(string path) => new(path);

    /// <summary>
    /// Plays the file from the next frame on. A file that cannot be read is logged and nothing of it is played.
    /// </summary>
    public static bool Replay(string path)
    {
        try
        {
            Line[] lines = [.. File.ReadLines(path).Where(text => text.Length > 0).Select(Parse)];
            toReplay.Clear();
            Array.ForEach(lines, line => toReplay.Enqueue(line with { Frame = line.Frame + Clock.FrameCount }));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException
            or NotSupportedException)
        {
            Log.Error($"The input recording {path} cannot be played: {error.Message}");
            return false;
        }
    }

    public void Dispose()
    {
        InputState.Taken -= Write;
        file.Dispose();
    }

    internal static void FeedDueEvents()
    {
        while (toReplay.TryPeek(out Line? line) && line.Frame <= Clock.FrameCount)
        {
            InputState.Enqueue(toReplay.Dequeue().Event);
        }
    }

    private static Line Parse(string text) =>
        JsonSerializer.Deserialize<Line>(text, format) ?? throw new JsonException("A line holds no event.");

    private void Write(InputEvent taken) =>
        file.WriteLine(JsonSerializer.Serialize(new Line(Clock.FrameCount - firstFrame, taken), format));

    private sealed record Line(long Frame, InputEvent Event);
}
