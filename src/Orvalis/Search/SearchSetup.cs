namespace Orvalis.Search;

/// <summary>Joins both searches and the related content to the main scene.</summary>
[Placeholder]
public static class SearchSetup
{
    public static void Build(SceneObject managers) { }
}
