/*
 * Gives one node in a results list its container, built from a row or grid template when the
 * element is initialised and destroyed when it is released. The element stays in its selector's
 * pool between nodes, so the container field is empty while it is spare. The selector first has
 * each element in use measure itself, then passes it the visible range and its own starting offset
 * on each scroll.
 */
namespace Orvalis.Menus;

/// <summary>Holds the grid or row of one node in a list of results. The container goes when the element is released.</summary>
public class ResultsSelectorElement : SelectorElement
{
    public Func<SceneObject> m_rowPrefab { get; set; } = null!;

    public Func<SceneObject> m_gridPrefab { get; set; } = null!;

    /// <summary>None for a node of an unknown type.</summary>
    public AssetContainerElement? m_assetContainer { get; private set; }

    /// <summary>
    /// The shade follows the element's place in the selector's pool, so it must be in that list
    /// already when its container is created. Under any other kind of selector it is false.
    /// </summary>
    public bool LightSetting => (m_parentSelector as ResultsContentSelector)?.GetChildLightSetting(this) ?? false;

    public string? Title => m_assetContainer?.title?.Value;

    public override void InitializeElement(MenuNode node, ContentSelector selector)
    {
        // Must come first: it sets the parent selector, which LightSetting reads while the
        // container is being made.
        base.InitializeElement(node, selector);
        CreateAssetContainer(node);
    }

    public virtual void CreateAssetContainer(MenuNode node)
    {
        // The parent is checked first, so a grid node directly under AllUserContent still becomes
        // a row.
        Func<SceneObject>? template =
            node.Parent?.containerType == MenuTypes.AllUserContent || node.containerType == MenuTypes.Row ? m_rowPrefab
            : node.containerType == MenuTypes.Grid ? m_gridPrefab
            : null;
        if (template is null)
        {
            Log.Error("Potentially Unknown Container Type: " + node.containerType);
            return;
        }

        m_assetContainer = Templates.Instantiate(template, Owner).Require<AssetContainerElement>();
        m_assetContainer.Initialize(node, animate: false, 0, Screen.Height, 0, LightSetting);
    }

    public override void Release()
    {
        // Spares are released again along with the rest of the pool; with no container left, this
        // then does nothing.
        DestroyContainer();
        base.Release();
    }

    public void UpdateSize(bool animate, bool fromRotation)
    {
        m_assetContainer?.UpdateSize(animate, fromRotation);
        // The list's column does not control heights, so the element takes on its container's
        // height itself, once that has been updated. Without a container it shrinks to 0.
        Owner.Rect.Height = GetSize().Y;
    }

    public Vector2 GetSize() => new(Owner.Rect.Width, m_assetContainer?.GetSize() ?? 0);

    /// <summary>
    /// With a list 800 high scrolled to 2000, the selector passes top 400 and bottom 2800; current
    /// is the summed height of the results above this one.
    /// </summary>
    public void UpdateFromScrollChange(float top, float bottom, float current, bool animate) =>
        m_assetContainer?.UpdateDisplay(top, bottom, current, animate);

    /// <summary>Has the items fill their cells again; those that have not been in sight yet will do so then.</summary>
    public void Refresh()
    {
        m_assetContainer?.UpdateBackgroundLight(LightSetting);
        foreach (AssetContainerContentElement cell in m_assetContainer?.contents.FindAll(cell => cell.initialized) ?? [])
        {
            cell.content.UpdateDisplay(cell.Owner);
        }
    }

    public List<string> GetQuickviewIdsFromContainer() => m_assetContainer?.GetQuickviewIdsFromContent() ?? [];

    protected void DestroyContainer()
    {
        m_assetContainer?.Owner.Destroy();
        m_assetContainer = null;
    }
}
