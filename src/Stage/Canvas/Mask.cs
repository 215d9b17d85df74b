namespace Stage.Canvas;

/// <summary>Cuts everything below its object to the object's rectangle, for the eye and for the pointer.</summary>
public sealed class Mask : CanvasComponent
{
    public CornerRadii Radii
    {
        get;
        set => SetLook(ref field, value);
    }
}
