namespace Orvalis.Menus;

/// <summary>Holds a container of the user's own items, which is made anew whenever those change.</summary>
public sealed class UserContentResultsSelectorElement : ResultsSelectorElement
{
    /// <summary>Does nothing for a spare element.</summary>
    public void RefreshAssetContainer()
    {
        if (Active)
        {
            DestroyContainer();
            CreateAssetContainer(m_mNode);
        }
    }
}
