namespace Stage.Rendering;

/// <summary>What an unlit surface does with its <see cref="ShaderInput.Stencil"/> value. The buffer starts at 0.</summary>
public enum StencilRule
{
    None,

    /// <summary>Writes the value and shows nothing: an eraser.</summary>
    WriteOnly,

    /// <summary>Shows only where the value is greater than the buffer's.</summary>
    DrawWhereGreater,

    /// <summary>
    /// The same, but at most once in each pixel, so that a see-through mesh does not darken where it overlaps itself. It
    /// borrows the buffer's highest bit: no value may be above <see cref="Shader.HighestOnceStencil"/>.
    /// </summary>
    DrawOnceWhereGreater,
}
