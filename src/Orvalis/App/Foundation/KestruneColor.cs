namespace Orvalis.App;

/// <summary>One entry of the colour table.</summary>
public sealed record KestruneColor(string id, Color color);
