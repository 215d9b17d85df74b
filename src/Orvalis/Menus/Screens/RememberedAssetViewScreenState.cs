namespace Orvalis.Menus;

/// <summary>Where a list of containers was scrolled to (1 is the top), and which of them were open.</summary>
public sealed class RememberedAssetViewScreenState(float lastScrollPos = 1)
{
    public List<bool> openContainers { get; } = [];

    public float lastScrollPos { get; set; } = lastScrollPos;
}
