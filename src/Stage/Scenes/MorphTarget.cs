namespace Stage.Scenes;

/// <summary>Another shape of a mesh, as what is added to each vertex. What it leaves as it is, is null.</summary>
internal sealed record MorphTarget(Vector3[]? Positions, Vector3[]? Normals);
