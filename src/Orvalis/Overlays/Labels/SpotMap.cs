namespace Orvalis.Overlays;

/// <summary>Tells how much of what shows in a picture lies under a card, however often it is asked. All in canvas units.</summary>
internal sealed class SpotMap
{
    /// <summary>Of spots that are nearer to each other, one is enough.</summary>
    public const float Grain = 12;

    /// <summary>In each cell, the count of all below and left of it.</summary>
    private readonly int[,] counts;

    public SpotMap(Vector2 screen, IEnumerable<Vector2> spots)
    {
        counts = new int[(int)(screen.X / Grain) + 2, (int)(screen.Y / Grain) + 2];
        foreach (Vector2 spot in spots)
        {
            (int x, int y) = CellOf(spot);
            counts[x, y] = 1;
        }

        for (int x = 1; x < counts.GetLength(0); x++)
        {
            for (int y = 1; y < counts.GetLength(1); y++)
            {
                counts[x, y] += counts[x - 1, y] + counts[x, y - 1] - counts[x - 1, y - 1];
            }
        }
    }

    public int CountIn(Rect card)
    {
        ((int left, int low), (int right, int high)) = (CellOf(card.Min), CellOf(card.Max));
        return counts[right, high] - counts[left, high] - counts[right, low] + counts[left, low];
    }

    /// <summary>Of all spots.</summary>
    public float ShareIn(Rect card) => CountIn(card) / Math.Max(1f, counts[counts.GetLength(0) - 1, counts.GetLength(1) - 1]);

    // The first row and column stay empty.
    private (int X, int Y) CellOf(Vector2 place) =>
        (Math.Clamp((int)(place.X / Grain) + 1, 0, counts.GetLength(0) - 1), Math.Clamp((int)(place.Y / Grain) + 1, 0, counts.GetLength(1) - 1));
}
