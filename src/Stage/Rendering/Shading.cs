namespace Stage.Rendering;

/// <summary>The ways in which a surface can be drawn.</summary>
public enum Shading
{
    /// <summary>Under the studio light; see-through whenever its colour or tint has an alpha below 1.</summary>
    Lit,

    /// <summary>Lit, nearly clear where it faces the camera and dense at its outline.</summary>
    Glass,

    /// <summary>
    /// In its own colour, blended over the lit things in the order of the render queues: lines, marks, pictures.
    /// </summary>
    Unlit,
}
