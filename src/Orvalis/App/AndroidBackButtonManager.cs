namespace Orvalis.App;

/// <summary>Closes or undoes the last thing when the back key is pressed.</summary>
[Placeholder]
public sealed class AndroidBackButtonManager
{
    private static readonly AndroidBackButtonManager instance = new();

    public static AndroidBackButtonManager Instance() => instance;

    public void ActivateBackButton() { }
}
