using Orvalis.Anatomy;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.AR;

/// <summary>
/// How a scene stands in the room: where it touches the table, from where it is first seen, how large it is, and its shadow.
/// A view may override all of that for itself.
/// </summary>
public sealed class ARConfigurationObject : Component
{
    /// <summary>The whole body is then about as tall as the sheet is deep.</summary>
    public const float BodyScale = 0.2f;

    /// <summary>The lab lays the placed body down about its middle, so it rests half its thickness below that.</summary>
    public static readonly Vector3 BelowLyingBody = new(0, -0.7f, 0);

    /// <summary>In the room's units, since a view may enlarge a small organ many times.</summary>
    private const float OverrideShadowWidth = 1.5f;

    /// <summary>In the room's units: the longest side of anything but the whole body, be it an eye or a leg.</summary>
    private const float PartSize = 1.7f;

    /// <summary>A view of the body that spans more of it than this share stands as the whole body does.</summary>
    private const float LargestPart = 0.7f;

    /// <summary>The lying body is about as long as the sheet.</summary>
    private const float LyingScale = 0.32f;

    private const float LargestScale = 40;
    private const int PosesMeasured = 4;

    /// <summary>In the room's units.</summary>
    private static readonly Vector3 FromBottomToCamera = new(0, 3, -5);

    private (Vector3 Camera, Vector3 Bottom, float Scale)? overridden;
    private (Vector3 Position, Quaternion Rotation) sceneAtRest;
    private Bounds? whole, part;

    /// <summary>A part shows the side that its view shows on the screen: a bending elbow is seen from beside it.</summary>
    private float partYaw;

    private SceneObject? dropShadow, overrideDropShadow;

    /// <summary>The scene's root. This object hangs below it, and so follows wherever the user turns the scene.</summary>
    public SceneObject sceneObject => Owner.GetInParents<SceneParent>()?.Owner ?? Owner.Parent ?? Owner;

    public bool overrideValues => overridden is not null;

    public bool initialized { get; private set; }

    /// <summary>Only a part of the body is showing, and it has been enlarged.</summary>
    public bool StandsAsPart => part is not null && !IsLying;

    public float desiredScale =>
        IsLying ? LyingScale : part is { } box ? MathF.Min(PartSize / LongestSide(box), LargestScale) : BodyScale;

    /// <summary>Those that show.</summary>
    internal IEnumerable<SceneObject> ShadowsOnFloor =>
        new[] { dropShadow, overrideDropShadow }.OfType<SceneObject>().Where(shadow => shadow.IsActive);

    private static bool IsInRoom => ARModeController.instance is { arModeOn: true };

    private static bool IsLying => ObjectInspectionCamera.instance.GetParentRotation() != Vector3.Zero;

    // Measured when first needed, so that a reshaped model needs no figures of its own and the start pays nothing.
    private Bounds Whole => whole ??= BoxAround(_ => true) ?? default;

    private Bounds Extent => part ?? Whole;

    public Vector3 GetScale() => new(overridden?.Scale ?? desiredScale);

    /// <summary>Takes its measures from what is showing, so that a heart is not a speck above an empty table.</summary>
    /// <param name="staysIfAlike">The layers of one region must not each stand a little differently.</param>
    /// <returns>Whether it stands differently now.</returns>
    public bool FitToWhatShows(bool staysIfAlike)
    {
        Bounds? shown = IsLying || overrideValues ? null : BoxOfWhatShows();
        bool isBody = KestruneSceneManager.instance.GetLatestScene() == AppDataRootManager.GetDefaultSceneName();
        shown = isBody && shown is { } box && LongestSide(box) > LargestPart * LongestSide(Whole) ? null : shown;
        if ((shown, part) is (null, null) || (staysIfAlike && shown is { } now && part is { } before && AreAlike(now, before)))
        {
            return false;
        }

        dropShadow?.Destroy();
        (part, dropShadow) = (shown, null);
        partYaw = CameraFunctions.instance.Destination is var (_, yaw, _, _) ? yaw : ObjectInspectionCamera.instance.X;
        EnableDropShadow(IsInRoom);
        return true;
    }

    public Vector3 GetLocalBottomCenter() =>
        overridden?.Bottom ?? (IsLying ? BelowLyingBody : Extent.Center with { Y = Extent.Min.Y });

    public Vector3 GetBottomCenter() => Owner.PointToWorld(GetLocalBottomCenter());

