namespace Orvalis.Bench.Soak;

/// <summary>What kind of soak run is wanted.</summary>
/// <param name="Seed">The same seed gives the same run, except in real time.</param>
/// <param name="Minutes">Of random use, by the application's clock; the pauses for checking come on top.</param>
/// <param name="InRealTime">The clock is the wall's, every frame is drawn, and input goes on while scenes load.</param>
public sealed record SoakOptions(int Seed, double Minutes = 60, bool InRealTime = false);
