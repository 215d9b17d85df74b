namespace Orvalis.App;

/// <summary>Keeps the loaded anatomy scenes.</summary>
[Placeholder]
public sealed class KestruneSceneManager : Component
{
    public static KestruneSceneManager? instance => null;

    public SceneObject? GetStructureByID(string? id) => null;
}
