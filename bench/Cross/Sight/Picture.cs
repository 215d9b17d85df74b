namespace Orvalis.Bench.Cross;

/// <summary>What the window really shows of the model at one moment: nothing counts that lies under a panel.</summary>
internal sealed class Picture
{
    /// <summary>Every second pixel each way is compared. A panel's edge is known to so many pixels.</summary>
    private const int Step = 2, Tile = 20;

    /// <summary>Of 255. Between two moments, less may be the way in which a draft is drawn.</summary>
    private const int LeastChange = 24;

    private readonly Screenshot shot = Screenshot.Take(asShown: true);
    private readonly bool[,] isFree = new bool[Screen.Width / Tile, Screen.Height / Tile];

    /// <summary>Draws what the last frames have left undrawn.</summary>
    public static Picture Take(PatientUser user)
    {
        user.Frames();
        return new Picture();
    }

    /// <summary>For a picture that is compared with a later moment, when the panels may be others.</summary>
    public Picture WithPanels()
    {
        foreach ((int x, int y) in Tiles())
        {
            isFree[x, y] = IsFreeNow(x, y);
        }

        return this;
    }

    /// <summary>The share of points that differ, where neither has a panel.</summary>
    /// <param name="reach">The later one may stand so many pixels beside the earlier.</param>
    public float ChangesTo(Picture later, int reach)
    {
        if (shot.Width != later.shot.Width || shot.Height != later.shot.Height)
        {
            return 0;
        }

        (int X, int Y)[] free = [.. Tiles().Where(tile => IsClear(tile) && later.IsClear(tile))];
        int points = free.Length * (Tile / Step) * (Tile / Step);
        int ChangesAt(int x, int y) => free.Sum(tile => ChangesWithin(tile, later, LeastChange, y * shot.Width + x));

        int least = ChangesAt(0, 0);
        for (int place = 0; place < (2 * reach + 1) * (2 * reach + 1) && least > 0; place++)
        {
            least = Math.Min(least, ChangesAt(place % (2 * reach + 1) - reach, place / (2 * reach + 1) - reach));
        }

        return least / MathF.Max(1, points);
    }

    /// <summary>How many points have changed in a picture that was taken just now. To ask everywhere for panels would take longer.</summary>
    /// <param name="least">What counts as a difference, of 255.</param>
    public int ChangesUntil(Picture now, int least) =>
        Tiles().Select(tile => ChangesWithin(tile, now, least) is > 0 and var changes && IsFreeNow(tile.X, tile.Y) ? changes : 0).Sum();

    // An alert that is only to be read lets presses through.
    private static bool IsFreeNow(int x, int y) =>
        SlidingAlertManager.instance?.currentAlert?.Owner.Rect.ScreenRect.Overlaps(new Rect(x * Tile, y * Tile, Tile, Tile)) != true
        && HitTest.TopmostAt(new Vector2(x + 0.5f, y + 0.5f) * Tile) is null;

    private IEnumerable<(int X, int Y)> Tiles() =>
        from y in Enumerable.Range(0, isFree.GetLength(1)) from x in Enumerable.Range(0, isFree.GetLength(0)) select (x, y);

    /// <summary>A panel's shadow reaches into the tiles around it.</summary>
    private bool IsClear((int X, int Y) tile)
    {
        for (int x = Math.Max(0, tile.X - 1); x <= Math.Min(tile.X + 1, isFree.GetLength(0) - 1); x++)
        {
            for (int y = Math.Max(0, tile.Y - 1); y <= Math.Min(tile.Y + 1, isFree.GetLength(1) - 1); y++)
            {
                if (!isFree[x, y])
                {
                    return false;
                }
            }
        }

        return true;
    }

    /// <param name="shift">From a point to its like in the later picture, in points.</param>
    private int ChangesWithin((int X, int Y) tile, Picture later, int least, int shift = 0)
    {
        int changed = 0;
        for (int y = tile.Y * Tile; y < (tile.Y + 1) * Tile; y += Step)
        {
            for (int x = tile.X * Tile; x < (tile.X + 1) * Tile; x += Step)
            {
                int point = y * shot.Width + x;
                changed += Differs(point, later, Math.Clamp(point + shift, 0, shot.Width * shot.Height - 1), least) ? 1 : 0;
            }
        }

        return changed;
    }

    private bool Differs(int point, Picture later, int laterPoint, int least)
    {
        ReadOnlySpan<byte> before = shot.Pixels.AsSpan(4 * point, 3), after = later.shot.Pixels.AsSpan(4 * laterPoint, 3);
        return Math.Abs(before[0] - after[0]) > least || Math.Abs(before[1] - after[1]) > least || Math.Abs(before[2] - after[2]) > least;
    }
}
