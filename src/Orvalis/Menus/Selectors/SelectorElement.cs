/*
 * Ties a pooled, reusable element to one child node and turns a press into a change of the parent
 * node's current child. The selector initialises an element to put it in use and releases it to
 * make it a spare. A press runs the selection and then the analytics, while a selection made from
 * code skips the analytics.
 */
namespace Orvalis.Menus;

/// <summary>Stands for one child of a selector's node. Pressing it chooses that child.</summary>
public abstract class SelectorElement : Component
{
    /// <summary>
    /// The event is static and would otherwise keep its handlers after the world they belong to has
    /// been cleared.
    /// </summary>
    static SelectorElement() => World.Cleared += () => OnButtonPress = null;

    public delegate void ButtonPressHandler(MenuNode node, ContentSelector selector);

    /// <summary>Raised when a press has changed the choice.</summary>
    public static event ButtonPressHandler? OnButtonPress;

    public enum DisplayState
    {
        On = 0,
        Off = 1,
        Disabled = 2,
    }

    /// <summary>In use, not a spare of the pool.</summary>
    public bool Active { get; set; }

    public MenuNode m_mNode { get; private set; } = null!;

    protected ContentSelector m_parentSelector { get; private set; } = null!;

    public virtual void InitializeElement(MenuNode node, ContentSelector selector)
    {
        Owner.Name = node.Name ?? Owner.Name;
        Owner.SetActive(true);
        (m_mNode, m_parentSelector, Active) = (node, selector, true);
    }

    public virtual void Release()
    {
        Owner.SetActive(false);
        // This is what lets AddChild hand the element to another node; its old node and selector
        // stay set until then.
        Active = false;
    }

    /// <summary>
    /// Spares receive this too, since the selector goes through its whole pool.
    /// </summary>
    public virtual void SetDisplayState(DisplayState state) { }

    public virtual void SetInteractable(bool isInteractable) { }

    public bool MatchesJSONFieldID(string id) => m_mNode.Name == id;

    public void UI_ButtonPress()
    {
        SelectionAction();
        SendAnalytics();
    }

    public virtual void SelectionAction()
    {
        // Choosing the current child again raises no event, though UI_ButtonPress still reports
        // the press.
        if (m_mNode.Parent is { } parent && parent.CurrentChild != m_mNode)
        {
            parent.CurrentChild = m_mNode;
            // The node is changed before the selector redraws its elements, and both before
            // handlers run, so that these find the new choice in place.
            m_parentSelector.ActiveChildElement = this;
            OnButtonPress?.Invoke(m_mNode, m_parentSelector);
        }
    }

    protected virtual void SendAnalytics() =>
        KestruneAnalyticsWrapper.doEventHit("Menu", LocalizationManager.instance.GetEnglishTextForHash(m_mNode.TitleKey));
}
