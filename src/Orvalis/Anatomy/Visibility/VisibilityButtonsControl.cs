namespace Orvalis.Anatomy;

/// <summary>The fade and hide buttons of the selection.</summary>
[Placeholder]
public sealed class VisibilityButtonsControl : Manager<VisibilityButtonsControl>
{
    public void UpdateFromSelectionChange() { }

    public void UpdateButtonStates(bool force) { }
}
