namespace Orvalis.Search;

/// <summary>Joins the systems tray to the main scene.</summary>
[Placeholder]
public static class TraySetup
{
    public static void Build(SceneObject managers) { }
}
