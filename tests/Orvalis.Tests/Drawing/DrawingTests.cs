using Orvalis.Drawing;

namespace Orvalis.Tests.Drawing;

public sealed class DrawingTests : LogicTest
{
    [Fact]
    public void An_older_record_is_placed_by_its_drawing_and_loses_what_was_undone()
    {
        static string Piece(string tool) =>
            $$"""{"settings":{"drawType":"{{tool}}","drawColorHexString":"FF0000FF"},"mousePoints":[{"x":1},{"x":9}]}""";
        string Drawing(params string[] tools) =>
            $$"""
            {"bottomLeft":{"x":1},"topRight":{"x":4,"y":4},"savedScreenWidth":300,"savedScreenHeight":400,
            "pieces":[{{string.Join(',', tools.Select(Piece))}}],"pieceIndexStart":-1,"pieceIndexCurrent":2}
            """;
        DrawManagerData data = DrawManagerData.CreateFromJSON(
            $$"""{"viewDrawingSeriesList":[{"drawingDataList":[{{Drawing("Pencil", "Eraser", "Chalk", "Arrow")}},{{Drawing("Ellipse")}}]}]}""")!;
        DrawingParent scene = new SceneObject("Drawings").Add(new DrawingParent { positionPlane = DrawingPositionPlane.Build() });

        scene.LoadView(data.viewDrawingSeriesList[0]);

        List<StrokeLine> lines = scene.Owner.GetAllInChildren<StrokeLine>();
        Assert.Equal([("DrawnLine", 1, 3100), ("DrawnEraser", 1, 3099), ("DrawnLine", 2, 3100), ("DrawnEllipse", 3, 3102)],
            lines.Select(line => (line.Owner.Name, line.Layer, line.Renderer.SharedMaterial.RenderQueue)));
        Assert.Equal((Vector3.UnitX, 0.01f), (lines[0].Owner.Position, lines[0].Owner.LocalScale.X));
        Assert.False(scene.GetObjectFromData(data.viewDrawingSeriesList[0].drawingDataList[0])!.CanUndo());
        string written = data.ConvertToJSON();
        Assert.Equal(written, DrawManagerData.CreateFromJSON(written)!.ConvertToJSON());
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 2)]
    public void An_undone_reset_takes_away_the_drawings_that_it_brought_back_unless_somebody_drew_there(bool draws, int left)
    {
        static DrawingPiece Stroke() => new(new DrawSettingsData()) { mousePoints = [Vector2.Zero, Vector2.One] };
        var sheet = new DrawingData { topRight = Vector3.One };
        sheet.AddPiece(Stroke());
        var prepared = new DrawManagerData(
            DrawingMode.Off, new DrawSettingsData(), [new ViewDrawingSeries { drawingDataList = [sheet] }]);
        Start<ViewManager>().OverrideRootView(new QuickviewJSON { fields = { drawingData = prepared.ConvertToJSON() } });
        new SceneObject("Drawings").Add(new DrawingParent { positionPlane = DrawingPositionPlane.Build() });
        DrawManager drawings = DrawManager.Instance;
        drawings.OnLaunchQuickview(isSubview: false, isDefaultSubview: false).MoveNext();
        drawings.ClearAllDrawingsInCurrentView(shouldClearOriginalDrawing: true);

        drawings.ShowPrepared(isWanted: true);
        List<DrawingPiece> strokes = Assert.Single(drawings.GetCurrentDrawingSeries()!.drawingDataList).pieces;
        Assert.Single(strokes);
        if (draws)
        {
            strokes.Add(Stroke());
        }

        drawings.ShowPrepared(isWanted: false);
        Assert.Equal(left, drawings.GetCurrentDrawingSeries()!.drawingDataList.Sum(each => each.pieces.Count));
    }

    /// <summary>Thousands of strokes on one spot, with the camera close to it, would take minutes to paint.</summary>
    [Theory]
    [InlineData(1, 40, 40)]
    [InlineData(1, 400, 400)]
    [InlineData(1000, 100, 100)]
    [InlineData(1000, 4000, 150)]
    public void However_many_lines_a_record_piles_up_the_screen_is_painted_only_so_often(float scale, int count, int shown)
    {
        Camera camera = new SceneObject("Camera") { Position = new Vector3(0, 0, -10) }.Add(new Camera());
        DrawingParent scene = new SceneObject("Drawings").Add(new DrawingParent { positionPlane = DrawingPositionPlane.Build() });
        for (int index = 0; index < count; index++)
        {
            StrokeLine line = StrokeLine.Create(scene.Owner, "Line", Color.Black, 1, DrawingParent.FirstRenderQueue);
            line.Show(new StrokeMesh().Polygon(new(-1, -1), new(1, -1), new(1, 1), new(-1, 1)));
            line.SetLinePositionAndScale(Vector3.Zero, scale / 10);
        }

        scene.LimitPaint(camera);
        bool[] seen = [.. scene.Owner.GetAllInChildren<StrokeLine>().Select(line => line.Renderer.Enabled)];
        Assert.Equal((shown, true), (seen.Count(isSeen => isSeen), seen[^1]));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(20_000, false)]
    public void A_drawing_keeps_its_camera_but_no_text_that_is_far_too_long_for_one(int blanks, bool isKept)
    {
        string camera = "0|1|cameraMove|0.086|2.294|-0.121|-15|5|6.942" + new string(' ', blanks);
        var drawing = new DrawingData { cameraString = camera };
        string text = new DrawManagerData(
            DrawingMode.Off, new DrawSettingsData(), [new ViewDrawingSeries { drawingDataList = [drawing] }]).ConvertToJSON();

        Assert.Equal(isKept ? camera : "",
            DrawManagerData.CreateFromJSON(text)!.viewDrawingSeriesList[0].drawingDataList[0].cameraString);
    }

    [Fact]
    public void No_record_makes_a_line_wider_than_the_widest_pen()
    {
        DrawSettingsData pen = DrawSettingsData.CreateFromJSON("""{"drawThickness":1e30,"eraserThickness":65}""")!;
        Assert.Equal((DrawSettingsData.WidestLine, 65), (pen.drawThickness, pen.eraserThickness));
    }

    [Theory]
    [InlineData("a[b]c", "<b>", true, "a<b>b</b>c")]
    [InlineData("<b>a[b</b>c]d", "<b>", true, "<b>abc</b>d")]
    [InlineData("<b>a[b]c</b>", "<b>", false, "<b>a</b>b<b>c</b>")]
    [InlineData("<i>[abc]</i>", "<i>", false, "abc")]
    [InlineData("<b>[]ab</b>", "<b>", false, "<b>ab</b>")]
    [InlineData("[a<color=#00FF00>b</color=#00FF00>]", "<color=#FF0000>", true, "<color=#FF0000>ab</color=#FF0000>")]
    public void A_style_is_put_on_or_taken_off_the_selection_of_a_tagged_text(string before, string tag, bool isOn, string after)
    {
        var text = new TaggedText(before.Replace("[", "").Replace("]", ""), before.IndexOf('['), before.IndexOf(']') - 1);

        Assert.Equal(after,
            (isOn ? text.AddStyleTag(tag, tag.Contains('=') ? "<color=.*?>" : null) : text.TurnStyleTagOff(tag)).Text);
    }
}
