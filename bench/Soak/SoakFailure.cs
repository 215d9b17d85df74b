namespace Orvalis.Bench.Soak;

/// <summary>What a soak run has found.</summary>
public sealed class SoakFailure(string message, Exception? cause = null) : Exception(message, cause);
