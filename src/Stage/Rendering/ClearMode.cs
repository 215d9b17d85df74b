namespace Stage.Rendering;

/// <summary>What a camera does with the picture that the cameras before it have left.</summary>
public enum ClearMode
{
    /// <summary>Covers it with the background colour.</summary>
    SolidColor,

    /// <summary>Draws over it.</summary>
    DepthOnly,
}
