namespace Stage.Canvas;

public enum Fit
{
    None,
    Minimum,
    Preferred,
}

/// <summary>Sizes its own object to its content, growing away from the pivot.</summary>
public class ContentFitter : CanvasComponent
{
    public Fit Horizontal
    {
        get;
        set => SetLayout(ref field, value);
    }

    public Fit Vertical
    {
        get;
        set => SetLayout(ref field, value);
    }

    internal void Apply(Axis axis)
    {
        Fit fit = axis == Axis.Horizontal ? Horizontal : Vertical;
        if (fit != Fit.None)
        {
            Rect.SetSize(axis, SizeFor(axis, fit));
        }
    }

    /// <summary>The size rule. Override it to add a margin or a limit.</summary>
    protected virtual float SizeFor(Axis axis, Fit fit) => fit == Fit.Minimum ? Rect.MinSize(axis) : Rect.PreferredSize(axis);
}
