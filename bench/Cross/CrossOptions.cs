namespace Orvalis.Bench.Cross;

/// <summary>What a crossing run is to play.</summary>
/// <param name="Seed">The same seed gives the same sequences, on the same code and pack.</param>
/// <param name="Sequences">It ends after so many.</param>
/// <param name="Minutes">It ends after so long by the wall's clock.</param>
/// <param name="Replay">In place of sequences by chance, these steps, as a fault is reported with them.</param>
public sealed record CrossOptions(
    int Seed, int Sequences = int.MaxValue, double Minutes = double.PositiveInfinity, string? Replay = null);
