namespace Stage.Tracking;

/// <summary>A black square with a code in it, lying in the sheet's plane: metres, x to the right and y down the page.</summary>
public readonly record struct Marker(int Code, Vector2 Centre, float Side)
{
    /// <summary>Clockwise from the upper left.</summary>
    public Vector2 Corner(int index) => Centre + Side * (MarkerBoard.UnitSquare[index] - new Vector2(0.5f));
}

/// <summary>The codes that a tracker knows, and where those of the sheet are printed.</summary>
/// <param name="Bits">Cells along a side, without the black border.</param>
/// <param name="Codes">Bit <c>Bits * y + x</c> is set where the cell is white.</param>
public sealed record MarkerBoard(int Bits, IReadOnlyList<ulong> Codes, IReadOnlyList<Marker> Markers)
{
    public const int FirstCard = Columns * Rows;
    public const int CodeCount = 64;
    public const float CardSide = 0.06f;

    internal static readonly Vector2[] UnitSquare = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    private const int Columns = 4, Rows = 3, SheetBits = 5, LeastDifference = 7;
    private const float MarkerSide = 0.05f, Pitch = 0.062f;

    /// <summary>From the middle of the sheet to the outer corner of its last marker.</summary>
    public static Vector2 SheetReach => (new Vector2(Columns - 1, Rows - 1) * Pitch + new Vector2(MarkerSide)) / 2;

    /// <summary>The printed sheet and its cards. People keep their prints, so none of this may ever change.</summary>
    public static MarkerBoard Sheet => field ??= new(SheetBits, MakeCodes(),
    [
        .. Enumerable.Range(0, FirstCard).Select(code => new Marker(
            code, (new Vector2(code % Columns, code / Columns) - new Vector2(Columns - 1, Rows - 1) / 2) * Pitch, MarkerSide)),
    ]);

    /// <summary>Along a side, with the border.</summary>
    public int Cells => Bits + 2;

    /// <summary>Cells are counted from the border's upper left.</summary>
    public bool IsWhite(int code, int x, int y) =>
        x > 0 && y > 0 && x <= Bits && y <= Bits && (Codes[code] >> (Bits * (y - 1) + x - 1) & 1) != 0;

    /// <summary>The pattern as it reads when the next corner clockwise is taken for the first.</summary>
    internal static ulong Turned(ulong pattern, int bits) => Rearranged(pattern, bits, (x, y) => bits * x + bits - 1 - y);

    private static ulong Rearranged(ulong pattern, int bits, Func<int, int, int> sourceOf)
    {
        ulong result = 0;
        for (int cell = 0; cell < bits * bits; cell++)
        {
            result |= (pattern >> sourceOf(cell % bits, cell / bits) & 1) << cell;
        }

        return result;
    }

    // No code may be mistaken for a turned or mirrored one, itself included.
    private static List<ulong> MakeCodes()
    {
        List<ulong> codes = [], taken = [];
        for (ulong k = 1; codes.Count < CodeCount; k++)
        {
            ulong code = k * 0x9E3779B1 % (1 << SheetBits * SheetBits);
            bool IsDistinct(ulong other) => BitOperations.PopCount(code ^ other) >= LeastDifference;
            if (BitOperations.PopCount(code) is < 10 or > 15 || !taken.TrueForAll(IsDistinct))
            {
                continue;
            }

            List<ulong> forms = [code, Rearranged(code, SheetBits, (x, y) => SheetBits * y + SheetBits - 1 - x)];
            while (forms.Count < 8)
            {
                forms.Add(Turned(forms[^2], SheetBits));
            }

            if (forms.Skip(1).All(IsDistinct))
            {
                codes.Add(code);
                taken.AddRange(forms);
            }
        }

        return codes;
    }
}
