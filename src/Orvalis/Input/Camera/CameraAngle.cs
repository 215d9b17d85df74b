namespace Orvalis.Input;

/// <summary>The six standard directions from which the body is seen. Left and right are the body's own.</summary>
public enum CameraAngle
{
    Front,
    Back,
    Left,
    Right,
    Top,
    Bottom,
}
