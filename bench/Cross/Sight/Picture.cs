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

    public void SavePng(string file) => shot.SavePng(file);

    /// <summary>The share of points that differ, where neither has a panel.</summary>
    /// <param name="reach">What one shows may stand so many pixels beside that in the other.</param>
    public float ChangesTo(Picture later, int reach)
    {
        if (shot.Width != later.shot.Width || shot.Height != later.shot.Height)
        {
            return 0;
        }

        (int X, int Y)[] free = [.. Tiles().Where(tile => IsClear(tile) && later.IsClear(tile))];
        int changed = free.Sum(tile => PointsOf(tile).Count(point =>
            Differs(point, later, LeastChange) && !later.ShowsNear(point, shot.Pixels.AsSpan(4 * point, 3), reach)));
        return changed / MathF.Max(1, free.Length * (Tile / Step) * (Tile / Step));
    }

    /// <summary>How many points have changed in a picture that was taken just now. To ask everywhere for panels would take longer.</summary>
    /// <param name="least">What counts as a difference, of 255.</param>
    public int ChangesUntil(Picture now, int least) =>
        Tiles().Select(tile => PointsOf(tile).Count(point => Differs(point, now, least)) is > 0 and var changes && IsFreeNow(tile.X, tile.Y)
            ? changes : 0).Sum();

    /// <summary>The middle of the place, a few pixels wide, that has changed most in a picture that was taken just now.</summary>
    /// <param name="least">The least change that counts, of 255.</param>
    public Vector2? PlainestChange(Picture now, int least)
    {
        int ChangeAt(int point) => Enumerable.Range(4 * point, 3).Max(index => Math.Abs(shot.Pixels[index] - now.shot.Pixels[index]));

        // A pixel beside an edge belongs to two things.
        int[] around = [0, 1, -1, 2, -2, shot.Width, -shot.Width, 2 * shot.Width, -2 * shot.Width];
        return Tiles().SelectMany(PointsOf)
            .Where(point => point > 2 * shot.Width && point + 2 * shot.Width < shot.Width * shot.Height && Differs(point, now, least))
            .Select(point => (Place: new Vector2(point % shot.Width, point / shot.Width), Change: around.Min(step => ChangeAt(point + step))))
            .Where(changed => changed.Change > least)
            .OrderByDescending(changed => changed.Change)
            .Select(changed => (Vector2?)changed.Place)
            .FirstOrDefault(place => HitTest.TopmostAt(place!.Value) is null);
    }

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

    private IEnumerable<int> PointsOf((int X, int Y) tile) =>
        from y in Enumerable.Range(0, Tile / Step)
        from x in Enumerable.Range(0, Tile / Step)
        select (tile.Y * Tile + y * Step) * shot.Width + tile.X * Tile + x * Step;

    private bool Differs(int point, Picture later, int least)
    {
        ReadOnlySpan<byte> before = shot.Pixels.AsSpan(4 * point, 3), after = later.shot.Pixels.AsSpan(4 * point, 3);
        return Math.Abs(before[0] - after[0]) > least || Math.Abs(before[1] - after[1]) > least || Math.Abs(before[2] - after[2]) > least;
    }

    /// <summary>Whether a colour is one of those around a point, or between them: an edge that lies half a pixel further has another.</summary>
    private bool ShowsNear(int point, ReadOnlySpan<byte> color, int reach)
    {
        (int left, int low) = (Math.Max(0, point % shot.Width - reach), Math.Max(0, point / shot.Width - reach));
        (int right, int high) = (Math.Min(shot.Width - 1, point % shot.Width + reach), Math.Min(shot.Height - 1, point / shot.Width + reach));
        for (int channel = 0; channel < 3; channel++)
        {
            (int darkest, int lightest) = (255, 0);
            for (int y = low; y <= high; y++)
            {
                for (int x = left; x <= right; x++)
                {
                    byte value = shot.Pixels[4 * (y * shot.Width + x) + channel];
                    (darkest, lightest) = (Math.Min(darkest, value), Math.Max(lightest, value));
                }
            }

            if (color[channel] < darkest - LeastChange || color[channel] > lightest + LeastChange)
            {
                return false;
            }
        }

        return true;
    }
}
