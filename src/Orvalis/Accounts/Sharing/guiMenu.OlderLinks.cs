namespace Orvalis.App;

public sealed partial class guiMenu
{
    /// <summary>Opens a link of the older kind, which carries its view.</summary>
    [Placeholder]
    public IEnumerator PerformShareLink(string origUrlString)
    {
        yield break;
    }
}
