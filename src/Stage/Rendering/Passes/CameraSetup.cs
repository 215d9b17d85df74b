namespace Stage.Rendering;

/// <summary>A camera's settings at the moment of a plan.</summary>
/// <param name="ClearColor">Nothing when it draws over the earlier cameras.</param>
/// <param name="Darkness">Of the background: 0 asks for dark edges, 1 for a light rim.</param>
/// <param name="DarkeningReach">0 without ambient darkening.</param>
internal readonly record struct CameraSetup(Lens Lens, Color? ClearColor, float Darkness, float DarkeningReach);
