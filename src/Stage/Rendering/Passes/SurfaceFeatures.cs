namespace Stage.Rendering;

/// <summary>The parts of the surface program that a mesh needs. Each is a switch of the same name in its source.</summary>
[Flags]
internal enum SurfaceFeatures
{
    None = 0,
    Lit = 1,
    Solid = 2,
    Glass = 4,
    Behind = 8,
    Colors = 16,
    Texture = 32,
    Fibres = 64,
    TwoSided = 128,
    Identity = 256,
    Regions = 512,
}
