/*
 * Offers an inert controller: both events discard their subscribers, flipping does nothing, and
 * the two state flags read false.
 */
namespace Orvalis.Overlays;

/// <summary>Exists while a cross section is shown.</summary>
[Placeholder]
public sealed class CrossSectionController : ComponentSingleton<CrossSectionController>
{
    public static event Action? OnBeginAnimation { add { } remove { } }

    public static event Action? OnEndAnimation { add { } remove { } }

    public bool m_isAnimating => false;

    public void Flip() { }

    public bool m_currFlippedBottom => false;
}
