namespace Orvalis.InfoPanel;

/// <summary>Joins the info box's sections for a view and its subviews to the main scene.</summary>
[Placeholder]
public static class SubviewSetup
{
    public static void Build(SceneObject managers) { }
}
