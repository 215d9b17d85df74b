namespace Orvalis.Anatomy;

/// <summary>Commands that act on many structures at once, and the pan of the whole body.</summary>
public sealed partial class GUIFunctions : Manager<GUIFunctions>
{
    [Placeholder]
    public void solidSelectedObjects() { }

    [Placeholder]
    public void transparentSelectedObjects() { }

    [Placeholder]
    public void hideSelectedObjects() { }
}
