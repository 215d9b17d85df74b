using Orvalis.Overlays;

namespace Orvalis.AR;

/// <summary>
/// How a scene stands in the room: where it touches the table, from where it is first seen, how large it is, and its shadow.
/// A view may override all of that for itself.
/// </summary>
public sealed class ARConfigurationObject : Component
{
    /// <summary>The whole body is then about as tall as the sheet is deep.</summary>
    public const float desiredScale = 0.2f;

    /// <summary>The lab lays the placed body down about its middle, so it rests half its thickness below that.</summary>
    public static readonly Vector3 BelowLyingBody = new(0, -0.7f, 0);

    /// <summary>In the room's units, since a view may enlarge a small organ many times.</summary>
    private const float OverrideShadowWidth = 1.5f;

    private static readonly Vector3 FromBottomToCamera = new(0, 15, -25);

    private (Vector3 Camera, Vector3 Bottom, float Scale)? overridden;
    private (Vector3 Position, Quaternion Rotation) sceneAtRest;
    private Bounds? extent;
    private SceneObject? dropShadow, overrideDropShadow;

    /// <summary>The scene's root. This object hangs below it, and so follows wherever the user turns the scene.</summary>
    public SceneObject sceneObject => Owner.GetInParents<Anatomy.SceneParent>()?.Owner ?? Owner.Parent ?? Owner;

    public bool overrideValues => overridden is not null;

    public bool initialized { get; private set; }

    private static bool IsInRoom => ARModeController.instance is { arModeOn: true };

    private static bool IsLying => Input.ObjectInspectionCamera.instance.GetParentRotation() != Vector3.Zero;

    // Measured when first needed, so that a reshaped model needs no figures of its own and the start pays nothing.
    private Bounds Extent => extent ??= sceneObject.GetAllInChildren<MeshRenderer>(includeInactive: true)
        .Where(renderer => renderer.Mesh is not null && renderer.Owner.Get<Anatomy.BodyAppearanceController>() is not null)
        .Select(renderer => renderer.Mesh!.Bounds.Transformed(renderer.Owner.LocalToWorld * Owner.WorldToLocal))
        .DefaultIfEmpty()
        .Aggregate((all, one) => all.Including(one));

    public Vector3 GetScale() => new(overridden?.Scale ?? desiredScale);

    public Vector3 GetLocalBottomCenter() =>
        overridden?.Bottom ?? (IsLying ? BelowLyingBody : Extent.Center with { Y = Extent.Min.Y });

    public Vector3 GetBottomCenter() => Owner.PointToWorld(GetLocalBottomCenter());

    public Vector3 GetCameraStart() => Owner.PointToWorld(overridden?.Camera ?? GetLocalBottomCenter() + FromBottomToCamera);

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
            dropShadow ??= AddDropShadow(GetLocalBottomCenter(), new Vector2(Extent.Size.X, Extent.Size.Z) + Vector2.One);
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

    private SceneObject AddDropShadow(Vector3 place, Vector2 size)
    {
        Mesh blot = GuideShapes.Rings((0, 0.42f), (0.18f, 0.34f), (0.34f, 0.12f), (0.5f, 0));
        SceneObject shadow = Owner.AddGuide("Drop Shadow", blot, Color.Black).Owner;
        (shadow.LocalPosition, shadow.LocalScale) = (place, new Vector3(size, 1));
        shadow.LocalRotation = Rotations.FromEuler(90, 0, 0);
        return shadow;
    }
}
