namespace Orvalis.Input;

/// <summary>Moves the camera by commands.</summary>
[Placeholder]
public sealed class CameraFunctions : Manager<CameraFunctions>
{
    public bool animating => false;
}
