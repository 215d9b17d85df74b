namespace Stage.Tests.Hosting;

public class HostTests : StageTest
{
    [LinuxFact]
    public void A_program_resumes_once_keeps_its_frame_limit_and_ends_in_good_order_on_a_signal()
    {
        using var child = new ChildProgram("windowless", DataFolder.Location);
        Assert.Equal(["first frame", "resumed"], new[] { child.ReadLine(), child.ReadLine() });

        // The first timed frame may come up to one and a half frames late, which the following ones make up for.
        Assert.InRange(int.Parse(child.ReadLine()), 0, 34);

        child.Signal("TERM");

        Assert.Equal(0, child.WaitForEnd().ExitCode);
        DataFolder.Use(DataFolder.Location);
        Assert.Equal(1, Settings.GetInt("heard of the end"));
    }

    [LinuxFact]
    public void What_was_typed_before_the_program_was_closed_still_counts()
    {
        using var child = new ChildProgram("typing", DataFolder.Location);
        Assert.Equal(0, child.WaitForEnd().ExitCode);
        DataFolder.Use(DataFolder.Location);
        Assert.Equal(5, Settings.GetInt("strikes"));
    }

    [LinuxFact]
    public void A_machine_without_a_display_is_told_so_in_one_sentence() =>
        AssertRefusal("No display", "window", ("DISPLAY", null), ("WAYLAND_DISPLAY", null), ("XDG_RUNTIME_DIR", null));

    [LinuxFact]
    public void A_machine_with_an_old_OpenGL_is_told_what_to_install() =>
        AssertRefusal("OpenGL 4.1", "windowless", ("MESA_GL_VERSION_OVERRIDE", "3.3"));

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void Late_wake_ups_do_not_lower_the_frame_rate_and_a_stall_is_followed_by_no_burst(int rate)
    {
        const double Work = 0.004;
        const double Lateness = 0.002;
        var pacer = new FramePacer();
        double now = 0;
        for (int frame = 0; frame < 10 * rate; frame++)
        {
            now += Work;
            now += pacer.SleepAfterFrame(now, rate) + Lateness;
        }

        Assert.Equal(10, now, tolerance: 0.01);

        now += 0.5;
        Assert.Equal(0, pacer.SleepAfterFrame(now, rate));
        Assert.Equal(1.0 / rate - Work, pacer.SleepAfterFrame(now + Work, rate), tolerance: 1e-6);
    }

    [Theory]
    [InlineData("https://example.org/a b?q=1", "https://example.org/a%20b?q=1")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("/bin/sh", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("--help", null)]
    public void Only_web_pages_are_handed_to_the_browser(string address, string? opened)
    {
        Assert.Equal(opened is not null, Browser.Open(address));
        Assert.Equal(opened, Browser.LastOpened);
    }

    [Fact]
    public void Files_open_from_folders_with_any_letters()
    {
        string file = Path.GetFullPath("Jürgen 1#2, 100%25/Orvalis.eml");
        Assert.Equal(file, Browser.AddressOf(file, isForWindows: true));

        string address = Browser.AddressOf(file, isForWindows: false);
        Assert.True(System.Text.Ascii.IsValid(address));
        Assert.Equal(file, new Uri(address).LocalPath);
    }

    private static void AssertRefusal(string lack, string role, params (string, string?)[] environment)
    {
        using var child = new ChildProgram(role, DataFolder.Location, environment);
        (int exitCode, _, string[] errors) = child.WaitForEnd();

        Assert.Equal(1, exitCode);
        Assert.StartsWith(lack, Assert.Single(errors));
        Assert.Contains("install", errors[0]);
    }
}
