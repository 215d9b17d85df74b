namespace Orvalis.UI;

/// <summary>One action for the tablet interface and one for the phone's.</summary>
[Promised]
public sealed class PlatformSpecificAction
{
    public delegate void ForPlatform();

    public ForPlatform? ActionForTablet { get; set; }

    public ForPlatform? ActionForPhone { get; set; }

    public void Execute() => (UniversalAppMaster.IsIPad() ? ActionForTablet : ActionForPhone)?.Invoke();
}
