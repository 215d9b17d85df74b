namespace Orvalis.Bench.Cross;

/// <summary>What a crossing run is to play.</summary>
/// <param name="Seed">The same seed gives the same sequences, on the same code and pack.</param>
/// <param name="Sequences">It ends after so many.</param>
/// <param name="Minutes">It ends after so long by the wall's clock.</param>
/// <param name="Replay">In place of sequences by chance, these steps, as a fault is reported with them.</param>
public sealed record CrossOptions(
    int Seed, int Sequences = int.MaxValue, double Minutes = double.PositiveInfinity, string? Replay = null)
{
    /// <summary>In place of sequences by chance, everything is asked for in this way.</summary>
    public string? Survey { get; init; }

    /// <summary>The share of the survey that this process takes.</summary>
    public (int Number, int Of) Part { get; init; } = (1, 1);

    /// <summary>Whether pictures are looked at as well, which tells what is in sight and takes much longer.</summary>
    public bool LooksAtPictures { get; init; } = true;

    /// <summary>Of the window; none for the device's usual one.</summary>
    public string? Size { get; init; }
}
