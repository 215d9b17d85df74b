namespace Stage.Hosting;

/// <summary>How many pixels at each edge of the screen must stay free of controls.</summary>
public readonly record struct Insets(float Left, float Right, float Top, float Bottom);
