namespace Orvalis.App;

/// <summary>Keeps the last session and restores it.</summary>
[Placeholder]
public sealed class SaveStateManager
{
    public static SaveStateManager instance { get; } = new();

    public bool loaded => true;
}
