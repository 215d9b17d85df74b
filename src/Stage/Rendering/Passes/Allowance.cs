namespace Stage.Rendering;

/// <summary>How much may still be drawn before the next pause.</summary>
internal sealed class Allowance
{
    /// <summary>What a call costs a software renderer, counted in triangles.</summary>
    public const int PerCall = 60;

    public long Triangles { get; set; }
}
