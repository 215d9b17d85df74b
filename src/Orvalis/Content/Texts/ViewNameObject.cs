namespace Orvalis.Content;

/// <summary>The display name of one view of a body system.</summary>
public sealed record ViewNameObject(string? system, string? id, string? value);
