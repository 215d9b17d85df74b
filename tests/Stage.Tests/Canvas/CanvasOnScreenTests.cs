/*
 * Compares single pixels of screenshots to show that the canvas is drawn over the 3D scene and
 * stays there as either changes. Coordinates count from the lower left corner, and without a
 * ScalingManager a unit is a pixel.
 */
namespace Stage.Tests.Canvas;

public class CanvasOnScreenTests : GpuTest
{
    [Fact]
    public void The_interface_lies_over_the_frame_through_moves_new_3D_pictures_and_resizes() => OnGpu(() =>
    {
        Screen.Resize(301, 203);
        RunFrames();
        Color behind = Screenshot.Take()[5, 5];
        var orange = new Color(1, 0.4f, 0);
        SceneObject canvas = new SceneObject("Canvas").Add<CanvasRoot>().Owner;
        Image panel = new SceneObject("Panel", canvas).Add(new Image { Color = orange });
        panel.Rect.Place(Vector2.One, Vector2.Zero, new Vector2(100, 70));

        void Expect(Color color, int x, int y)
        {
            RunFrames();
            Color found = Screenshot.Take()[x, y];
            Assert.InRange(MathF.Abs(color.R - found.R) + MathF.Abs(color.G - found.G) + MathF.Abs(color.B - found.B), 0, 0.02f);
        }

        // Hung from the upper right corner, the panel begins at 301 - 100 = 201 and 203 - 70 =
        // 133; one pixel less either way shows the background.
        Expect(orange, 201, 133);
        Expect(behind, 200, 133);
        Expect(behind, 201, 132);

        Redraw.Scene();
        Expect(orange, 300, 202);

        panel.Rect.AnchoredPosition = new Vector2(-150, 0);
        panel.Color = orange.WithAlpha(0.5f);
        Expect(behind, 250, 180);
        Expect(Color.Lerp(behind, orange, 0.5f), 100, 180);

        Screen.Resize(500, 300);
        // The panel keeps to its corner and now spans 250 to 350 across and 230 to 300 up.
        Expect(Color.Lerp(behind, orange, 0.5f), 300, 280);
        Assert.Empty(Errors);
    });
}
