namespace Orvalis.ContentKit.Movies;

/// <summary>All that one picture of a shot depends on. Equal moments are drawn only once.</summary>
/// <param name="Arrival">How far the structures have come from those of the shot before, from 0 to 1.</param>
internal readonly record struct Moment(float Arrival, CameraPose Camera, float Pose)
{
    /// <returns>Shares of the picture from its upper left, and the depth.</returns>
    public Vector3 Project(Vector3 point)
    {
        Vector3 seen = Vector3.Transform(point - Camera.Position, Quaternion.Inverse(Camera.Rotation));
        float height = 2 * CameraPose.HalfHeightAtOneUnit * seen.Z;
        return new Vector3(0.5f + seen.X / (height * Studio.Width / Studio.Height), 0.5f - seen.Y / height, seen.Z);
    }
}
