namespace Stage.Canvas;

/// <summary>
/// A component of the interface: its object has a rectangle, and its settings ask for a new picture when they change.
/// </summary>
public abstract class CanvasComponent : Component
{
    public CanvasRect Rect => Owner.Rect;

    protected override void OnAttached() => _ = Owner.Rect;

    /// <summary>For a setting that changes the picture but no size.</summary>
    protected void SetLook<T>(ref T setting, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(setting, value))
        {
            setting = value;
            Repaint();
        }
    }

    /// <summary>For a setting that may change sizes or places.</summary>
    protected void SetLayout<T>(ref T setting, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(setting, value))
        {
            setting = value;
            Owner?.Rect.MarkForLayout();
        }
    }

    protected void Repaint()
    {
        if (Owner is { IsActiveInHierarchy: true })
        {
            Redraw.Canvas();
        }
    }
}
