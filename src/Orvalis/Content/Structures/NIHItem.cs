namespace Orvalis.Content;

/// <summary>A disease as the list of a structure shows it.</summary>
/// <param name="all">It was found through a structure for whose children it holds too.</param>
public sealed record NIHItem(string? id, string? explanation, string? disease, string? gender, bool all, int sort);
