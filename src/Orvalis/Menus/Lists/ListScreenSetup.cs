namespace Orvalis.Menus;

/// <summary>Joins settings, help and the other list screens to the main scene.</summary>
[Placeholder]
public static class ListScreenSetup
{
    public static void Build(SceneObject managers) { }
}
