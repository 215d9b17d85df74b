namespace Orvalis.Anatomy;

/// <summary>Knows the structures of each body system and region.</summary>
[Placeholder]
public sealed class SystemAndRegionManager : Manager<SystemAndRegionManager>
{
    public void SetupObjectsBySystemAndRegion() { }
}
