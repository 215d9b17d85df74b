namespace Orvalis.Overlays;

/// <summary>The picture of a cross section with its pins.</summary>
[Placeholder]
public sealed class CrossSectionSliceViewer : ComponentSingleton<CrossSectionSliceViewer>
{
    public bool viewerOpen => false;

    public void SelectPins() { }
}
