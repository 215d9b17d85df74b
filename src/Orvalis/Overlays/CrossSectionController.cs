namespace Orvalis.Overlays;

/// <summary>Exists while a cross section is shown.</summary>
[Placeholder]
public sealed class CrossSectionController : ComponentSingleton<CrossSectionController>
{
    public bool m_isAnimating => false;

    public bool m_currFlippedBottom => false;
}
