namespace Orvalis.Overlays;

/// <summary>Joins cross sections and their viewer to the main scene.</summary>
[Placeholder]
public static class CrossSectionSetup
{
    public static void Build(SceneObject managers) { }
}
