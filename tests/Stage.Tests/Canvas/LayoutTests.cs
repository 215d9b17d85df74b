/*
 * Checks how layout groups, fitters and stretched rectangles size and place their children. A test
 * builds objects below the shared canvas, lets RunFrames carry out the layout, then compares the
 * resulting rectangles, whose y counts upwards from the lower left. Sizes are settled only by a
 * layout pass, so assertions come after RunFrames or, for a panel that is switched off, after
 * LayOutNow. Member and FittedColumn build the usual children and self-sizing columns, while the
 * two nested classes make a fitter's override and the number of measurements visible.
 */
namespace Stage.Tests.Canvas;

public class LayoutTests : CanvasTest
{
    private const string Sentence = "Zieht den Arm nach vorn und zur Mitte und dreht ihn einwärts.";

    /// <summary>
    /// Padding takes 40 and spacing 10 of the width. At 60 only 10 are left, so both members fall
    /// back to their minimums and overflow. At 180 the 130 left exceed the minimums by 70, half of
    /// the 140 missing to the preferred sizes, so each gets half its own gap: 60 and 70. At 650 the
    /// 400 beyond the preferred sizes are shared 1 to 3.
    /// </summary>
    [Theory]
    [InlineData(60, 20, 40)]
    [InlineData(180, 60, 70)]
    [InlineData(250, 100, 100)]
    [InlineData(650, 200, 400)]
    public void A_row_gives_minimum_then_preferred_then_flexible_room(float width, float first, float second)
    {
        SceneObject row = Box(0, 0, width, 50);
        row.Add(new RowLayout { Padding = new Edges(10, 5, 30, 5), Spacing = 10, ExpandsHeight = true });
        CanvasRect a = Member(row, new LayoutElement { MinWidth = 20, PreferredWidth = 100, FlexibleWidth = 1 });
        CanvasRect ignored = Member(row, new LayoutElement { MinWidth = 500, IgnoreLayout = true });
        CanvasRect b = Member(row, new LayoutElement { MinWidth = 40, PreferredWidth = 100, FlexibleWidth = 3 });
        RunFrames();

        AssertNear(new Rect(10, 5, first, 40), a.ScreenRect);
        AssertNear(new Rect(20 + first, 5, second, 40), b.ScreenRect);
        // A member that ignores layout keeps its own width; its minimum of 500 neither applies
        // here nor takes room from the two others.
        Assert.Equal(100, ignored.Width);
    }

    /// <summary>
    /// The child keeps its 40 by 20, which leaves 160 and 180 spare. The upper edge therefore means
    /// y = 180, and the middle halves both numbers to 80 and 90.
    /// </summary>
    [Theory]
    [InlineData(Alignment.UpperLeft, 0, 180)]
    [InlineData(Alignment.MiddleCenter, 80, 90)]
    [InlineData(Alignment.LowerRight, 160, 0)]
    public void Spare_room_is_left_where_the_alignment_says(Alignment alignment, float x, float y)
    {
        SceneObject column = Box(0, 0, 200, 200);
        column.Add(new ColumnLayout { ChildAlignment = alignment, ControlsWidth = false, ControlsHeight = false });
        // No case expects 7, 7, so a layout that moved nothing would fail.
        SceneObject child = Box(7, 7, 40, 20, column);
        RunFrames();

        AssertNear(new Rect(x, y, 40, 20), child.Rect.ScreenRect);
    }

    /// <summary>
    /// Three cells and two gaps fill the width of 320 exactly, so the fourth of five flexible cells
    /// opens the second row. With a fixed count, two columns or rows are used: five cells then need
    /// three rows, 3 * 50 + 2 * 10 = 170, and a vertical start puts the fourth cell second in the
    /// second column.
    /// </summary>
    [Theory]
    [InlineData(GridConstraint.Flexible, Axis.Horizontal, 0, 60, 110)]
    [InlineData(GridConstraint.FixedColumnCount, Axis.Horizontal, 110, 60, 170)]
    [InlineData(GridConstraint.FixedRowCount, Axis.Vertical, 110, 60, 110)]
    public void A_grid_fills_its_cells_in_order(GridConstraint constraint, Axis start, float x, float down, float height)
    {
        SceneObject grid = Box(0, 0, 320, 10);
        grid.Add(new GridLayout { CellSize = new(100, 50), Spacing = new(10), Constraint = constraint, StartAxis = start });
        grid.Add(new ContentFitter { Vertical = Fit.Preferred });
        int count = constraint == GridConstraint.FixedRowCount ? 4 : 5;
        CanvasRect[] cells = [.. Enumerable.Range(0, count).Select(_ => Member(grid, new LayoutElement()))];
        RunFrames();

        // The offset down is counted from the grid's top edge, so it is turned round with the
        // height that the fitter must have set.
        AssertNear(new Rect(x, height - down - 50, 100, 50), cells[3].ScreenRect);
    }

