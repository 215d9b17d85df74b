namespace Stage.Rendering;

/// <summary>What a named property of a shader does to the picture.</summary>
public enum ShaderInput
{
    /// <summary>Nothing: the material only keeps the value for whoever asks.</summary>
    Stored,

    /// <summary>Another name for <see cref="Material.Color"/>.</summary>
    Color,

    /// <summary>A colour that works as <see cref="MeshRenderer.Tint"/> does; white until set.</summary>
    Tint,

    /// <summary>A number multiplied into the opacity; 1 until set.</summary>
    Opacity,

    /// <summary>A number from 0, grey, to 1, full colour; 1 until set.</summary>
    Saturation,

    /// <summary>Another name for <see cref="Material.Texture"/>.</summary>
    Texture,

    /// <summary>The number for the shader's <see cref="StencilRule"/>.</summary>
    Stencil,
}
