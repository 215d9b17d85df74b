namespace Stage;

/// <summary>All scene objects there are, reached from those that have no parent.</summary>
public static class World
{
    internal static readonly List<SceneObject> RootList = [];

    /// <summary>Raised by <see cref="Clear"/>: whoever keeps static state about the world forgets it.</summary>
    public static event Action? Cleared;

    public static IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>The first object, depth first, that has exactly this name and is active in the hierarchy.</summary>
    public static SceneObject? Find(string name) =>
        All().FirstOrDefault(found => found.Name == name && found.IsActiveInHierarchy);

    public static IEnumerable<T> FindAll<T>(bool includeInactive = false)
        where T : class => RootList.FindAll(root => includeInactive || root.IsActive)
            .SelectMany(root => root.GetAllInChildren<T>(includeInactive));

    /// <summary>Every object, active or not, depth first.</summary>
    public static IEnumerable<SceneObject> All() => RootList.ToArray().SelectMany(root => root.SelfAndDescendants());

    /// <summary>Destroys everything and sets the clocks back, as before the first frame.</summary>
    public static void Clear()
    {
        while (RootList.Count > 0)
        {
            RootList[^1].DestroyNow();
        }

        Lifecycle.Reset();
        Scheduler.Reset();
        Background.Reset();
        Clock.Reset();
        Redraw.Scene();
        Redraw.Canvas();
        Cleared?.Invoke();
    }
}
