namespace Orvalis.Views;

/// <summary>All that a script does at one start time.</summary>
public sealed class keyframeObject
{
    public float startTime { get; init; }

    public List<actionObject> actions { get; init; } = [];

    public cameraAniObject? cameraData { get; set; }

    /// <summary>The camera record that was in force when this keyframe was made.</summary>
    public cameraAniObject? prevCameraData { get; init; }
}
