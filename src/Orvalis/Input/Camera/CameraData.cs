namespace Orvalis.Input;

/// <summary>The camera's angles for the six standard directions.</summary>
public static class CameraData
{
    /// <summary>Pitch first, yaw second, in degrees; nothing for an unknown direction.</summary>
    public static List<float>? GetOrbitValuesFromAngle(CameraAngle angle)
    {
        List<float>? values = angle switch
        {
            CameraAngle.Front => [0, 0],
            CameraAngle.Back => [0, 180],
            CameraAngle.Left => [0, -90],
            CameraAngle.Right => [0, 90],
            CameraAngle.Top => [90, 0],
            CameraAngle.Bottom => [-90, 0],
            _ => null,
        };
        if (values is null)
        {
            Log.Error($"CameraAngle {angle} does not have any positional data associated with it");
        }

        return values;
    }
}
