using System.Text.Json.Nodes;

namespace Orvalis.Menus;

/// <summary>A piece of the menu that belongs to one level without being its selector, and goes with it.</summary>
public abstract class MenuWidget : Component
{
    /// <summary>The level above its own; none at the root.</summary>
    protected ContentSelector? m_parentSelector { get; private set; }

    public virtual void Initialize(JsonNode? record, ContentSelector? parentSelector) => m_parentSelector = parentSelector;

    /// <summary>A widget that takes time to leave answers the routine that does it.</summary>
    public virtual IEnumerator? Release()
    {
        Owner.Destroy();
        return null;
    }
}
