namespace Stage.Rendering;

/// <summary>
/// What a renderer looks like to a pick: one flat colour or, where its mesh has texture coordinates, the colours of a map
/// as <see cref="ShaderInput.RegionMap"/> draws them.
/// </summary>
public readonly record struct Identity(Color Color, Texture? Map = null);
