namespace Orvalis.Views;

/// <summary>What is drawn and what is faded below an object, named by the highest objects that are so throughout.</summary>
public sealed class ObjectStatusResult
{
    /// <summary>Empty when <see cref="allEnabled"/> says it all.</summary>
    public List<SceneObject> enabledObjects { get; init; } = [];

    /// <summary>Empty when <see cref="allTransparent"/> says it all.</summary>
    public List<SceneObject> transparentObjects { get; init; } = [];

    public bool allEnabled { get; init; } = true;

    public bool allTransparent { get; init; }
}
