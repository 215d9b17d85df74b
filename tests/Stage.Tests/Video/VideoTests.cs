using System.Diagnostics;
using Stage.Video;

namespace Stage.Tests.Video;

public sealed class VideoTests : StageTest
{
    private const int Rate = 10, Frames = 30;

    private readonly string folder = Directory.CreateTempSubdirectory("stage-video-").FullName;
    private readonly VideoPlayer player;
    private readonly List<string> heard = [];

    public VideoTests()
    {
        player = new SceneObject("Player").Add<VideoPlayer>();
        player.Prepared += () => heard.Add("prepared");
        player.SeekCompleted += () => heard.Add("sought");
        player.Ended += () => heard.Add("ended");
        player.Failed += _ => heard.Add("failed");
    }

    /// <summary>Each frame is a grey eight steps lighter than the one before.</summary>
    private int FrameShown => (int)MathF.Round(player.Texture!.GetPixel(8, 8).G * 255 / 8);

    [Theory]
    [InlineData("movie.mp4", "libx264")]
    [InlineData("movie.webm", "libvpx-vp9")]
    public void It_seeks_to_the_exact_frame_pauses_and_plays_to_the_end(string name, string codec)
    {
        player.Prepare(Film(name, codec));
        Assert.Equal(("prepared", 0), (Next(), FrameShown));
        Assert.Equal((Frames, 64, 48), (player.Movie!.FrameCount, player.Texture!.Width, player.Texture.Height));
        foreach (int frame in (int[])[17, 1, 29, 0, 12])
        {
            player.Seek(0.5);
            player.Seek((double)frame / Rate);
            Assert.Equal(("sought", frame, frame), (Next(), player.Frame, FrameShown));
        }

        RunFrames(60);
        Assert.Equal(12, FrameShown);
        player.Play();
        Until(() => player.Time >= 2);
        Assert.InRange(FrameShown, 19, 20);
        Assert.Equal(("ended", Frames - 1, false), (Next(), FrameShown, player.IsPlaying));
    }

    [Fact]
    public void What_is_no_movie_is_refused_and_so_is_a_list_that_names_one()
    {
        byte[] whole = File.ReadAllBytes(Film("movie.mp4", "libx264"));
        byte[][] files = [[], "<html>Not found</html>"u8.ToArray(), whole[..(whole.Length / 3)],
            "ffconcat version 1.0\nfile movie.mp4\n"u8.ToArray()];
        foreach (byte[] content in files)
        {
            File.WriteAllBytes(Path.Combine(folder, "download"), content);
            player.Prepare(Path.Combine(folder, "download"));
            Assert.Equal(("failed", null), (Next(), player.Movie));
        }
    }

    [Fact]
    public void No_decoder_outlives_its_player()
    {
        string film = Film("movie.mp4", "libx264", "640x480");
        player.Prepare(film);
        Assert.Equal("prepared", Next());
        Assert.True(!OperatingSystem.IsLinux() || IsDecoding(film));

        player.Owner.SetActive(false);

        Until(() => !OperatingSystem.IsLinux() || !IsDecoding(film));
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private static bool IsDecoding(string film) => Process.GetProcessesByName("ffmpeg").Any(process =>
    {
        try
        {
            return File.ReadAllText($"/proc/{process.Id}/cmdline").Contains(film);
        }
        catch (IOException)
        {
            return false;
        }
    });

    private static void Until(Func<bool> condition)
    {
        for (var watch = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed.TotalMinutes < 1, "What was waited for did not happen.");
            Frame.Run(Background.IsBusy ? 0 : 1 / 60.0);
        }
    }

    private string Next()
    {
        heard.Clear();
        Until(() => heard.Count > 0);
        return Assert.Single(heard);
    }

    private string Film(string name, string codec, string size = "64x48")
    {
        string path = Path.Combine(folder, name);
        ExternalTool.Run("ffmpeg",
        [
            "-v", "error", "-f", "lavfi", "-i",
                $"color=size={size}:rate={Rate}:duration={Frames / Rate},format=rgb24,geq=r=8*N:g=8*N:b=8*N",
            "-pix_fmt", "yuv420p", "-c:v", codec, "-crf", "4", "-g", "8", path,
        ], bearsComplaints: true);
        return path;
    }
}
