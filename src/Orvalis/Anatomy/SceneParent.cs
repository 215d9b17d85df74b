/*
 * Gives a scene's owner object a component that carries the AR configuration created on the
 * scene's own "ARConfig" object.
 */
namespace Orvalis.Anatomy;

/// <summary>The root of an anatomy scene.</summary>
[Placeholder]
public sealed class SceneParent : Component
{
    public ARConfigurationObject? arConfig { get; init; }

    public SceneObject? arPositionObject { get; init; }

    /// <summary>
    /// If Find gives null for "ARConfig", the owner still gets its SceneParent, with arConfig null.
    /// </summary>
    public static void AddFromScene(SceneObject owner, System.Text.Json.Nodes.JsonObject settings, LoadedScene scene) =>
        owner.Add(new SceneParent { arConfig = scene.Find("ARConfig")?.Add<ARConfigurationObject>() });
}
