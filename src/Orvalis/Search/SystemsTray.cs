namespace Orvalis.Search;

/// <summary>The tray that switches body systems on and off.</summary>
[Placeholder]
public sealed class SystemsTray
{
    public static SystemsTray instance { get; } = new();

    public void DetermineActiveState() { }
}
