namespace Orvalis.Anatomy;

/// <summary>Finds the structure at a point of the screen.</summary>
[Placeholder]
public sealed class SecretColorManager
{
    public static SecretColorManager instance { get; } = new();

    public void UnregisterSecretColors(SceneObject root, bool includeChildren) { }
}
