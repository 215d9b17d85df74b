namespace Orvalis.Drawing;

/// <summary>Joins drawing to the main scene.</summary>
[Placeholder]
public static class DrawingSetup
{
    public static void Build(SceneObject managers) { }
}
