namespace Orvalis.App;

/// <summary>Marks the object "RefMan", which carries the managers of the main scene.</summary>
public sealed class ReferenceManager : Component
{
    public static ReferenceManager Instance { get; private set; } = null!;

    protected override void OnCreate() => Instance = this;
}
