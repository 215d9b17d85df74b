namespace Orvalis.UI;

/// <summary>The picture in a popup that explains the library's filter.</summary>
[Placeholder]
public sealed class OrvalisFilterInstructionsDisplayButton : PopupDisplayButton;
