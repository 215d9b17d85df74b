using System.Text.Json.Nodes;

namespace Stage.Scenes;

/// <summary>Adds to an object the component that its node asks for. All objects of the scene exist by then.</summary>
public delegate void ComponentFactory(SceneObject owner, JsonObject settings, LoadedScene scene);

/// <summary>The table of components that a scene file may name under "components" in a node's extras.</summary>
public static class SceneComponents
{
    private static readonly Dictionary<string, ComponentFactory> factories = [];

    static SceneComponents() => World.Cleared += factories.Clear;

    public static void Register(string typeName, ComponentFactory factory) => factories[typeName] = factory;

    internal static void Add(string typeName, SceneObject owner, JsonObject settings, LoadedScene scene, string path)
    {
        if (!factories.TryGetValue(typeName, out ComponentFactory? factory))
        {
            Log.Once(LogLevel.Warning, $"{path}: there is no component \"{typeName}\"");
            return;
        }

        try
        {
            factory(owner, settings, scene);
        }
        catch (Exception error)
        {
            Log.Error($"{path}: the {typeName} of \"{owner.Name}\" could not be made", error);
        }
    }
}
