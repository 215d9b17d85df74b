/*
 * Checks the app-wide basics of the interface: scaling to the window, announcements of window
 * changes, font sizes and the colour table. The screen tests set a window size, build a minimal
 * canvas with StartCanvas and read the managers it carries. The font and colour tests need no
 * canvas and query their class directly.
 */
namespace Orvalis.Tests.App;

public class ScreenTests : LogicTest
{
    /// <summary>
    /// On IPAD the factor is the short side over 1536, held at 1: 1200 gives 0.78125, while 1600
    /// still gives 1. On IPHONE it can exceed 1, as 1080 shows. Pixels per unit double to 200 in
    /// the cases at factor 0.5.
    /// </summary>
    [Theory]
    [InlineData("IPAD", 1536, 2048, 1f, 100)]
    [InlineData("IPAD", 1600, 2560, 1f, 100)]
    [InlineData("IPAD", 1200, 1920, 0.78125f, 100)]
    [InlineData("IPAD", 2047, 768, 0.5f, 200)]
    [InlineData("IPAD", 2560, 768, 0.5f, 200)]
    [InlineData("IPHONE", 480, 800, 0.75f, 100)]
    [InlineData("IPHONE", 320, 480, 0.5f, 200)]
    [InlineData("IPHONE", 720, 1280, 1f, 100)]
    [InlineData("IPHONE", 1920, 1080, 1.44f, 100)]
    public void The_interface_scales_with_the_short_side(string device, int width, int height, float factor, float pixelsPerUnit)
    {
        UniversalAppMaster.activeVersion = device;
        Screen.Resize(width, height);
        StartCanvas();

        Assert.Equal(factor, ScalingManager.ScaleFactor, 1e-6f);
        Assert.Equal(pixelsPerUnit, ScalingManager.GetPixelsPerUnit());
    }

    [Fact]
    public void Each_change_of_the_window_is_announced_once_after_rescaling_whoever_reads_the_insets()
    {
        List<(bool, float)> events = [];
        Screen.Resize(1024, 768);
        StartCanvas();
        // The factor is captured inside the handler, so a wrong value would show that the event
        // came before the rescaling.
        OrientationManager.Instance.onOrientationChange += isLandscape => events.Add((isLandscape, ScalingManager.ScaleFactor));
        RunFrames(3);

        Screen.Resize(384, 768);
        RunFrames(3);
        Screen.SafeArea = new Insets { Left = 100, Top = 50 };
        SetCanvasBounds bounds = SetCanvasBounds.instance;
        // Read before any frame runs, so the insets must be current at once. Scaled values are
        // divided by the factor 0.25: 50 becomes 200 at the top. Right() gives 400, from 100,
        // although only the left inset is set.
        Assert.Equal((100, 400, 200, 0), (bounds.Left(scaled: false), bounds.Right(), bounds.Top(), bounds.Bottom()));
        RunFrames(3);

        // The third event repeats the orientation and factor of the second: a change of the safe
        // area alone is announced too.
        Assert.Equal([(true, 0.5f), (false, 0.25f), (false, 0.25f)], events);
    }

    /// <summary>
    /// Medium multiplies by 1.25: 26 gives 32.5 and goes down to 32, while 14 gives 17.5 and goes
    /// up to 18. An unknown setting such as "huge" leaves the size unchanged.
    /// </summary>
    [Theory]
    [InlineData("small", 26, 26)]
    [InlineData("medium", 26, 32)]
    [InlineData("medium", 14, 18)]
    [InlineData("large", 26, 39)]
    [InlineData("huge", 26, 26)]
    public void Font_sizes_follow_the_setting_with_halves_to_the_even_neighbour(string setting, int size, int scaled)
    {
        UniversalAppMaster.SetFontSize(setting);
        Assert.Equal(scaled, UniversalAppMaster.GetAppSettingScaledFontSize(size));
    }

    [Fact]
    public void An_unknown_colour_gives_the_error_colour_and_one_log_line_and_a_broken_line_spoils_nothing()
    {
        // The first of two rows with the same id wins, so white keeps FFFFFF00. Ids are
        // case-sensitive: "White" is unknown, and asking for it twice must log only once.
        Ship(ColorManager.TablePath, "id\trgba\nerror\t808080FF\nbroken\tnone\nwhite\tFFFFFF00\nwhite\t000000FF\n");
        ColorManager colors = ColorManager.instance;

        Assert.Equal("FFFFFF00", colors.GetColor("white").ToHex());
        Assert.All(["White", "White", "broken", "", null], id => Assert.Equal("808080FF", colors.GetColor(id).ToHex()));
        Assert.Single(Logged, entry => entry.Message.Contains("\"White\""));
    }

    private static void StartCanvas()
    {
        var canvas = new SceneObject("canvas");
        canvas.Add<CanvasRoot>();
        canvas.Add<ScalingManager>();
        canvas.Add<SetCanvasBounds>();
        canvas.Add<OrientationManager>();
        canvas.Add(new CanvasInitializer { parentObject = canvas, prefabs = [] });
    }
}
