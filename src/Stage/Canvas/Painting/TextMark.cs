/*
 * Draws one line of shaped text, with the canvas already in the space of its box. Draw sets the
 * line's own glyphs first and then, if the line carries a mark, that mark directly after the ink.
 * Both go through DrawStretch, which splits them by face and style, because a run has one font and
 * a paint one colour.
 */
using SkiaSharp;

namespace Stage.Canvas;

/// <summary>One line of a text. Its box has no height and lies on the baseline.</summary>
/// <param name="Scale">Pixels to a unit of the shaped text.</param>
internal sealed record TextMark(Box Box, ShapedText Text, LineSpan Line, float Scale, Color Color, Color Tint, bool IsHinted)
    : Mark(Box)
{
    public override Box Reach
    {
        get
        {
            // Generous: accents on capitals, descenders and slanted letters all reach beyond their advance.
            float em = Line.Size * Scale;
            SKRect line = Box.Area;
            // At an em of 20 pixels this adds 8 on each side, 26 above the baseline and 10 below.
            // Without it the box has no height, and Painter.Add would drop the line as empty.
            var ink = new SKRect(line.Left - 0.4f * em, line.Top - 1.3f * em, line.Right + 0.4f * em, line.Top + 0.5f * em);
            return Box with { Area = ink };
        }
    }

    public override void Draw(SKCanvas canvas, SKPaint paint)
    {
        DrawStretch(canvas, paint, Text, Line.Start, Line.InkEnd, Box.Area.Left, Color);
        if (Line.Mark is { } mark)
        {
            float left = Box.Area.Left + Text.WidthOf(Line.Start, Line.InkEnd) * Scale;
            // The mark is coloured like the last inked character; Max keeps the index valid when
            // InkEnd is 0.
            DrawStretch(canvas, paint, mark, 0, mark.Length, left, ColorOf(Text.StyleAt(Math.Max(0, Line.InkEnd - 1)), Color));
        }
    }

    private static Color ColorOf(CharacterStyle style, Color plain) =>
        style.Color is { } own ? own.WithAlpha(own.A * plain.A) : plain;

    private void DrawStretch(SKCanvas canvas, SKPaint paint, ShapedText text, int start, int end, float left, Color plain)
    {
        foreach (var run in text.GlyphsOf(start, end).GroupBy(glyph => (glyph.Face, Style: text.StyleAt(glyph.Character))))
        {
            ushort[] ids = [.. run.Select(glyph => glyph.Id)];
            SKPoint[] places = [.. run.Select(glyph => new SKPoint(
                left + (text.WidthOf(start, glyph.Character) + glyph.Offset.X) * Scale,
                Box.Area.Top - glyph.Offset.Y * Scale))];
            using SKFont font = run.Key.Face.AtSize(run.Key.Style.Size * Scale, IsHinted);
            using var builder = new SKTextBlobBuilder();
            builder.AddPositionedRun(ids, font, places);
            using SKTextBlob? blob = builder.Build();
            paint.Color = (ColorOf(run.Key.Style, plain) * Tint).ToSkia();
            canvas.DrawText(blob, 0, 0, paint);
        }
    }
}
