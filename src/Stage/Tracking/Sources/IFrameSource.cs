namespace Stage.Tracking;

public enum SourceState
{
    Closed,

    /// <summary>The system is asking the user for leave.</summary>
    Asking,
    Running,

    /// <summary>Refused, busy, unplugged or silent.</summary>
    Failed,
}

/// <summary>Fills a frame, on any thread, and says whether the data made a picture.</summary>
public delegate bool Exposure(CameraFrame frame);

/// <summary>Where the frames of the room come from. It is used on the frame's thread.</summary>
public interface IFrameSource
{
    bool IsAvailable { get; }

    SourceState State { get; }

    void Open();

    /// <summary>The newest picture, if there is one that has not been taken yet. Older ones are dropped.</summary>
    Exposure? Take();

    void Close();
}
