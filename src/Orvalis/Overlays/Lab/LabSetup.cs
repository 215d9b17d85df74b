namespace Orvalis.Overlays;

/// <summary>Joins the lab to the main scene.</summary>
[Placeholder]
public static class LabSetup
{
    public static void Build(SceneObject managers) { }
}
