namespace Orvalis.Search;

/// <summary>The window that finds structures by name.</summary>
[Placeholder]
public sealed class AnatomySearchScreen : ComponentSingleton<AnatomySearchScreen>
{
    public bool IsOpen() => false;

    public void Refresh() { }

    public void Open() { }

    public void Close() { }
}
