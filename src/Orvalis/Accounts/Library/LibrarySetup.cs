namespace Orvalis.Accounts;

/// <summary>Joins the user's library to the main scene.</summary>
public static class LibrarySetup
{
    public static void Build(SceneObject managers)
    {
        ShareableContentManager.instance.Initialize();
        managers.Add<FavoritesManager>();
    }
}
