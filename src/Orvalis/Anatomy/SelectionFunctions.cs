namespace Orvalis.Anatomy;

/// <summary>Knows which structures are selected.</summary>
[Placeholder]
public sealed class SelectionFunctions : ComponentSingleton<SelectionFunctions>
{
    public SceneObject? LastSelectedObject { get; set; }
}
