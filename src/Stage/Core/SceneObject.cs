namespace Stage;

/// <summary>A named thing in the world. It has a place in the tree and carries the components that give it behaviour.</summary>
public sealed partial class SceneObject : IDestroyable
{
    private readonly List<SceneObject> children = [];

    /// <summary>Makes an empty object, the last child of its parent, on its parent's layer.</summary>
    public SceneObject(string name, SceneObject? parent = null, bool active = true)
    {
        Name = name;
        Parent = parent;
        IsActive = active;
        IsActiveInHierarchy = ShouldBeActive;
        IsOnCanvas = parent?.IsOnCanvas ?? false;
        Layer = parent?.Layer ?? 0;
        IsDestroyed = parent is { IsDestroyed: true };
        if (!IsDestroyed)
        {
            Siblings.Add(this);
        }
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>From 0 to 31: the bit by which cameras and lights take or leave the object.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Touch();
            }
        }
    }

    public SceneObject? Parent { get; private set; }

    public SceneObject Root => Parent?.Root ?? this;

    /// <summary>The live list: copy it before a loop that moves or destroys children.</summary>
    public IReadOnlyList<SceneObject> Children => children;

    /// <summary>The object's own flag.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Whether the object and all its ancestors are active. Only then do its components and routines run.</summary>
    public bool IsActiveInHierarchy { get; private set; }

    public bool IsDestroyed { get; private set; }

    /// <summary>
    /// The place among its siblings; on a canvas, later ones draw on top. A value out of range takes the nearest end.
    /// </summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            if (IsDestroyed || value == SiblingIndex)
            {
                return;
            }

            Siblings.Remove(this);
            Siblings.Insert(Math.Clamp(value, 0, Siblings.Count), this);
            Touch();
        }
    }

    /// <summary>Whether a change to this object concerns the interface rather than the 3D picture.</summary>
    internal bool IsOnCanvas { get; set; }

    /// <summary>Its rectangle, kept at hand because layout and drawing ask for it all the time.</summary>
    internal CanvasRect? OwnRect { get; set; }

    private List<SceneObject> Siblings => Parent?.children ?? World.RootList;

    private bool ShouldBeActive => IsActive && !IsDestroyed && (Parent?.IsActiveInHierarchy ?? true);

    /// <summary>
    /// Puts a group of objects together and holds back their creation callbacks until all of it stands,
    /// so that a component finds the references that its builder gave it.
    /// </summary>
    public static T Build<T>(Func<T> builder) => Lifecycle.HoldCreation(builder);

    public void SetActive(bool active)
    {
        if (IsActive != active && !IsDestroyed)
        {
            IsActive = active;
            OwnRect?.ParentRect?.Invalidate(widthConcerned: true);
            RefreshActivity();
        }
    }

    /// <summary>
    /// Makes the object the last child of another, or a root. On a canvas, the placement kept is that on screen.
    /// </summary>
    public void SetParent(SceneObject? parent, bool keepWorldPlacement)
    {
        if (IsDestroyed || parent == Parent)
        {
            return;
        }

        if (parent is not null && (parent.IsDestroyed || parent.IsWithin(this)))
        {
            throw new InvalidOperationException($"\"{Name}\" cannot become a child of \"{parent.Name}\".");
        }

        Matrix4x4 placement = LocalToWorld;
        Action? restoreOnScreen = keepWorldPlacement ? OwnRect?.RememberPlace() : null;
        Touch();
        Siblings.Remove(this);
        Parent = parent;
        Siblings.Add(this);
        CanvasRect.BridgeFolders(this);
        PlacementChanged();
        if (keepWorldPlacement)
        {
            PlaceInWorld(placement);
            restoreOnScreen?.Invoke();
        }

        RefreshActivity();
    }

    public void MoveToFirst() => SiblingIndex = 0;

    public void MoveToLast() => SiblingIndex = int.MaxValue;

    public void SetLayerWithDescendants(int layer)
    {
        foreach (SceneObject member in SelfAndDescendants())
        {
            member.Layer = layer;
        }
    }

    /// <summary>Whether this is <paramref name="ancestor"/> itself or lies anywhere below it.</summary>
    public bool IsWithin(SceneObject ancestor) => this == ancestor || (Parent?.IsWithin(ancestor) ?? false);

    /// <summary>The first direct child of that name, active or not.</summary>
    public SceneObject? FindChild(string name) => children.Find(child => child.Name == name);

    /// <summary>The first object of that name anywhere below, depth first, active or not.</summary>
    public SceneObject? FindDescendant(string name) => SelfAndDescendants().Skip(1).FirstOrDefault(found => found.Name == name);

    /// <summary>Depth first, parents before their children.</summary>
    public IEnumerable<SceneObject> SelfAndDescendants()
    {
        var open = new Stack<SceneObject>([this]);
        while (open.TryPop(out SceneObject? next))
        {
            yield return next;
            for (int i = next.children.Count - 1; i >= 0; i--)
            {
                open.Push(next.children[i]);
            }
        }
    }

    /// <summary>
    /// Takes the object and all below it out of the world at once: it is found no more, its routines end and its
    /// components are disabled. They get their last callback at the end of the frame.
    /// </summary>
    public void Destroy() => Lifecycle.BuryLater(Remove());

    /// <summary>As <see cref="Destroy"/>, with the last callbacks inside this call.</summary>
    public void DestroyNow() => Lifecycle.Bury(Remove());

    public override string ToString() => Name;

    /// <summary>Asks for a new picture of whatever this object shows in.</summary>
    internal void Touch()
    {
        OwnRect?.Invalidate(widthConcerned: true);
        if (!IsActiveInHierarchy)
        {
            return;
        }

        if (IsOnCanvas)
        {
            Redraw.Canvas();
        }
        else
        {
            Redraw.Scene();
        }
    }

    private Component[] Remove()
    {
        if (IsDestroyed)
        {
            return [];
        }

        SceneObject[] members = [.. SelfAndDescendants()];
        Component[] leaving = [.. members.SelectMany(member => member.components)];
        Touch();
        Siblings.Remove(this);
        Array.ForEach(members, member => member.IsDestroyed = true);
        RefreshActivity();
        return leaving;
    }

    // All flags are right before the first callback runs, since a callback may look at any object of the group.
    private void RefreshActivity()
    {
        List<Component> concerned = [];
        SpreadActivity(concerned);
        concerned.ForEach(component => component.FollowOwner());
    }

    private void SpreadActivity(List<Component> concerned)
    {
        if (IsActiveInHierarchy == ShouldBeActive)
        {
            return;
        }

        Touch();
        IsActiveInHierarchy = !IsActiveInHierarchy;
        Touch();
        concerned.AddRange(components);
        children.ForEach(child => child.SpreadActivity(concerned));
    }
}
