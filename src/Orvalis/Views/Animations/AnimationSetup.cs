namespace Orvalis.Views;

/// <summary>Joins moving scenes and their time bar to the main scene.</summary>
[Placeholder]
public static class AnimationSetup
{
    public static void Build(SceneObject managers) { }
}
