namespace Orvalis.UI;

/// <summary>The base of a screen that keeps the scene's reference holder at hand.</summary>
public class UIScreen : Component
{
    protected static ReferenceManager refMan => ReferenceManager.Instance;

    [Promised]
    public virtual void onActivate() { }

    [Promised]
    public virtual void onDeactivate() { }
}
