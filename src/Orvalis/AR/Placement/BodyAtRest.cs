namespace Orvalis.AR;

/// <summary>
/// While it lasts, the body is where it is outside AR mode. For whoever measures the body on behalf of the orbiting camera,
/// or in the body's own lengths: the room would give places and sizes that mean nothing there.
/// </summary>
public readonly struct BodyAtRest : IDisposable
{
    private readonly (SceneObject Owner, Vector3 Position, Quaternion Rotation, Vector3 Scale)[]? moved;
    private readonly SceneObject[]? shadows;

    private BodyAtRest(IEnumerable<SceneObject> objects, IEnumerable<SceneObject> shadows)
    {
        moved = [.. objects.Select(each => (each, each.LocalPosition, each.LocalRotation, each.LocalScale))];
        this.shadows = [.. shadows];
        Array.ForEach(this.shadows, shadow => shadow.SetActive(false));
    }

    /// <summary>Does nothing outside AR mode. No frame may pass before it is disposed.</summary>
    public static BodyAtRest Begin()
    {
        if (ARModeController.instance is not { arModeOn: true } room)
        {
            return default;
        }

        KestruneSceneManager scenes = KestruneSceneManager.instance;
        List<ARConfigurationObject> configs = scenes.GetAllSceneARConfigs();
        var rest = new BodyAtRest(
            configs.Select(config => config.sceneObject).Append(scenes.Owner), configs.SelectMany(config => config.ShadowsOnFloor));
        room.RestoreOriginalPose();
        return rest;
    }

    public void Dispose()
    {
        foreach ((SceneObject owner, Vector3 position, Quaternion rotation, Vector3 scale) in moved ?? [])
        {
            (owner.LocalPosition, owner.LocalRotation, owner.LocalScale) = (position, rotation, scale);
        }

        Array.ForEach(shadows ?? [], shadow => shadow.SetActive(true));
    }
}
