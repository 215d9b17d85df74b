namespace Orvalis.Search;

/// <summary>The body region within which the system buttons act.</summary>
[Placeholder]
public sealed class RegionSelector : ComponentSingleton<RegionSelector>
{
    public void Reset() { }
}
