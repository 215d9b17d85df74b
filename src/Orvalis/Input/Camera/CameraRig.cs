namespace Orvalis.Input;

/// <summary>Builds the cameras and the light of the main scene.</summary>
public static class CameraRig
{
    public const string Name = "Main Camera Parent";
    public const string KeyLightName = "Key light";
    public const string GlassBodyCameraName = "Glass Body Camera";

    private const float FarPlane = 100;

    public static SceneObject Build() => SceneObject.Build(() =>
    {
        var rig = new SceneObject(Name);
        var camera = new SceneObject("Main Camera", rig);
        camera.Add(new Camera { ClearMode = ClearMode.DepthOnly, Far = FarPlane });
        new SceneObject(KeyLightName, camera).Add<Light>();

        // The glass body is in the main camera's mask, where it is sorted among the structures; this one paints the background.
        new SceneObject(GlassBodyCameraName, camera).Add(new Camera { Depth = -1, CullingMask = 0, Far = FarPlane });
        camera.Add<ObjectInspectionCamera>();
        rig.Add<CameraFunctions>();
        return rig;
    });
}