    public Vector3 GetCameraStart()
    {
        Vector3 way = Rotations.FromEuler(0, StandsAsPart ? partYaw : 0, 0).Turn(FromBottomToCamera) / desiredScale;
        return Owner.PointToWorld(overridden?.Camera ?? GetLocalBottomCenter() + way);
    }

    public Vector3 GetNormalizedLookAtVector() => ((GetBottomCenter() - GetCameraStart()) with { Y = 0 }).Normalized();

    /// <summary>Takes back what the user has turned.</summary>
    public void ResetDefaultSceneParentValues() => (sceneObject.LocalPosition, sceneObject.LocalRotation) = sceneAtRest;

    /// <summary>The places are in this object's own frame.</summary>
    public void OverrideValues(bool addShadow, Vector3 cameraPos, Vector3 bottomPos, float scale)
    {
        RestoreDefaultValues();
        overridden = (cameraPos, bottomPos, scale);
        if (addShadow || guiMenu.instance is { inLabActivity: true })
        {
            overrideDropShadow = AddDropShadow(bottomPos, new Vector2(OverrideShadowWidth / scale));
        }

        EnableDropShadow(IsInRoom);
    }

    public void RestoreDefaultValues()
    {
        if (overrideValues)
        {
            overrideDropShadow?.Destroy();
            (overridden, overrideDropShadow) = (null, null);
            EnableDropShadow(IsInRoom);
        }
    }

    public void EnableDropShadow(bool val)
    {
        val = val && ViewSettings.IsFeatureOn(ViewSettings.AR_DROP_SHADOW)
            && GrossAnatomyLabManager.instance is not { inGrossAnatomyLabMode: true };
        if (val && !overrideValues && !IsLying)
        {
            Vector2 size = new Vector2(Extent.Size.X, Extent.Size.Z) + new Vector2(BodyScale / desiredScale);
            dropShadow ??= AddDropShadow(GetLocalBottomCenter(), size);
        }

        dropShadow?.SetActive(val && !overrideValues);
        overrideDropShadow?.SetActive(val);
    }

    protected override void OnAttached() => sceneAtRest = (sceneObject.LocalPosition, sceneObject.LocalRotation);

    protected override void OnFirstFrame()
    {
        initialized = true;
        ARModeController.instance?.ResetWithNewConfig();
    }

    private static float LongestSide(Bounds box) => MathF.Max(box.Size.X, MathF.Max(box.Size.Y, box.Size.Z));

    private static bool AreAlike(Bounds one, Bounds other) =>
        Vector3.Distance(one.Min, other.Min) + Vector3.Distance(one.Max, other.Max) < LongestSide(other) / 2;

    // A moving scene needs room for all its way, or a foot would swing through the table.
    private Bounds? BoxOfWhatShows()
    {
        int layers = GenderController.instance.Masks.Item1;
        bool Shows(BodyAppearanceController look) =>
            look.IsVisible() && look.Owner.IsActiveInHierarchy && (layers >> look.Owner.Layer & 1) != 0;
        Bounds? box = BoxAround(Shows);
        if (box is not null && AnimatedSceneController.instance?.loadedAnimation is { } motion)
        {
            float time = motion.Time;
            for (int pose = 0; pose <= PosesMeasured; pose++)
            {
                motion.Time = motion.Length * pose / PosesMeasured;
                box = BoxAround(Shows)?.Including(box!.Value);
            }

            motion.Time = time;
        }

        return box;
    }

    private Bounds? BoxAround(Func<BodyAppearanceController, bool> counts) => sceneObject
        .GetAllInChildren<BodyAppearanceController>(includeInactive: true)
        .Where(look => counts(look) && look.Owner.Get<MeshRenderer>()?.Mesh is not null)
        .Select(look => look.Renderer.Mesh!.Bounds.Transformed(look.Owner.LocalToWorld * Owner.WorldToLocal))
        .Aggregate((Bounds?)null, (all, one) => all?.Including(one) ?? one);

    private SceneObject AddDropShadow(Vector3 place, Vector2 size)
    {
        Mesh blot = GuideShapes.Rings((0, 0.42f), (0.18f, 0.34f), (0.34f, 0.12f), (0.5f, 0));
        SceneObject shadow = Owner.AddGuide("Drop Shadow", blot, Color.Black).Owner;
        (shadow.LocalPosition, shadow.LocalScale) = (place, new Vector3(size, 1));
        shadow.LocalRotation = Rotations.FromEuler(90, 0, 0);
        return shadow;
    }
}
