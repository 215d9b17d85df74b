namespace Orvalis.Drawing;

/// <summary>The tools. They are stored by these names.</summary>
public enum DrawingType
{
    Pencil,
    Rectangle,
    Ellipse,
    Arrow,
    Eraser,
}
