/*
 * Drives DragManager and ResizeManager on a panel with synthetic touches and checks where its
 * edges end up. The constructor places the 400 × 400 panel at (200, 600), and each test adds the
 * component it needs with its own limits. Touches are in pixels but positions in canvas units, two
 * to a pixel, so a finger that goes 20 pixels shifts the panel by 40. Queued touches have to be
 * run until taken before the panel is looked at.
 */
namespace Orvalis.Tests.UI;

public sealed class FloatingPanelTests : InterfaceTest
{
    private readonly CanvasRect panel;

    public FloatingPanelTests() => panel = Place("Panel", 200, 600, 400, 400).Add<Image>().Rect;

    [Fact]
    public void One_finger_drags_within_the_margins_and_no_movement_is_stored_up()
    {
        DragManager drag = panel.Owner.Add(new DragManager { downBased = true, minXPoint = 100 });
        int finished = 0;
        drag.onDragFinish += () => finished++;
        SyntheticInput.TouchDown(0, new Vector2(200, 400));
        // 190 pixels to the left are 380 units and would put the panel at -180, so minXPoint holds
        // it at 100.
        SyntheticInput.TouchMove(0, new Vector2(10, 420));
        SyntheticInput.RunUntilTaken();
        Assert.Equal(new Vector2(100, 640), panel.AnchoredPosition);

        // The second finger neither moves the panel nor ends the drag. The first then goes 10
        // pixels right and the panel 20 units, from 100 to 120, without making up the 280 units
        // that were cut off.
        SyntheticInput.TouchDown(1, new Vector2(100, 400));
        SyntheticInput.TouchMove(1, new Vector2(500, 100));
        SyntheticInput.TouchUp(1, new Vector2(500, 100));
        SyntheticInput.TouchMove(0, new Vector2(20, 420));
        SyntheticInput.TouchUp(0, new Vector2(20, 420));
        SyntheticInput.RunUntilTaken();
        Assert.Equal((new Vector2(120, 640), 1, false), (panel.AnchoredPosition, finished, drag.IsDragging()));
    }

    [Fact]
    public void A_panel_switched_off_in_mid_drag_can_be_dragged_again()
    {
        DragManager drag = panel.Owner.Add(new DragManager { downBased = true });
        SyntheticInput.TouchDown(0, new Vector2(200, 400));
        SyntheticInput.TouchMove(0, new Vector2(220, 400));
        SyntheticInput.RunUntilTaken();

        panel.Owner.SetActive(false);
        // The finger lifts while the panel is inactive, so the drag has to end without this touch
        // reaching it.
        SyntheticInput.TouchUp(0, new Vector2(220, 400));
        SyntheticInput.RunUntilTaken();
        panel.Owner.SetActive(true);
        SyntheticInput.Drag(new Vector2(200, 400), new Vector2(300, 400));

        Assert.Equal((440, false), (panel.AnchoredPosition.X, drag.IsDragging()));
    }

    [Fact]
    public void A_right_based_panel_keeps_its_fraction_on_another_screen()
    {
        DragManager drag = panel.Owner.Add(new DragManager { rightBased = true, minYPoint = 136, maxYPoint = 1000 });

        drag.CorrectPosition(-400, 9999);
        Screen.Resize(600, 768);

        // Of the 2000 - 400 = 1600 units of free width, -400 is a quarter, hence 0.75. At 600
        // pixels the canvas is 1200 wide, and a quarter of the remaining 800 gives -200.
        Assert.Equal((0.75f, 0), (drag.normalizedXPos, drag.normalizedYPos));
        Assert.Equal((-200, 536), (drag.GetXPositionFromNormalizedValue(), drag.GetYPositionFromNormalizedValue()));
    }

    [Theory]
    [InlineData(50, -50, 0, 500, 500)]
    [InlineData(500, -250, 0, 800, 600)]
    [InlineData(-200, 200, 0, 300, 300)]
    [InlineData(500, 0, 1420, 400, 400)]
    public void The_handle_resizes_within_limits_and_the_top_edge_stays(float x, float y, float rightMargin, float width, float height)
    {
        Place("Handle", 360, 0, 40, 40, panel.Owner).Add<Image>().Owner.Add(new ResizeManager
        {
            resizableTransform = panel,
            minWidth = 300,
            minHeight = 300,
            maxWidth = 800,
            maxHeight = 600,
            rightBound = rightMargin,
        });
        // The centre of the handle: (200 + 360 + 20, 600 + 20) in units, halved to pixels.
        var grip = new Vector2(290, 310);

        SyntheticInput.Drag(grip, grip + new Vector2(x, y), steps: 50);

        Assert.Equal(width, panel.Width, 0.01f);
        Assert.Equal(height, panel.Height, 0.01f);
        Assert.Equal(1000, panel.AnchoredPosition.Y + panel.Height, 0.01f);
    }
}
