namespace Orvalis.Menus;

/// <summary>Joins the main menu and the top bar to the main scene.</summary>
[Placeholder]
public static class MenuSetup
{
    public static void Build(SceneObject managers) { }
}
