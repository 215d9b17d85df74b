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

    /// <summary>How many points differ, and of how many. Where either has a panel, nothing is compared.</summary>
    /// <param name="least">What counts as a difference, of 255.</param>
    public (int Changed, int Compared) Compare(Picture later, int least = LeastChange)
    {
        if (shot.Width != later.shot.Width || shot.Height != later.shot.Height)
        {
            return (0, 0);
        }

        (int X, int Y)[] free = [.. Tiles().Where(tile => isFree[tile.X, tile.Y] && later.isFree[tile.X, tile.Y])];
        return (free.Sum(tile => ChangesWithin(tile, later, least)), free.Length * (Tile / Step) * (Tile / Step));
    }

    /// <summary>How many points have changed in a picture that was taken just now. To ask everywhere for panels would take longer.</summary>
    /// <inheritdoc cref="Compare"/>
    public int ChangesUntil(Picture now, int least) =>
        Tiles().Select(tile => ChangesWithin(tile, now, least) is > 0 and var changes && IsFreeNow(tile.X, tile.Y) ? changes : 0).Sum();

    // An alert that is only to be read lets presses through.
    private static bool IsFreeNow(int x, int y) =>
        SlidingAlertManager.instance?.currentAlert?.Owner.Rect.ScreenRect.Overlaps(new Rect(x * Tile, y * Tile, Tile, Tile)) != true
        && HitTest.TopmostAt(new Vector2(x + 0.5f, y + 0.5f) * Tile) is null;

    private IEnumerable<(int X, int Y)> Tiles() =>
        from y in Enumerable.Range(0, isFree.GetLength(1)) from x in Enumerable.Range(0, isFree.GetLength(0)) select (x, y);

    private int ChangesWithin((int X, int Y) tile, Picture later, int least)
    {
        int changed = 0;
        for (int y = tile.Y * Tile; y < (tile.Y + 1) * Tile; y += Step)
        {
            for (int x = tile.X * Tile; x < (tile.X + 1) * Tile; x += Step)
            {
                changed += Differs(4 * (y * shot.Width + x), later, least) ? 1 : 0;
            }
        }

        return changed;
    }

    private bool Differs(int pixel, Picture later, int least)
    {
        (byte[] before, byte[] after) = (shot.Pixels, later.shot.Pixels);
        return Math.Abs(before[pixel] - after[pixel]) > least || Math.Abs(before[pixel + 1] - after[pixel + 1]) > least
            || Math.Abs(before[pixel + 2] - after[pixel + 2]) > least;
    }
}
