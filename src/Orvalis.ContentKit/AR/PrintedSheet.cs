/*
 * Draws the printed markers as a PDF in memory. Make opens each page through Begin, which sets
 * millimetres as the unit and the middle of the page as the origin, with y running downwards. The
 * first page gets the board's markers, the following ones up to six cards each. DrawMarker and
 * Write move and scale the canvas for their own use and restore it, so the calls on a page do not
 * disturb each other.
 */
using SkiaSharp;
using Stage.Tracking;

namespace Orvalis.ContentKit.AR;

/// <summary>The PDF with the marker sheet on its first page and the cards on the others. Lengths are millimetres.</summary>
internal static class PrintedSheet
{
    /// <summary>As wide as Letter and as high as A4, both on their side, so that neither paper shrinks it.</summary>
    private const float Width = 279, Height = 210;

    /// <summary>
    /// PDF lengths are points, 72 to the inch of 25.4 millimetres. Three cards take 246 of the 279
    /// millimetres across and two take 180 of the 210 down, which leaves margins of 16.5 and 15.
    /// </summary>
    private const float PointsInAMillimetre = 72 / 25.4f, CardWidth = 82, CardHeight = 90;
    private const int Columns = 3, Rows = 2;

    public static byte[] Make(
        string language, string sheetCaption, string cardsCaption, IReadOnlyList<(int Code, string Name)> cards)
    {
        using var file = new MemoryStream();
        // The inner block must end before the bytes are taken: disposing of the document completes
        // the PDF in the stream.
        using (SKDocument document = SKDocument.CreatePdf(file))
        {
            SKCanvas page = Begin(document, sheetCaption, language);
            foreach (Marker marker in MarkerBoard.Sheet.Markers)
            {
                DrawMarker(page, marker);
            }

            document.EndPage();
            // Eight cards make a page of six and one of two. Without cards the marker sheet is the
            // whole document.
            foreach ((int Code, string Name)[] some in cards.Chunk(Columns * Rows))
            {
                page = Begin(document, cardsCaption, language);
                for (int index = 0; index < some.Length; index++)
                {
                    // Halving with 2f keeps the fraction that centres three columns, while index /
                    // Columns is meant to drop it. Index 4 is column 1, row 1: x is (1 - 1.5) * 82
                    // = -41 and y is (1 - 1) * 90 = 0.
                    var corner =
                        new SKPoint((index % Columns - Columns / 2f) * CardWidth, (index / Columns - Rows / 2f) * CardHeight);
                    DrawCard(page, corner, some[index].Code, some[index].Name, language);
                }

                document.EndPage();
            }
        }

        return file.ToArray();
    }

    /// <summary>The origin is the middle of the page.</summary>
    private static SKCanvas Begin(SKDocument document, string caption, string language)
    {
        SKCanvas page = document.BeginPage(Width * PointsInAMillimetre, Height * PointsInAMillimetre);
        // Scaled first, so that the move to the middle, and what is drawn after it, is in
        // millimetres.
        page.Scale(PointsInAMillimetre);
        page.Translate(Width / 2, Height / 2);
        // The cards end at 90 and the page at 105, so the caption's baseline at 97 lies in the
        // bottom margin.
        Write(page, caption, new SKPoint(0, 97), 3.2f, Columns * CardWidth, language);
        return page;
    }

    private static void DrawCard(SKCanvas page, SKPoint corner, int code, string name, string language)
    {
        using var cut = new SKPaint { Color = new SKColor(190, 190, 190), IsStroke = true, StrokeWidth = 0.2f };
        page.DrawRect(corner.X, corner.Y, CardWidth, CardHeight, cut);
        // Markers are measured in metres, hence the division by 1000, which DrawMarker undoes.
        DrawMarker(page, new Marker(code, new Vector2(corner.X + CardWidth / 2, corner.Y + 40) / 1000, MarkerBoard.CardSide));
        // Takes 8 off the width so that a long name keeps 4 millimetres from each cut line.
        Write(page, name, corner + new SKPoint(CardWidth / 2, 83), 4.6f, CardWidth - 8, language);
    }

    // One path, so that no reader shows hairlines between the cells.
    private static void DrawMarker(SKCanvas page, Marker marker)
    {
        MarkerBoard board = MarkerBoard.Sheet;
        using var cells = new SKRegion();
        for (int cell = 0; cell < board.Cells * board.Cells; cell++)
        {
            (int y, int x) = Math.DivRem(cell, board.Cells);
            // White cells are left to the paper.
            if (!board.IsWhite(marker.Code, x, y))
            {
                cells.Op(SKRectI.Create(x, y, 1, 1), SKRegionOperation.Union);
            }
        }

        using SKPath outline = cells.GetBoundaryPath();
        using var ink = new SKPaint { Color = SKColors.Black };
        page.Save();
        page.Translate(1000 * marker.Corner(0).X, 1000 * marker.Corner(0).Y);
        // The outline is counted in cells. A side of 0.05 metres with 8 cells would make each cell
        // 6.25 millimetres wide.
        page.Scale(1000 * marker.Side / board.Cells);
        page.DrawPath(outline, ink);
        page.Restore();
    }

    // As outlines: a whole Japanese font would otherwise be put into the file.
    private static void Write(SKCanvas page, string text, SKPoint middle, float size, float mostWidth, string language)
    {
        const float DrawnSize = 100;
        // A font is chosen by one letter, the one with the highest code point, as the likeliest to
        // be missing from a plain font. Empty text asks for an "a".
        int rarest = text.EnumerateRunes().Select(letter => letter.Value).DefaultIfEmpty('a').Max();
        SKTypeface? face = SKFontManager.Default.MatchCharacter("sans-serif", [language], rarest);
        using var font = new SKFont(face ?? SKTypeface.Default, DrawnSize) { LinearMetrics = true, Hinting = SKFontHinting.None };
        using SKPath letters = font.GetTextPath(text, SKPoint.Empty);
        using var ink = new SKPaint { Color = new SKColor(70, 70, 70) };
        float width = font.MeasureText(text);
        page.Save();
        page.Translate(middle);
        // Shrinks long text but never enlarges short text. A width of 3000 at size 100, wanted at
        // 4.6 in 74 millimetres, gets 74 / 3000 = 0.025 instead of 0.046. Empty text has the width
        // 0; the quotient is then infinite and the wanted size wins.
        page.Scale(MathF.Min(size / DrawnSize, mostWidth / width));
        // Comes after the scaling because the width was measured at the drawn size. It centres the
        // text across; the given point's height remains the baseline.
        page.Translate(-width / 2, 0);
        page.DrawPath(letters, ink);
        page.Restore();
    }
}
