namespace Orvalis.InfoPanel;

/// <summary>What a section would like to have of the info box's height.</summary>
/// <param name="Least">It does not open with less. It may be more than the section itself takes.</param>
/// <param name="Desired">0 while it is closed.</param>
public readonly record struct HeightWish(HeightRank Rank, float Least, float Desired);

/// <summary>Shares the info box's height out among its sections, by nothing but their wishes.</summary>
/// <param name="wishes">From top to bottom.</param>
public sealed class HeightShares(float height, IReadOnlyList<HeightWish> wishes)
{
    /// <summary>In a lower box a text needs all that can be spared.</summary>
    public const float LowHeight = 800;

    private readonly float[] shares = new float[wishes.Count];

    /// <summary>Whether more has been opened than can be read beside the tools.</summary>
    public bool AreTextsStarved => Total(HeightRank.Text, wish => wish.Least) is > 0 and var least
        && least + Total(HeightRank.Firm, wish => wish.Desired) + Total(HeightRank.Tools, wish => wish.Desired) > height;

    private float Left => height - shares.Sum();

    /// <summary>In the order of the wishes. A section that gets 0 is folded away.</summary>
    public float[] ShareOut()
    {
        ServeLeast(HeightRank.Firm);
        ServeLeast(HeightRank.Text);
        Open(HeightRank.Tools);
        Open(HeightRank.Choices);
        Grow(HeightRank.Firm);
        bool hasHeightToSpare = height >= LowHeight || Total(HeightRank.Text, wish => wish.Desired) == 0;
        if (hasHeightToSpare)
        {
            Open(HeightRank.Lesser);
            Open(HeightRank.Options);
        }

        Grow(HeightRank.Text);
        if (hasHeightToSpare)
        {
            Open(HeightRank.Pictures);
        }

        return shares;
    }

    private float Total(HeightRank rank, Func<HeightWish, float> part) => Ranked(rank).Sum(i => part(wishes[i]));

    private IEnumerable<int> Ranked(HeightRank rank) => Enumerable.Range(0, wishes.Count).Where(i => wishes[i].Rank == rank);

    private void ServeLeast(HeightRank rank)
    {
        foreach (int i in Ranked(rank))
        {
            shares[i] = rank == HeightRank.Firm ? wishes[i].Least : Math.Clamp(Left, 0, wishes[i].Least);
        }
    }

    private void Grow(HeightRank rank)
    {
        foreach (int i in Ranked(rank))
        {
            shares[i] += Math.Clamp(Left, 0, wishes[i].Desired - shares[i]);
        }
    }

    /// <summary>What stands below a section that finds no room belongs to it, and stays closed too.</summary>
    private void Open(HeightRank rank)
    {
        foreach (int i in Ranked(rank).TakeWhile(i => wishes[i].Least <= Left))
        {
            shares[i] = wishes[i].Desired;
        }
    }
}
