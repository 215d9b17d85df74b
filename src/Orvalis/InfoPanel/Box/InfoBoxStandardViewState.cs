namespace Orvalis.InfoPanel;

/// <summary>The layout of a view that stands still.</summary>
public sealed class InfoBoxStandardViewState(InfoBox box) : InfoBoxState(box);
