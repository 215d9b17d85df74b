namespace Stage.Scenes;

/// <summary>The objects that one scene file has put into the world.</summary>
public sealed class LoadedScene
{
    private readonly List<SceneObject> objects;
    private readonly Dictionary<string, SceneObject> byName = [];
    private readonly List<IDisposable> resources;

    internal LoadedScene(List<SceneObject> objects, List<IDisposable> resources)
    {
        Roots = objects.FindAll(member => member.Parent is null);
        this.objects = objects;
        this.resources = resources;
        objects.ForEach(member => byName.TryAdd(member.Name, member));
    }

    /// <summary>In the order of the file.</summary>
    public IReadOnlyList<SceneObject> Roots { get; }

    /// <summary>None when nothing in the file moves.</summary>
    public SceneAnimation? Animation { get; internal init; }

    /// <summary>The first object that has this name in the file, active or not.</summary>
    public SceneObject? Find(string name) => byName.GetValueOrDefault(name).OrNull();

    /// <summary>
    /// Destroys the scene's objects, wherever they hang now and with all that hangs under them, and frees its graphics
    /// memory.
    /// </summary>
    public void Unload()
    {
        objects.ForEach(member => member.Destroy());
        resources.ForEach(resource => resource.Dispose());
        objects.Clear();
        resources.Clear();
        byName.Clear();
    }
}
