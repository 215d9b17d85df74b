namespace Orvalis.Overlays;

/// <summary>Joins the labels to the main scene.</summary>
[Placeholder]
public static class LabelSetup
{
    public static void Build(SceneObject managers) { }
}
