namespace Stage.Canvas;

/// <summary>Something that shows in its object's rectangle. Parents are drawn before children, siblings in their order.</summary>
public abstract class Graphic : CanvasComponent
{
    public Color Color
    {
        get;
        set => SetLook(ref field, value);
    } = Color.White;

    /// <summary>Multiplied into all it draws. Buttons show their state here and leave <see cref="Color"/> to its owner.</summary>
    public Color Tint
    {
        get;
        set => SetLook(ref field, value);
    } = Color.White;

    /// <summary>Whether the pointer stops at its rectangle, however transparent it is.</summary>
    public bool CatchesPointer { get; set; } = true;

    internal void PaintWith(Painter painter) => Paint(painter);

    /// <summary>Says what to draw, in local units. Call <see cref="CanvasComponent.Repaint"/> when that changes.</summary>
    protected abstract void Paint(Painter painter);
}
