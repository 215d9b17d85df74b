namespace Orvalis.InfoPanel;

/// <summary>The height that a section or a breadcrumb row takes when it is open, in canvas units.</summary>
public class InfoBoxSectionData : Component
{
    public virtual float desiredHeight { get; set; }
}
