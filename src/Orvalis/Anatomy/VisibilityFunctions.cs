namespace Orvalis.Anatomy;

/// <summary>Hides, shows and fades structures by their IDs.</summary>
[Placeholder]
public sealed class VisibilityFunctions : Manager<VisibilityFunctions>
{
    public void calculateGroupCenter(SceneObject group) { }
}
