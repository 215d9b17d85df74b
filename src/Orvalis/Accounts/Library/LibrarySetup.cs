namespace Orvalis.Accounts;

/// <summary>Joins the user's library to the main scene.</summary>
[Placeholder]
public static class LibrarySetup
{
    public static void Build(SceneObject managers) { }
}