    /// <summary>
    /// Text width decides line count, which decides the inner height and then the outer one, so a
    /// change has to pass through both columns in a single frame.
    /// </summary>
    [Fact]
    public void Nested_columns_follow_every_change_within_one_frame()
    {
        SceneObject outer = FittedColumn(Root.Owner);
        SceneObject inner = FittedColumn(outer);
        Text text = new SceneObject("Text", inner).Add(new Text { Value = Sentence });
        CanvasRect extra = Member(inner, new LayoutElement { PreferredHeight = 30 });
        float line = text.FontSize * Font.LineHeight;

        void After(Action change, float height)
        {
            change();
            RunFrames();
            Assert.Equal(height, outer.Rect.Height, 0.01f);
        }

        // The steps build on each other. Five units less than the preferred width force a second
        // line, and hiding, moving away or destroying a member takes its height out of the sum.
        After(() => outer.Rect.Width = 2000, line + 30);
        After(() => outer.Rect.Width = text.PreferredWidth - 5, 2 * line + 30);
        After(() => extra.Owner.SetActive(false), 2 * line);
        After(() => text.Value = "Kurz", line);
        After(() => extra.Owner.SetActive(true), line + 30);
        After(() => extra.Owner.SetParent(Root.Owner, keepWorldPlacement: false), line);
        After(() => text.Owner.Destroy(), 0);
    }

    [Fact]
    public void A_column_that_only_places_its_children_sees_their_fitted_size()
    {
        SceneObject outer = FittedColumn(Root.Owner);
        // The outer column now reads its child's actual height instead of assigning one, so the
        // inner fitter has to finish first; otherwise the starting height of 1 would be summed.
        outer.Require<ColumnLayout>().ControlsHeight = false;
        Member(FittedColumn(outer), new LayoutElement { MinHeight = 33 });
        RunFrames();

        Assert.Equal(33, outer.Rect.Height);
    }

    /// <summary>
    /// No frame runs here. The panel itself being off must not stop the pass, yet a member switched
    /// off on its own is still left out, which turns 75 into 5.
    /// </summary>
    [Fact]
    public void A_switched_off_panel_can_be_laid_out_at_once()
    {
        SceneObject panel = FittedColumn(Root.Owner);
        panel.SetActive(false);
        CanvasRect row = Member(panel, new LayoutElement { PreferredHeight = 70 });
        Member(panel, new LayoutElement { PreferredHeight = 5 });
        panel.Rect.LayOutNow();
        Assert.Equal(75, panel.Rect.Height);

        row.Owner.SetActive(false);
        panel.Rect.LayOutNow();
        Assert.Equal(5, panel.Rect.Height);
    }

    [Fact]
    public void A_pass_leaves_unchanged_branches_alone()
    {
        MarginFitter still = Box(0, 0, 10, 10).Add(new MarginFitter { Vertical = Fit.Preferred });
        CountingSource deep = Box(0, 0, 10, 10, still.Owner).Add<CountingSource>();
        still.Owner.Add<ColumnLayout>();
        SceneObject busy = FittedColumn(Root.Owner);
        RunFrames();
        // Forgets the measurements of the first layout, so that only those caused by the two
        // changes below would count.
        deep.Asked = 0;

        Member(busy, new LayoutElement { MinHeight = 5 });
        // Moving a branch changes no size, so it must not lead to measuring its content again.
        still.Rect.AnchoredPosition = new Vector2(50);
        RunFrames();

        Assert.Equal(0, deep.Asked);
        Assert.Equal(5, busy.Rect.Height);
        Assert.Equal(12 + 8, still.Rect.Height);
    }

    /// <summary>
    /// The parent is 300 by 200. At ratio 2 its width allows 300 by 150 inside it, while covering
    /// its height takes 400 by 200; the other modes start from the picture's own 60 or 40.
    /// </summary>
    [Theory]
    [InlineData(AspectMode.FitInParent, 300, 150)]
    [InlineData(AspectMode.CoverParent, 400, 200)]
    [InlineData(AspectMode.WidthControlsHeight, 60, 30)]
    [InlineData(AspectMode.HeightControlsWidth, 80, 40)]
    public void An_aspect_fitter_keeps_the_ratio(AspectMode mode, float width, float height)
    {
        SceneObject picture = Box(0, 0, 60, 40, Box(0, 0, 300, 200));
        picture.Add(new AspectFitter { Mode = mode, Ratio = 2 });
        RunFrames();

        Assert.Equal(new Vector2(width, height), picture.Rect.Size);
    }

    [Fact]
    public void A_new_screen_size_reaches_stretched_groups()
    {
        SceneObject bar = new("Bar", Root.Owner);
        bar.Add(new RowLayout { ExpandsWidth = true }).Rect.Stretch();
        CanvasRect member = Member(bar, new LayoutElement());
        RunFrames();
        int resized = 0;
        // Subscribed after the first layout, so just the change from 800 to 1000 is counted, and
        // the second frame must not raise it again.
        member.Resized += () => resized++;

        Screen.Resize(1000, 600);
        RunFrames(2);

        Assert.Equal((1000, 1), (member.Width, resized));
    }

    private static CanvasRect Member(SceneObject group, LayoutElement element) =>
        new SceneObject("Member", group).Add(element).Rect;

    private SceneObject FittedColumn(SceneObject parent)
    {
        // The height of 1 is a placeholder that the fitter replaces; the width stays as given and
        // is handed on to the children, which lets text wrap.
        SceneObject column = Box(0, 0, 300, 1, parent);
        column.Add(new ColumnLayout { ExpandsWidth = true });
        column.Add(new ContentFitter { Vertical = Fit.Preferred });
        return column;
    }

    private sealed class MarginFitter : ContentFitter
    {
        /// <summary>
        /// The extra 8 shows in the result that the overridden size was used: 12 measured become
        /// 20.
        /// </summary>
        protected override float SizeFor(Axis axis, Fit fit) => base.SizeFor(axis, fit) + 8;
    }

    private sealed class CountingSource : Component, ILayoutSource
    {
        public int Asked { get; set; }

        public LayoutSize Measure(Axis axis)
        {
            Asked++;
            return LayoutSize.Exactly(12);
        }
    }
}
