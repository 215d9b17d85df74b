namespace Orvalis.InfoPanel;

/// <summary>The closed state of a section. A section is on in every state that does not derive from this one.</summary>
public class InfoBoxSectionOffState(InfoBoxSection section) : InfoBoxSectionState(section);
