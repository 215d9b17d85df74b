using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Stage.Video;

/// <summary>A movie on disk, as ffprobe describes it. Width and height are those of the upright picture.</summary>
public sealed record VideoFile(string Path, int Width, int Height, double FrameRate, double Seconds, bool HasSound)
{
    private const int LongestSide = 4096, HighestRate = 120;
    private const double LongestSeconds = 24 * 3600;

    /// <summary>
    /// The content of a file decides its format. Without these lists a play list could open any other file or address.
    /// </summary>
    internal static readonly string[] Limits =
    [
        "-v", "error", "-protocol_whitelist", "file", "-format_whitelist", "mov,matroska",
        "-codec_whitelist", "h264,vp8,vp9,aac,opus,vorbis", "-max_pixels", "9000000",
    ];

    /// <summary>How long a decoder may take for an answer or a picture.</summary>
    internal static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    public static bool DecoderIsInstalled =>
        ExternalTool.Locate("ffmpeg") is not null && ExternalTool.Locate("ffprobe") is not null;

    public int FrameCount => Math.Max(1, (int)Math.Round(Seconds * FrameRate));

    /// <summary>Tells an MP4 or WebM file from, say, the sign-in page of a hotel's network. It needs no decoder.</summary>
    public static bool BeginsLikeMovie(string path)
    {
        Span<byte> head = stackalloc byte[8];
        using FileStream file = File.OpenRead(path);
        file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false);
        return head.EndsWith("ftyp"u8) || head is [0x1A, 0x45, 0xDF, 0xA3, ..];
    }

    /// <summary>Takes a fifth of a second, so not for the frame's thread.</summary>
    /// <exception cref="IOException">It is no movie that can be played, or ffprobe is missing.</exception>
    public static VideoFile Probe(string path, CancellationToken cancel = default)
    {
        const string Wanted =
            "stream=codec_type,width,height,r_frame_rate,avg_frame_rate:stream_side_data=rotation:format=duration";
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        limit.CancelAfter(Patience);
        string answer = ExternalTool.Run(
            "ffprobe", [.. Limits, "-show_entries", Wanted, "-of", "json", "file:" + path], bearsComplaints: true, cancel: limit.Token);
        try
        {
            return Describe(path, JsonNode.Parse(answer));
        }
        catch (JsonException error)
        {
            throw new IOException("ffprobe's answer cannot be read.", error);
        }
    }

    private static VideoFile Describe(string path, JsonNode? facts)
    {
        JsonNode?[] streams = [.. facts?["streams"] as JsonArray ?? []];
        JsonNode picture = streams.FirstOrDefault(stream => $"{stream?["codec_type"]}" == "video")
            ?? throw new IOException("The file holds no picture.");
        (double width, double height) = (NumberOf(picture["width"]), NumberOf(picture["height"]));
        if ((picture["side_data_list"] as JsonArray ?? []).Any(data => Math.Abs(NumberOf(data?["rotation"])) % 180 == 90))
        {
            (width, height) = (height, width);
        }

        // Screen recordings have no even rate, and name the tick of their clock instead.
        double rate =
            NumberOf(picture["r_frame_rate"]) is <= HighestRate and var even ? even : NumberOf(picture["avg_frame_rate"]);
        double seconds = NumberOf(facts?["format"]?["duration"]);
        return width is >= 1 and <= LongestSide && height is >= 1 and <= LongestSide && rate is >= 1 and <= HighestRate
            && seconds is > 0 and <= LongestSeconds
            ? new(path, (int)width, (int)height, rate, seconds, streams.Any(stream => $"{stream?["codec_type"]}" == "audio"))
            : throw new IOException("The movie's size, frame rate or length is out of bounds.");
    }

    /// <summary>Also of a fraction. What is neither is not a number.</summary>
    private static double NumberOf(JsonNode? value) => $"{value}".Split('/')
        .Select(part =>
            double.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number : double.NaN)
        .Aggregate((above, below) => above / below);
}
