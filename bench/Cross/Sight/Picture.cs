namespace Orvalis.Bench.Cross;

/// <summary>What the window really shows of the model at one moment: nothing counts that lies under a panel.</summary>
internal sealed class Picture
{
    /// <summary>Every second pixel each way is compared. A panel's edge is known to so many pixels.</summary>
    private const int Step = 2, Tile = 20;

    /// <summary>Of 255. Less may be the way in which a draft is drawn.</summary>
    private const int LeastChange = 24;

    private readonly Screenshot shot = Screenshot.Take(asShown: true);
    private readonly bool[,] isFree = new bool[Screen.Width / Tile, Screen.Height / Tile];

    private Picture()
    {
        for (int x = 0; x < isFree.GetLength(0); x++)
        {
            for (int y = 0; y < isFree.GetLength(1); y++)
            {
                isFree[x, y] = HitTest.TopmostAt(new Vector2(x + 0.5f, y + 0.5f) * Tile) is null;
            }
        }
    }

    /// <summary>Draws what the last frames have left undrawn.</summary>
    public static Picture Take(PatientUser user)
    {
        user.Frames();
        return new Picture();
    }

    /// <summary>How many points differ, and of how many. Where either has a panel, nothing is compared.</summary>
    public (int Changed, int Compared) Compare(Picture later)
    {
        int changed = 0, compared = 0;
        if (isFree.GetLength(0) != later.isFree.GetLength(0) || isFree.GetLength(1) != later.isFree.GetLength(1))
        {
            return (0, 0);
        }

        for (int y = 0; y < isFree.GetLength(1) * Tile; y += Step)
        {
            for (int x = 0; x < isFree.GetLength(0) * Tile; x += Step)
            {
                if (isFree[x / Tile, y / Tile] && later.isFree[x / Tile, y / Tile])
                {
                    compared++;
                    changed += Differs(4 * (y * shot.Width + x), later) ? 1 : 0;
                }
            }
        }

        return (changed, compared);
    }

    private bool Differs(int pixel, Picture later) =>
        Enumerable.Range(pixel, 3).Any(channel => Math.Abs(shot.Pixels[channel] - later.shot.Pixels[channel]) > LeastChange);
}
