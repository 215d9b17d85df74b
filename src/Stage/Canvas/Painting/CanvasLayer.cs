/*
 * Holds the drawn interface as a bitmap and redraws only the areas whose marks differ from the
 * last picture. Show sorts the marks into the wanted list of each tile, compares these with the
 * shown lists, swaps the two sets and hands each changed area to Draw as a job. Draw also records
 * whether each of its tiles came out empty, partial or opaque. AreasOf reads that record, so it
 * fits the picture only after Show has returned.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Stage.Canvas;

internal enum Coverage
{
    Empty,
    Partial,
    Opaque,
}

/// <summary>
/// The picture of the interface, kept in memory between frames. It is cut into tiles, and a tile is drawn again only
/// when the marks that touch it have changed. Needs no graphics context.
/// </summary>
internal sealed class CanvasLayer : IDisposable
{
    private const int TileSize = 32;

    /// <summary>Rows of tiles that are drawn as one job: every job sets up each mark that crosses it anew.</summary>
    private const int RowsPerBand = 4;

    private readonly SKBitmap bitmap;
    private readonly int columns;
    private readonly int rows;
    private readonly Coverage[] coverage;
    /// <summary>
    /// For each tile, the marks it was last drawn with, in drawing order.
    /// </summary>
    private List<PlacedMark>[] shown;
    /// <summary>
    /// The lists for the next picture. After the swap in Show they hold old marks until
    /// SortIntoTiles clears them.
    /// </summary>
    private List<PlacedMark>[] wanted;

    public CanvasLayer(int width, int height)
    {
        Width = width;
        Height = height;

        // Skia's quick routines serve only the platform's own order of colours.
        bitmap = new SKBitmap(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        // A tile without marks matches its empty shown list and is not drawn, so the bitmap must
        // start out transparent, in step with a coverage of Empty.
        bitmap.Erase(SKColors.Transparent);
        // Rounds up, so a width of 100 gives 4 columns, the last only 4 pixels wide.
        columns = (width + TileSize - 1) / TileSize;
        rows = (height + TileSize - 1) / TileSize;
        coverage = new Coverage[columns * rows];
        shown = Array.ConvertAll(coverage, _ => new List<PlacedMark>());
        wanted = Array.ConvertAll(coverage, _ => new List<PlacedMark>());
    }

    public int Width { get; }

    public int Height { get; }

    /// <summary>Top row first, alpha multiplied in.</summary>
    public SKBitmap Bitmap => bitmap;

    /// <summary>Brings the picture up to date and tells which parts of it were drawn.</summary>
    public List<SKRectI> Update() => Show(Painter.Collect(Width, Height));

    /// <inheritdoc cref="Update"/>
    public List<SKRectI> Show(List<PlacedMark> marks)
    {
        SortIntoTiles(marks);
        List<SKRectI> changed = ChangedAreas();
        (shown, wanted) = (wanted, shown);
        // The swap has to come first, because Draw looks up its marks in shown. The areas do not
        // overlap, so each job writes its own pixels and coverage entries only.
        Crew.ForEach(changed.Count, i => Draw(changed[i], marks));
        return changed;
    }

    /// <summary>The tiles of one kind, joined along their rows.</summary>
    public IEnumerable<SKRectI> AreasOf(Coverage kind) =>
        Enumerable.Range(0, rows).SelectMany(row => Runs(row, 1, column => coverage[row * columns + column] == kind));

    public void Dispose() => bitmap.Dispose();

    private void SortIntoTiles(List<PlacedMark> marks)
    {
        Array.ForEach(wanted, tile => tile.Clear());
        foreach (PlacedMark mark in marks)
        {
            SKRect hollow = mark.Mark.Hollow;
            bool mayHide = !mark.Mark.Opaque.IsEmpty;
            foreach ((int tile, SKRectI area) in TilesOf(mark))
            {
                // Marks arrive in drawing order, so one that hides the whole tile makes all those
                // listed before it needless there. A later change to a hidden mark then leaves the
                // tile alone.
                if (mayHide && mark.Hides(area))
                {
                    wanted[tile].Clear();
                }

                // A tile wholly within the hollow is not listed for this mark, so it is not
                // redrawn when only this mark changes.
                if (!hollow.Contains(area))
                {
                    wanted[tile].Add(mark);
                }
            }
        }
    }

    private List<SKRectI> ChangedAreas()
    {
        List<SKRectI> areas = [];
        for (int band = 0; band < rows; band += RowsPerBand)
        {
            // These start as an empty range. If nothing in the band changed, no column is marked
            // either, and Runs yields no area from them.
            int first = rows;
            int last = -1;
            var changedColumns = new bool[columns];
            for (int tile = band * columns; tile < Math.Min(rows, band + RowsPerBand) * columns; tile++)
            {
                // Order counts as well as content: two marks that trade places cause a redraw.
                if (!wanted[tile].SequenceEqual(shown[tile]))
                {
                    changedColumns[tile % columns] = true;
                    first = Math.Min(first, tile / columns);
                    // Tiles are visited row by row, so the latest change found is also in the
                    // lowest row.
                    last = tile / columns;
                }
            }

            // Changes in rows 4 and 6 of columns 2 and 3 become one area of 2 by 3 tiles, which
            // takes in the unchanged row 5.
            areas.AddRange(Runs(first, last - first + 1, column => changedColumns[column]));
        }

        return areas;
    }

    private IEnumerable<SKRectI> Runs(int row, int rowCount, Func<int, bool> belongs)
    {
        for (int column = 0; column < columns; column++)
        {
            int start = column;
            while (column < columns && belongs(column))
            {
                column++;
            }

            // The inner loop stops at a column that does not belong or at the end, so the outer
            // loop may step past it without missing a run.
            if (column > start)
            {
                yield return AreaOf(start, row, column - start, rowCount);
            }
        }
    }

    private void Draw(SKRectI area, List<PlacedMark> marks)
    {
        // A mark listed in several tiles is drawn once per area. Comparing by reference keeps two
        // equal marks apart, so that both are drawn.
        var needed = TilesIn(area).SelectMany(tile => shown[tile.Index])
            .ToHashSet<PlacedMark>(ReferenceEqualityComparer.Instance);
        // The surface draws straight into the bitmap's memory, so nothing has to be copied back.
        using (SKSurface surface = SKSurface.Create(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes))
        using (var paint = new SKPaint())
        {
            // The clip confines both the clearing and the marks to this area; without it they
            // would spoil tiles that other jobs draw or that stay as they are.
            surface.Canvas.ClipRect(area);
            surface.Canvas.Clear();
            // Walking the full list restores the drawing order, which the set does not promise. A
            // mark hidden in one tile may be drawn there for the sake of another, but the mark
            // that hides it follows.
            foreach (PlacedMark mark in marks.Where(needed.Contains))
            {
                mark.Draw(surface.Canvas, paint);
            }
        }

        foreach ((int tile, SKRectI part) in TilesIn(area))
        {
            coverage[tile] = CoverageOf(part);
        }
    }

    private Coverage CoverageOf(SKRectI area)
    {
        // Alpha is the top byte of a pixel read as a number, so every value below this one is less
        // than fully opaque.
        const uint LeastOpaque = 0xFF000000;
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        bool isEmpty = true;
        bool isOpaque = true;
        for (int y = area.Top; y < area.Bottom && (isEmpty || isOpaque); y++)
        {
            // This counts on rows of exactly Width pixels of four bytes, with no padding between
            // them.
            ReadOnlySpan<uint> line = pixels.Slice(y * Width + area.Left, area.Width);
            isEmpty = isEmpty && !line.ContainsAnyExcept(0u);
            isOpaque = isOpaque && !line.ContainsAnyInRange(0u, LeastOpaque - 1);
        }

        return isEmpty ? Coverage.Empty : isOpaque ? Coverage.Opaque : Coverage.Partial;
    }

    /// <summary>A slanted line passes by most of the tiles within its bounds.</summary>
    private IEnumerable<(int Index, SKRectI Area)> TilesOf(PlacedMark mark)
    {
        Box reach = mark.Mark.Reach;
        // For a turned mark each tile is mapped into the box's own space and compared with its
        // area there. The mapped tile is a bounding rectangle, grown by a pixel beforehand, so the
        // test rather keeps a tile too many than loses one.
        SKMatrix toBox = reach.Matrix.Invert();
        return reach.IsUpright ? TilesIn(mark.Bounds)
            : TilesIn(mark.Bounds).Where(tile => toBox.MapRect(SKRect.Inflate(tile.Area, 1, 1)).IntersectsWith(reach.Area));
    }

    private IEnumerable<(int Index, SKRectI Area)> TilesIn(SKRectI area)
    {
        // Pixels 40 to 70 touch tiles 1 and 2: 40 / 32 rounds down to 1, and tile 3 would begin at
        // 96. The area must lie within the picture, or the index would leave the grid.
        for (int row = area.Top / TileSize; row * TileSize < area.Bottom; row++)
        {
            for (int column = area.Left / TileSize; column * TileSize < area.Right; column++)
            {
                yield return (row * columns + column, AreaOf(column, row, 1, 1));
            }
        }
    }

    /// <summary>
    /// Tiles at the right and lower edge are cut to the picture: in a width of 100, column 3 runs
    /// from 96 to 100.
    /// </summary>
    private SKRectI AreaOf(int column, int row, int columnCount, int rowCount) => new(
        column * TileSize,
        row * TileSize,
        Math.Min(Width, (column + columnCount) * TileSize),
        Math.Min(Height, (row + rowCount) * TileSize));
}
