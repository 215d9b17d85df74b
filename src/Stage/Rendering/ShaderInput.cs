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

    /// <summary>
    /// A texture of regions that are painted over the surface. Red, green and blue are a region's colour and also its name,
    /// black for none; alpha is the texel's distance to the region's outline, which keeps outlines sharp at any size.
    /// </summary>
    RegionMap,

    /// <summary>
    /// The colour of the region that is singled out. With this input the other regions are only pale tints.
    /// </summary>
    ChosenRegion,

    /// <summary>A colour on its way between black and that of the chosen region: how far that region is lit.</summary>
    ChosenRegionLight,

    /// <summary>The colour of a region that stands out on a map at rest, whose other regions are then only pale tints.</summary>
    OwnRegion,

    /// <summary>Another <see cref="OwnRegion"/>.</summary>
    SecondOwnRegion,

    /// <summary>The colour of a region that goes out as the chosen one lights up.</summary>
    FormerRegion,

    /// <summary>A <see cref="RegionMap"/> that shows in place of the shader's other one while that has no region singled out.</summary>
    RegionMapAtRest,

    /// <summary>The number for the shader's <see cref="StencilRule"/>.</summary>
    Stencil,
}
