namespace Orvalis.Menus;

/// <summary>
/// One level of the main menu: an element for each child of a node. Neither it nor its elements are ever destroyed;
/// released, they wait for the next node of the same type.
/// </summary>
public class ContentSelector : Component
{
    private readonly List<MenuWidget> relatedWidgets = [];

    public MenuNode m_mNode { get; private set; } = null!;

    public TwoStateAnimation? m_inOutAnimation { get; set; }

    /// <summary>The parent of the elements.</summary>
    public SceneObject instantiationArea { get; set; } = null!;

    public Func<SceneObject> elementPrefab { get; set; } = null!;

    /// <summary>The pool, in the order of making: those in use, then the spares.</summary>
    public List<SelectorElement> childElements { get; } = [];

    public IEnumerable<SelectorElement> ElementsInUse => childElements.Where(element => element.Active);

    /// <summary>Its release has ended.</summary>
    public bool IsAvailable { get; private set; }

    public SelectorElement? ActiveChildElement
    {
        get;
        set
        {
            field = value;
            UpdateChildrenDisplayState();
        }
    }

    /// <summary>False while a tour is being made.</summary>
    public bool ChildrenEnabled
    {
        get;
        set
        {
            field = value;
            UpdateChildrenDisplayState();
        }
    } = true;

    /// <param name="waitAnimation">It comes in a frame later.</param>
    public virtual void InitializeSelector(MenuNode node, bool waitAnimation)
    {
        IsAvailable = false;
        Owner.SetActive(true);
        m_mNode = node;
        List<SelectorElement> elements = [.. node.childNodes.Select(AddChild)];
        ActiveChildElement = elements.Find(element => element.m_mNode == node.CurrentChild);
        SetInteractable(true);
        if (waitAnimation)
        {
            StartRoutine(WaitToAnimateIn());
        }
        else
        {
            m_inOutAnimation?.Animate(animateIn: true);
        }
    }

    public virtual SelectorElement AddChild(MenuNode node)
    {
        if (childElements.Find(spare => !spare.Active) is not { } element)
        {
            element = Templates.Instantiate(elementPrefab, instantiationArea).Require<SelectorElement>();
            childElements.Add(element);
        }

        element.Owner.MoveToLast();
        element.InitializeElement(node, this);
        return element;
    }

    public virtual void UpdateChildrenDisplayState()
    {
        foreach (SelectorElement element in childElements)
        {
            element.SetDisplayState(
                !ChildrenEnabled ? SelectorElement.DisplayState.Disabled
                : element == ActiveChildElement ? SelectorElement.DisplayState.On
                : SelectorElement.DisplayState.Off);
        }
    }

    public virtual void SetInteractable(bool isInteractable)
    {
        foreach (SelectorElement element in ElementsInUse)
        {
            element.SetInteractable(isInteractable);
        }
    }

    public void AddWidget(MenuWidget widget) => relatedWidgets.Add(widget);

    /// <summary>Ends with the selector switched off and available, however it ends.</summary>
    public virtual IEnumerator Release()
    {
        try
        {
            SetInteractable(false);
            ReleaseWidgets();
            m_inOutAnimation?.Animate(animateIn: false);
            yield return Wait.While(() => m_inOutAnimation is { IsAnimating: true });
        }
        finally
        {
            childElements.ForEach(element => element.Release());
            IsAvailable = true;
            Owner.SetActive(false);
        }
    }

    /// <summary>After a rebuild, and whenever the window or the language has changed.</summary>
    public virtual void UpdateDisplay(bool animate, bool fromRotation) { }

    /// <summary>What it lists may have changed.</summary>
    public virtual void Refresh() { }

    public bool SelectChildElementByFieldID(string id)
    {
        if (ElementsInUse.FirstOrDefault(element => element.MatchesJSONFieldID(id)) is not { } named)
        {
            Log.Error("Couldn't find MenuNode with name " + id);
            return false;
        }

        named.SelectionAction();
        return true;
    }

    private void ReleaseWidgets()
    {
        foreach (MenuWidget widget in relatedWidgets)
        {
            if (widget.Release() is { } leaving)
            {
                UniversalAppMaster.instance.StartRoutine(leaving);
            }
        }

        relatedWidgets.Clear();
    }

    private IEnumerator WaitToAnimateIn()
    {
        yield return null;
        m_inOutAnimation?.Animate(animateIn: true);
    }
}
