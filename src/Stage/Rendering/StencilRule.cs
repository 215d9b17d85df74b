namespace Stage.Rendering;

/// <summary>What an unlit surface does with its <see cref="ShaderInput.Stencil"/> value. The buffer starts at 0.</summary>
public enum StencilRule
{
    None,

    /// <summary>Writes the value and shows nothing: an eraser.</summary>
    WriteOnly,

    /// <summary>Shows only where the value is greater than the buffer's.</summary>
    DrawWhereGreater,
}
