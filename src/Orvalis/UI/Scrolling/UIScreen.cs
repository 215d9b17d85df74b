namespace Orvalis.UI;

/// <summary>The base of a screen that keeps the scene's reference holder at hand.</summary>
public class UIScreen : Component
{
    protected static ReferenceManager refMan => ReferenceManager.Instance;

    public virtual void onActivate() { }

    public virtual void onDeactivate() { }
}
