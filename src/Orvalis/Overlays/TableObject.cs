namespace Orvalis.Overlays;

/// <summary>The table of the lab mode.</summary>
[Placeholder]
public sealed class TableObject : ComponentSingleton<TableObject>;
