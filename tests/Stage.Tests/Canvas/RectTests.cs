/*
 * Checks the geometry of canvas rectangles and what depends on it: sizes and offsets, scale and
 * rotation, changes of parent, redraw requests and pointer hits. Most tests build boxes or panels
 * with the base class helpers and compare ScreenRect, which is in pixels, while sizes and offsets
 * are in canvas units that the root's ScaleFactor converts. HitTest is asked directly, often
 * without running a frame first.
 */
namespace Stage.Tests.Canvas;

public class RectTests : CanvasTest
{
    [Fact]
    public void A_stretched_rectangle_tells_its_size_from_its_size_offset()
    {
        // Half scale makes the 800 by 600 screen 1600 by 1200 units, so the margins leave 1560 by
        // 1140.
        Root.ScaleFactor = 0.5f;
        CanvasRect rect = new SceneObject("Sheet", Root.Owner).Rect.Stretch(left: 10, top: 20, right: 30, bottom: 40);

        Assert.Equal(new Vector2(1560, 1140), rect.Size);
        Assert.Equal(new Vector2(-40, -60), rect.SizeOffset);
        // The centre of the sheet lies at 790, 610 while that of the canvas is 800, 600, because
        // the margins differ from side to side.
        Assert.Equal(new Vector2(-10, 10), rect.AnchoredPosition);
        AssertNear(new Rect(5, 20, 780, 570), rect.ScreenRect);

        rect.OffsetMin = new Vector2(110, 40);
        AssertNear(new Rect(55, 20, 730, 570), rect.ScreenRect);

        rect.Width = 1000;
        // The offset is the size less that of the parent: 1000 - 1600.
        Assert.Equal(-600, rect.SizeOffset.X);
    }

    /// <summary>
    /// The pivot is the lower left corner at 100, 100. Scaling by 2 leaves that corner in place, a
    /// roll of 90 degrees swings the box to its left, and a yaw of 60 halves the width because cos
    /// 60 is 0.5.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 2, 100, 100, 400, 100)]
    [InlineData(0, 90, 1, 50, 100, 50, 200)]
    [InlineData(60, 0, 1, 100, 100, 100, 50)]
    public void Scale_and_rotation_act_about_the_pivot(
        float yaw, float roll, float scale, float x, float y, float width, float height)
    {
        SceneObject box = Box(100, 100, 200, 50);
        box.LocalEulerAngles = new Vector3(0, yaw, roll);
        box.LocalScale = new Vector3(scale);
        Image image = box.Add<Image>();
        Paint();

        var expected = new Rect(x, y, width, height);
        AssertNear(expected, box.Rect.ScreenRect);
        // Drawn edges may be off by a fraction of a pixel, so both corners together get 3 pixels
        // of tolerance.
        Assert.InRange(Vector2.Distance(expected.Min, Ink().Min) + Vector2.Distance(expected.Max, Ink().Max), 0, 3);
        Assert.Same(image, HitTest.TopmostAt(expected.Center));
    }

    [Fact]
    public void A_new_parent_can_leave_it_where_it_shows()
    {
        SceneObject moved = new("Moved", Box(10, 10, 300, 200));
        moved.Rect.Stretch(5, 5, 5, 5);
        CanvasRoot other = new SceneObject("Other").Add(new CanvasRoot { ScaleFactor = 0.5f });
        SceneObject target = Box(400, 300, 50, 50, other.Owner);
        // Together with the canvas scale of 0.5 this makes 1.5, so keeping the old offsets and
        // size would show a different rectangle.
        target.LocalScale = new Vector3(3);

        moved.SetParent(target, keepWorldPlacement: true);

        AssertNear(new Rect(15, 15, 290, 190), moved.Rect.ScreenRect);
    }

    /// <summary>
    /// Covers three ways below a plain object: created there, moved there later, and brought along
    /// when an ancestor from outside joins the canvas.
    /// </summary>
    [Fact]
    public void Plain_objects_in_between_do_not_cut_their_children_off()
    {
        Image built = Panel(0, 0, 10, 10, Red, new SceneObject("Folder", Root.Owner));
        Image moved = Panel(20, 0, 10, 10, Red);
        moved.Owner.SetParent(new SceneObject("Folder", Root.Owner), keepWorldPlacement: false);
        Image brought = Panel(40, 0, 10, 10, Red, new SceneObject("Inner", new SceneObject("Outer")));
        brought.Owner.Root.SetParent(Root.Owner, keepWorldPlacement: false);

        Assert.Equal([built, moved, brought], new[] { 5, 25, 45 }.Select(x => HitTest.TopmostAt(new Vector2(x, 5))));
    }

    [Fact]
    public void Only_real_changes_ask_for_a_picture_and_never_for_the_3D_one()
    {
        Image image = Panel(0, 0, 10, 10, Red);
        RunFrames();
        // Building the panel has set these shared flags, so they are cleared to observe only what
        // follows.
        Redraw.CanvasChanged = Redraw.SceneChanged = false;

        // Assigning a value that is already there must not ask for a picture.
        image.Color = Red;
        image.Rect.Size = new Vector2(10);
        Assert.False(Redraw.CanvasChanged);

        image.Owner.LocalScale = new Vector3(2);
        new SceneObject("Label", image.Owner).Add<Text>().Owner.Destroy();
        Assert.True(Redraw.CanvasChanged);
        Assert.False(Redraw.SceneChanged);
    }

    [Fact]
    public void The_pointer_finds_the_frontmost_graphic_that_catches_it()
    {
        var point = new Vector2(50);
        Image back = Panel(0, 0, 100, 100, Red);
        // A fully transparent graphic still catches the pointer; only CatchesPointer decides that.
        Image front = Panel(0, 0, 100, 100, Color.Clear);
        Assert.Same(front, HitTest.TopmostAt(point));

        front.CatchesPointer = false;
        Assert.Same(back, HitTest.TopmostAt(point));

        Image child = Panel(0, 0, 300, 300, Red, front.Owner);
        front.Owner.Add(new Mask { Radii = 40 });
        Assert.Same(child, HitTest.TopmostAt(point));
        // The child covers this point too, but the mask's radius of 40 cuts the corner off, for
        // the pointer as well as for the eye. The same holds for 150, which lies outside the mask.
        Assert.Same(back, HitTest.TopmostAt(new Vector2(3)));
        Assert.Null(HitTest.TopmostAt(new Vector2(150)));

        front.Owner.Add(new CanvasGroup { BlocksPointer = false, Interactable = false });
        Assert.Same(back, HitTest.TopmostAt(point));
        Assert.False(CanvasGroup.AllowsInteraction(child.Owner));

        CanvasRoot other = new SceneObject("Other").Add(new CanvasRoot { SortOrder = -1 });
        Image cover = Panel(0, 0, 100, 100, Red, other.Owner);
        // Sort order ranks whole canvases: at -1 the cover lies below the first canvas although it
        // was added last.
        Assert.Same(back, HitTest.TopmostAt(point));
        other.SortOrder = 1;
        Assert.Same(cover, HitTest.TopmostAt(point));
    }
}
